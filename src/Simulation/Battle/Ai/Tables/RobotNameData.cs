using Protocol;

namespace CSCommon.TroopsAI.Data;

/// <summary>A robot's name and face.</summary>
public class RobotNameData
{
    public const int Columns = 4;

    public RobotNameData(RowCells row)
    {
        Name = row.Text(0);
        Province = row.Text(1);
        HeadId = row.Int(2);
        HeadUrl = row.Text(3);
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
