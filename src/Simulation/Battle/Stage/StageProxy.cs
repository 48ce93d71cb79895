using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.Stage;

public class StageProxy(GameFacade facade) : Proxy(facade, nameof(StageProxy))
{
    private uint _memoryId;

    /// <summary>The next id of a unit or troop; they count up from 1 in every battle.</summary>
    public uint AllocMemoryId() => ++_memoryId;

    /// <summary>What the battle's power counts for pets.</summary>
    public fix PowerScaling => fix.One;

    /// <summary>Gives the units of a troop their skills.</summary>
    public void ApplyTroopRolesSkill(TroopData troop, object? player, bool autoRelease)
    {
    }

    /// <summary>Seconds of stage time played.</summary>
    public fix Time { get; internal set; }

    /// <summary>The stage stands, frames may be played.</summary>
    public bool IsReady { get; internal set; }

    /// <summary>Seconds that the battle may last.</summary>
    public fix TotalTime { get; internal set; }

    /// <summary>The battle's id on the server.</summary>
    public string DungeonId { get; internal set; } = "";

    /// <summary>The battle's mode.</summary>
    public IStage? Current { get; internal set; }

    public long Power => Current?.Power ?? 0;
    public SortedDictionary<uint, TroopInfo> TroopInfos { get; } = [];

    /// <summary>The battle plays itself.</summary>
    public bool AutoFight => false;

    /// <summary>A lane battle.</summary>
    public bool MobaLike => false;

    public bool IsTowerDefence => false;

    /// <summary>The night of tower defence; every other battle is one.</summary>
    public bool IsNight => true;

    public CsPworldLeaveStats Statistics { get; } = new();
    public TowerDefenceProxy TowerDefenceProxy => RetrieveProxy<TowerDefenceProxy>();

    /// <summary>The participants as the server named them.</summary>
    public IList<CsPworldPlayer>? CsPlayers { get; internal set; }

    /// <summary>Makes the participants once the map is the current one.</summary>
    public void InitStage()
    {
    }

    public void KillTroop(TroopData attacker, TroopData target)
    {
    }

    public void TroopDie(TroopData troop, RoleData target)
    {
    }

    public class TroopInfo
    {
        public int Camp { get; set; }
        public bool IsAutomatic { get; set; }
    }

    public override void Clear()
    {
        _memoryId = 0;
        CsPlayers = null;
        TroopInfos.Clear();
    }
}
