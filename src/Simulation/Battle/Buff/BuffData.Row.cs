namespace CSCommon.Buff.Data;

public partial class BuffData
{
    public void InitWithConfig(RowCells row)
    {
        Id = row.Int(0);
        Level = row.Int(1);
        ReadLook(row);
        ReadKind(row);
        ReadTroopChanges(row);
        ReadState(row);
        ReadProperties(row);
        ReadShield(row);

        DamageFactor = row.Fix(2);
        Explosion = ParseExplosionInfo(row.Fixes(10));
        HpScaling = ParseHpScalingInfo(row.Fixes(17));
        RecoveryAnger = row.Fix(21);
        SoldierUpLimit = row.Int(22);
        PassiveImpact = row.Ints(35);
        ExtParams = row.Fixes(37);
        CooldownRecovery = row.Fix(42);
        ClearingTiming = row.Int(43);
        OverrideAttack = row.Ints(44);
        SetTroopFlag();
        IsTransferMonster = row.Bool(48);
    }

    private void ReadLook(RowCells row)
    {
        Sound = row.Int(3);
        AddCameraSize = row.Fix(4);
        _effectForTroop = row.Ints(5);
        _effectForRole = row.Ints(6);
        StatusIcon = row.Text(7);
        EffectPlayEffect = row.Int(14);
        ModelScale = row.Fix(18);
        RotationSpeed = row.Fix(19);
        ScaleSpeed = row.Fix(20);
        SkinPath = row.Text(47);
    }

    private void ReadKind(RowCells row)
    {
        IsDeBuff = row.Bool(8);
        Tag = (TagEnum)row.Int(9);
        Overlap = int.Max(row.Int(11), 1);
        Interval = row.Fix(12);
        _duration = row.Fix(13);
        BuffType = (BuffTypeEnum)row.Int(38);
        OverlapType = (OverlapTypeEnum)row.Int(40);
    }

    private void ReadTroopChanges(RowCells row)
    {
        SpeedScale = row.Fix(15);
        RadiusScale = row.Fix(16);
        BarracksTimes = row.Int(23);
        HitMonsterDamage = row.Fix(24);
        PoisonFactor = row.Fix(25);
        KillBonusTimes = row.Int(26);
        InvincibleInSnowstorm = row.Bool(27);
        Stealth = row.Bool(28);
        SuckSoldier = row.Int(29);
        SuckGold = row.Bool(30);
    }

    private void ReadState(RowCells row)
    {
        int[]? numbers = row.Ints(31);
        if (numbers == null)
            return;
        State = (StateEnum)numbers[0];
        StateParams = numbers.Length > 1 ? numbers[1..] : null;
    }

    private void ReadProperties(RowCells row)
    {
        IsForeverProperty = row.Bool(32);
        _propertyInfo = ParsePropertyInfo("buff表中的 改变属性 字段配置错误", Id, row.Texts(33));
        PropertyPercentage = row.Ints(34);
        HpChangeProperty = PassiveSkillData.ParseHpChangePropertyInfo(row.Fixes(36));
    }

    private void ReadShield(RowCells row)
    {
        _shieldParams = row.Fixes(39);
        BindShield = row.Bool(41);
        CountShield = row.Int(45);
        RemainingCountShield = CountShield;
        CountShieldEffect = ParseCountShieldEffectInfo(row.Texts(46));
    }

    private static ExplosionInfo? ParseExplosionInfo(fix[]? numbers) =>
        numbers is { Length: 2 } ? new ExplosionInfo { Damage = numbers[0], Effect = fix.FloorToInt(numbers[1]) } : null;

    private static HpScalingInfo? ParseHpScalingInfo(fix[]? numbers) =>
        numbers is { Length: >= 2 }
            ? new HpScalingInfo { type = (HpScaleType)fix.FloorToInt(numbers[0]), Value = numbers[1..] }
            : null;

    private static Dictionary<int, int>? ParseCountShieldEffectInfo(string[]? entries)
    {
        if (entries == null)
            return null;
        var effects = new Dictionary<int, int>();
        foreach (string entry in entries)
        {
            int[]? numbers = RowCells.Ints(entry);
            if (numbers is { Length: >= 2 })
                effects.TryAdd(numbers[0], numbers[1]);
        }
        return effects;
    }

    private void SetTroopFlag() =>
        ForTroop = SpeedScale != fix.Zero || RadiusScale != fix.Zero || State != StateEnum.None
            || BarracksTimes != 0 || HitMonsterDamage != fix.Zero || PoisonFactor != fix.Zero || KillBonusTimes != 0
            || InvincibleInSnowstorm || Stealth || SuckSoldier >= 1 || SuckGold;

    public class ExplosionInfo
    {
        public fix Damage;
        public int Effect;
    }

    public class HpScalingInfo
    {
        public HpScaleType type;

        /// <summary>At least one.</summary>
        public fix[] Value = [];
    }
}
