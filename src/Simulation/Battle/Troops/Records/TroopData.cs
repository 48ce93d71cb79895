using Protocol;

namespace CSCommon.Troops.Data;

/// <summary>One army: heroes lead it, soldiers and pets follow, and a beast may walk with the heroes.</summary>
public partial class TroopData : GroupData
{
    private readonly StageProxy _stageProxy;
    private fix _rotation;
    private TroopLevelData? _levelConfig;
    private int _invincibleInSnowstorm;

    public TroopData(StageProxy stageProxy)
    {
        _stageProxy = stageProxy;
        MiscConfig.Get(191, out fix[]? heroDecDamage);
        if (heroDecDamage is { Length: >= 2 })
            (_heroDecDamage, _heroDecDamageSoldiers) = (heroDecDamage[0], heroDecDamage[1]);
    }

    public string? Name { get; set; }
    public int KillCount { get; set; }
    public int ClanId { get; set; }
    public string? ClanName { get; set; }
    public bool IsChasingTarget { get; set; }

    public bool IsAutomatic { get; set; }
    public PworldPlayerState OnlineState { get; set; }
    public bool IsRobot { get; set; }
    public bool IsControlByAI { get; set; }
    public int Lineup { get; set; }

    /// <summary>Experience towards the next level.</summary>
    public int Exp { get; set; }

    public TroopData? Captain { get; set; }
    public List<TroopData> Teammate { get; } = [];

    /// <summary>Troops that belong to this one: heroes on build slots, summons.</summary>
    public List<TroopData> ChildTroopData { get; } = [];

    public fix ExpGain { get; set; }
    public int BarracksTimes { get; set; }
    public fix HitMonsterDamage { get; set; }
    public fix PoisonFactor { get; set; }
    public fix PositionFactorTimestamp { get; set; }
    public fix PositionFactorTotalTime { get; set; }
    public int KillBonusTimes { get; set; }
    public int HeadId { get; set; }
    public string? HeadUrl { get; set; }
    public int Title { get; set; }
    public int Bubble { get; set; }
    public string? Province { get; set; }

    /// <summary>The troop's star at the death of each soldier.</summary>
    public Queue<int> DeadSoldierStar { get; } = [];

    public int LockHpForGuide { get; set; }

    /// <summary>Set while a troop is filled, so that not every newcomer lays all others out again.</summary>
    public bool SkipMakeFormation { get; set; }

    /// <summary>In combat: from entering a fight until some time after leaving it.</summary>
    public bool IsFightState { get; set; }

    /// <summary>The line-up's formation, as the restraint table knows it.</summary>
    public int FormationId { get; set; }

    /// <summary>What the troop gains while its formation restrains the enemy's.</summary>
    public Properties? Suppression { get; set; }

    /// <summary>A lone hero on a build slot: it never chases and never regroups.</summary>
    public bool HeroSingleTroop { get; set; }

    public int BelongSlot { get; set; }
    public long BeastPower { get; set; }
    public long HeroAndSoldierPower { get; set; }
    public bool IsTruePlayer { get; set; }

    /// <summary>A hero that was called into the battle. It falls with whoever called it, and no mode hears of that.</summary>
    public bool IsSummoned => MainLeader is { IsSummoned: true };

    /// <summary>Alive, and somebody who takes part.</summary>
    public bool FightsOn => !IsDead && !IsSummoned;

    public bool IsCaptain => Captain == this;
    public TroopLevelData? LevelConfig => _levelConfig;
    public int Level => _levelConfig?.Level ?? 0;
    public int Star => Level - 1;
    public int MaxExp => _levelConfig?.UpgradeExp ?? 0;

    public bool InvincibleInSnowstorm
    {
        get => _invincibleInSnowstorm > 0;
        set => _invincibleInSnowstorm += value ? 1 : -1;
    }

    public override int Type => TypeEnum.Troop;
    public override bool IsDead => _heroes.Count == 0;

    public override fix Rotation
    {
        get => _rotation;
        set
        {
            _rotation = value;
            UpdateFormation();
        }
    }

    public void SetLevel(TroopLevelData? config) => _levelConfig = config;

    public void Upgrade(TroopLevelData? config) => _levelConfig = config;

    public override void UpdatePower()
    {
        base.UpdatePower();
        HeroAndSoldierPower = _power;
        if (_beast == null)
            return;
        BeastPower = (long)_beast.Power;
        _power += BeastPower;
        if (_historyMaxPower < _power)
            _historyMaxPower = _power;
    }

    public void FillState(CsPlayerState state)
    {
        state.Uin = Id;
        state.Level = Level;
        state.Power = Power;
        state.HeroCount = Leaders.Count;
        state.SoldierCount = Followers.Count;
        state.Position ??= new CsVector2Int();
        state.Position.X = fix.FloorToInt(Position.x);
        state.Position.Y = fix.FloorToInt(Position.z);
    }

    public void SetSuppression(int formationId, RepeatedField<CsAttrAtom>? properties)
    {
        if (properties is not { Count: > 0 })
            return;
        FormationId = formationId;
        Suppression = new Properties();
        Suppression.Copy(properties);
    }
}
