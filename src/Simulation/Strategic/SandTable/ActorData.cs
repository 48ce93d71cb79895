using System.Numerics;

namespace ClientOnly.SandTable.Data;

/// <summary>One actor on the sand table: a player, or a soldier of a city's garrison.</summary>
public class ActorData
{
    private int _leagueId;

    public enum StateEnum
    {
        None,
        Idle,
        Moving,
        Fighting,
        Die,
    }

    public uint Id { get; set; }
    public string Name { get; set; } = "";
    public string? HeadIcon { get; set; }

    /// <summary>A mounted figure instead of the disc; 0 is none.</summary>
    public int Avatar { get; set; }
    public StateEnum State { get; set; }

    /// <summary>Where the actor stands, fights or sets out from.</summary>
    public int CurrentBuilding { get; set; }
    public bool IsMine { get; set; }
    public bool IsAttacker { get; set; }
    public bool IsNpc { get; set; }

    /// <summary>How many hold the record: the table itself, and the actor's view.</summary>
    public int Reference { get; set; }

    /// <summary>Of a hundred; the weaker, the paler.</summary>
    public int Power { get; set; } = 100;

    public int LeagueId
    {
        get => _leagueId;
        set
        {
            _leagueId = value;
            Camp = SandTableProxy.CampOf(value);
            Color = SandTableProxy.ColorOf(Camp, Color);
        }
    }

    public int Camp { get; private set; }
    public Vector4 Color { get; private set; } = SandTableProxy.Colors[0];
    public bool HasAvatar => Avatar != 0;

    /// <summary>For the next actor, who brings a name and a state.</summary>
    public void Clear()
    {
        LeagueId = 0;
        Id = 0;
        HeadIcon = null;
        Avatar = CurrentBuilding = 0;
        IsMine = IsAttacker = IsNpc = false;
        Power = 100;
    }
}
