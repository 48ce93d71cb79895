using Protocol;

namespace CSCommon.TroopsAI.Data;

/// <summary>A robot's name and face.</summary>
public class RobotNameData
{
    public const int Columns = 4;

    public RobotNameData(string[] cells)
    {
        Name = cells[0];
        Province = cells[1];
        StringUtils.Parse(cells[2], out int headId);
        HeadId = headId;
        HeadUrl = cells[3];
    }

    public RobotNameData(string? name, string? province, int headId)
    {
        Name = name;
        Province = province;
        HeadId = headId;
    }

    public RobotNameData(CsRobot robot, string headBase) : this(robot.Name, robot.Location?.Pro, robot.Head)
    {
        if (HeadId == 0 && robot.HeadUrl.Length > 0)
            HeadUrl = headBase + robot.HeadUrl;
    }

    public string? Name { get; }
    public string? Province { get; }

    /// <summary>A built-in portrait.</summary>
    public int HeadId { get; }

    /// <summary>A picture's address.</summary>
    public string? HeadUrl { get; }
}
