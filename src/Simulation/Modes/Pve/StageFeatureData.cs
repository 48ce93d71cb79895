namespace CSCommon.SeasonStage.Data;

/// <summary>What is special about a season stage.</summary>
public class StageFeatureData
{
    /// <summary>Factor on the damage to monsters; 0 for none.</summary>
    public fix DamageToMonster { get; set; }

    public DropSoldierInfo? DropSoldier { get; set; }

    /// <summary>A monster that gives up a soldier after so many attacks.</summary>
    public class DropSoldierInfo
    {
        public int MonsterId;
        public int AttackTimes;
    }
}
