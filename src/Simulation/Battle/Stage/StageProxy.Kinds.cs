using Protocol;

namespace CSCommon.Stage;

// What follows from the battle kind.
public partial class StageProxy
{
    /// <summary>The battle plays itself.</summary>
    public bool AutoFight => Has(BattleKindFlags.AutoFight);

    /// <summary>The dead leave nothing behind.</summary>
    public bool NoDrop => Has(BattleKindFlags.NoDrop);

    /// <summary>A lane battle.</summary>
    public bool MobaLike => Has(BattleKindFlags.MobaLike);

    public bool NoShowJoystic => Has(BattleKindFlags.NoShowJoystic);

    public bool PreRenderForWeChatPC => Has(BattleKindFlags.PreRender);

    public bool IsPve => DungeonType == CsPworldType.PworldtypeWeekloop;

    public bool CanPauseGame => DungeonType == CsPworldType.PworldtypeNewPve;

    public bool IsTowerDefence => Mode.IsTowerDefence;

    public fix PowerScaling => Mode.PowerScaling;

    private bool Has(BattleKindFlags flag) => (_kindFlags & flag) > 0;
}
