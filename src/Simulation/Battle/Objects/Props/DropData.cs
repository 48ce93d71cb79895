namespace CSCommon.Prop.Data;

/// <summary>A kind of prop, with everything that it can do for whoever uses it.</summary>
public class DropData : IComparable<DropData>
{
    public const int Columns = 23;

    public DropData(RowCells row)
    {
        Id = row.Int(0);
        AssetName = row.Text(1);
        Quality = row.Int(2);
        DropWhenDie = row.Bool(3);
        Share = row.Bool(4);
        Manual = row.Bool(5);
        NoAnimation = row.Bool(6);
        LootsType = (LootsEnum)row.Int(7);
        Usage = (UsageEnum)row.Int(8);
        if (row.Ints(9) is { Length: 3 } buff)
            Buff = new SkillData.BuffInfo { Target = (BuffData.TargetEnum)buff[0], BuffId = buff[1], Level = buff[2] };
        AddBuffToOther = row.Bool(10);
        if (row.Ints(11) is { } soldiers)
            HarvestSoldiers = (soldiers[0], soldiers[^1]);
        DecCd = row.Fix(12);
        Anger = row.Int(13);
        RandomAnger = row.Fix2(14);
        Exp = row.Int(15);
        Pet = row.Int(16);
        SkillId = row.Int(17);
        BuildingId = row.Int(18);
        if (row.Fixes(19) is { Length: 2 } suck)
            SuckSoldier = new SuckInfo(suck[0], fix.FloorToInt(suck[1]));
        PauseTime = row.Fix(20);
        KillAllMonster = row.Bool(21);
        TDCoin = row.Int(22);
    }

    /// <summary>When a troop without a player uses the prop.</summary>
    public enum UsageEnum
    {
        Immediate = 0,
        Fighting = 1,
        AttackTroop = 2,
        AttackMonster = 3,
        ChasingOrEscape = 4,
        Poison = 5,
    }

    /// <summary>Loot lies on the map for anybody to take.</summary>
    public enum LootsEnum
    {
        None = 0,
        Currency = 1,
        Equipment = 2,
        TecPoint = 3,
        BattleCurrency = 4,
    }

    /// <summary>Free soldiers within a radius come to the picker, at most so many.</summary>
    public record SuckInfo(fix Radius, int MaxCount);

    public int Id { get; }
    public string AssetName { get; }
    public int Quality { get; }

    /// <summary>It goes into the eater's bag and falls out of it when the troop is defeated.</summary>
    public bool DropWhenDie { get; }

    /// <summary>Others have a part in the gain.</summary>
    public bool Share { get; }

    /// <summary>It waits in a slot for its user.</summary>
    public bool Manual { get; }

    public bool NoAnimation { get; }
    public LootsEnum LootsType { get; }
    public UsageEnum Usage { get; }
    public SkillData.BuffInfo? Buff { get; }

    /// <summary>The buff goes to the city that is guarded.</summary>
    public bool AddBuffToOther { get; }

    /// <summary>Soldiers instead of a prop: at least the first number, fewer than the second.</summary>
    public (int Min, int Max)? HarvestSoldiers { get; }

    /// <summary>The part of a cooldown that is taken off.</summary>
    public fix DecCd { get; }

    public int Anger { get; }

    /// <summary>A percentage and a value.</summary>
    public fix2 RandomAnger { get; }

    public int Exp { get; }
    public int Pet { get; }
    public int SkillId { get; }

    /// <summary>A group of buildings.</summary>
    public int BuildingId { get; }

    public SuckInfo? SuckSoldier { get; }
    public fix PauseTime { get; }
    public bool KillAllMonster { get; }
    public int TDCoin { get; }

    /// <summary>Coins and technology points lie in piles.</summary>
    public bool IsPiled => LootsType is LootsEnum.Currency or LootsEnum.TecPoint;

    public int CompareTo(DropData? other) => other == null ? 1 : Id.CompareTo(other.Id);
}
