namespace CSCommon.Buff.Data;

/// <summary>A buff: what its table row says, and on a live copy also whose it is and how far it has run.</summary>
public partial class BuffData : PropertiesRecorder
{
    public const int Columns = 49;

    private fix _duration;
    private PropertyInfo?[]? _propertyInfo;
    private PropertyInfo?[]? _finalPropertyInfo;
    private int[]? _effectForTroop;
    private int[]? _effectForRole;
    private fix[]? _shieldParams;

    public BuffData(RowCells row) => InitWithConfig(row);

    // ---- from the table row; shared by all live copies

    public int Id { get; private set; }
    public int Level { get; private set; }

    /// <summary>Factor on the damage of a freeze burst.</summary>
    public fix DamageFactor { get; private set; }

    public int Sound { get; private set; }
    public fix AddCameraSize { get; private set; }
    public string StatusIcon { get; private set; } = "";
    public bool IsDeBuff { get; private set; }
    public TagEnum Tag { get; private set; }
    public ExplosionInfo? Explosion { get; private set; }

    /// <summary>How many may lie on one another.</summary>
    public int Overlap { get; private set; }

    public OverlapTypeEnum OverlapType { get; private set; }
    public BuffTypeEnum BuffType { get; private set; }

    /// <summary>Seconds between ticks; 0 for none.</summary>
    public fix Interval { get; private set; }

    /// <summary>Effect played at each tick by night.</summary>
    public int EffectPlayEffect { get; private set; }

    public fix SpeedScale { get; private set; }

    /// <summary>Changes the size of a black hole.</summary>
    public fix RadiusScale { get; private set; }

    public HpScalingInfo? HpScaling { get; private set; }
    public fix ModelScale { get; private set; }
    public fix RotationSpeed { get; private set; }
    public fix ScaleSpeed { get; private set; }
    public fix RecoveryAnger { get; private set; }
    public int SoldierUpLimit { get; private set; }
    public int BarracksTimes { get; private set; }
    public fix HitMonsterDamage { get; private set; }
    public fix PoisonFactor { get; private set; }
    public int KillBonusTimes { get; private set; }
    public bool InvincibleInSnowstorm { get; private set; }
    public bool Stealth { get; private set; }
    public int SuckSoldier { get; private set; }
    public bool SuckGold { get; private set; }

    /// <summary>The control state that the buff imposes.</summary>
    public StateEnum State { get; private set; }

    public int[]? StateParams { get; private set; }

    /// <summary>The attributes stay changed when the buff ends.</summary>
    public bool IsForeverProperty { get; private set; }

    /// <summary>Five numbers that name one percentage change.</summary>
    public int[]? PropertyPercentage { get; private set; }

    public int[]? PassiveImpact { get; private set; }
    public PassiveSkillData.HpChangePropertyInfo? HpChangeProperty { get; private set; }
    public fix[]? ExtParams { get; private set; }
    public bool BindShield { get; private set; }
    public fix CooldownRecovery { get; private set; }

    /// <summary>1: the group keeps a list of these buffs.</summary>
    public int ClearingTiming { get; private set; }

    /// <summary>Skills that stand in for the normal attack.</summary>
    public int[]? OverrideAttack { get; private set; }

    /// <summary>How many hits the shield takes.</summary>
    public int CountShield { get; private set; }

    /// <summary>The effect to show when so many hits are left.</summary>
    public Dictionary<int, int>? CountShieldEffect { get; private set; }

    public string SkinPath { get; private set; } = "";

    /// <summary>Sends a monster group of the tower defence back to where it came from.</summary>
    public bool IsTransferMonster { get; private set; }

    /// <summary>Acts on the troop as a whole.</summary>
    public bool ForTroop { get; private set; }

    // ---- of one live buff

    /// <summary>Id of the unit that gave the buff.</summary>
    public uint SourceRole { get; set; }

    /// <summary>Id of the unit that has it, or of the group for a buff of the whole troop.</summary>
    public uint Owner { get; set; }

    public RoleData? OwnerRole { get; set; }
    public GroupData? OwnerGroup { get; set; }

    /// <summary>Seconds since the last tick.</summary>
    public fix Elapse { get; set; }

    /// <summary>Seconds left.</summary>
    public fix LifeTime { get; set; }

    /// <summary>Hit points that a tick takes or gives.</summary>
    public fix Hp { get; set; }

    /// <summary>Shield points that the buff gave.</summary>
    public fix Shield { get; set; }

    internal RemovalEnum Removal { get; set; }

    /// <summary>Its effects have begun; one that ends before that has nothing to undo.</summary>
    internal bool IsApplied { get; set; }

    public int RemainingCountShield { get; set; }
    public int SuckedCount { get; set; }
    public fix[]? ShieldParamsOverride { get; set; }
    public int[]? EffectsForTroopOverride { get; set; }
    public int[]? EffectsForRoleOverride { get; set; }

    /// <summary>Share added to the duration.</summary>
    public fix DurationIncMul { get; set; }

    /// <summary>Added to each hit-point scaling value.</summary>
    public fix ValueAdd { get; set; }

    /// <summary>Share added to the hit-point scaling values.</summary>
    public fix ValueIncAdd { get; set; }

    /// <summary>Share added to the flat attribute changes.</summary>
    public fix PropertyIncMul { get; set; }

    /// <summary>Tags that the buff lends its owner.</summary>
    public TagData AddRogueTags { get; set; }

    public fix Duration => Increase(_duration, DurationIncMul);
    public fix HpScaling0 => ScalingValue(0);
    public fix HpScaling1 => ScalingValue(1);
    public int[]? EffectForTroop => EffectsForTroopOverride ?? _effectForTroop;
    public int[]? EffectForRole => EffectsForRoleOverride ?? _effectForRole;

    /// <summary>What is shown on the unit or the troop that has it.</summary>
    public int[]? Effects => OwnerRole != null ? EffectForRole : EffectForTroop;

    /// <summary>Nothing holds a hero, and nothing shows that it should.</summary>
    public bool IsShown => State != StateEnum.Immobility || OwnerRole is not { IsVolume: true };

    public fix[]? ShieldParams => ShieldParamsOverride ?? _shieldParams;

    /// <summary>The flat attribute changes; an entry that didn't parse is empty.</summary>
    public PropertyInfo?[]? PropertyInfos => PropertyIncMul == fix.Zero || _propertyInfo == null ? _propertyInfo : IncreasedProperties(_propertyInfo);

    /// <summary>A live buff. It records what it adds when it changes attributes.</summary>
    public BuffData Clone()
    {
        var copy = (BuffData)MemberwiseClone();
        copy._finalPropertyInfo = null;
        if (_propertyInfo != null || PropertyPercentage != null)
            copy.StartRecording();
        return copy;
    }

    public override void Clear()
    {
        base.Clear();
        SourceRole = 0;
        Owner = 0;
        OwnerRole = null;
        OwnerGroup = null;
        Elapse = fix.Zero;
        LifeTime = fix.Zero;
        Hp = fix.Zero;
        Shield = fix.Zero;
        SuckedCount = 0;
        ShieldParamsOverride = null;
        EffectsForTroopOverride = null;
        EffectsForRoleOverride = null;
        DurationIncMul = fix.Zero;
        ValueAdd = fix.Zero;
        ValueIncAdd = fix.Zero;
        PropertyIncMul = fix.Zero;
        AddRogueTags = default;
        RemainingCountShield = CountShield;
        Removal = RemovalEnum.None;
        IsApplied = false;
    }

    private fix ScalingValue(int index)
    {
        fix[]? values = HpScaling?.Value;
        return values == null || values.Length <= index ? fix.Zero : Increase(values[index] + ValueAdd, ValueIncAdd);
    }

    private PropertyInfo?[] IncreasedProperties(PropertyInfo?[] source)
    {
        if (_finalPropertyInfo == null)
        {
            _finalPropertyInfo = new PropertyInfo?[source.Length];
            for (int i = 0; i < source.Length; i++)
                _finalPropertyInfo[i] = source[i] == null ? null : new PropertyInfo(source[i]!.Id, fix.Zero);
        }
        for (int i = 0; i < source.Length; i++)
        {
            if (source[i] != null)
                _finalPropertyInfo[i]!.Value = source[i]!.Value * (fix.One + PropertyIncMul);
        }
        return _finalPropertyInfo;
    }

    private static fix Increase(fix value, fix share) => share == fix.Zero ? value : value * (fix.One + share);
}
