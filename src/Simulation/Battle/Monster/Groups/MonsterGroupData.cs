namespace CSCommon.WildMonster.Data;

/// <summary>A group of wild monsters: it moves, collides and fights as one body. Its radii are those of its row.</summary>
public class MonsterGroupData : GroupData
{
    private fix _speed;
    private MonsterGroupConfig _config = MonsterGroupConfig.None;
    private RoleData? _mainLeader;
    private FormationData? _formation;
    private fix _rotation;

    /// <summary>
    /// Serves again: the next group gets that of the one that left first. The end of a wave's way is known by it, and what
    /// passive effects the monsters have brought.
    /// </summary>
    public int ReusedNumber { get; init; }

    /// <summary>Every leader the group ever had; who dies stays here.</summary>
    public List<RoleData> MonsterLeader { get; } = [];

    /// <summary>What the group does to the main city when it gets there, in a clan's defence.</summary>
    public ClanGuardianWaveData.DamageInfo? Damage { get; set; }

    /// <summary>The same in tower defence.</summary>
    public TowerDefenceMonsterGroupDef.DamageInfo? DamageExt { get; set; }

    /// <summary>What each of its monsters is worth to the troop that kills it.</summary>
    public int Score { get; set; }

    /// <summary>The battle holds the group.</summary>
    public bool Pause { get; set; }

    public BehaviourBase.StateEnum BehaviourState { get; set; }

    /// <summary>The group dies at the end of its way.</summary>
    public bool IsMonveEndDie { get; set; }

    /// <summary>What else the battle tells the group: from when to when it only stands, in seconds.</summary>
    public List<fix> StayParams { get; } = [];

    public MonsterGroupConfig Config
    {
        get => _config;
        set
        {
            _config = value;
            _speed = value.Speed;
        }
    }

    public int GroupConfigId => _config.Id;

    public FormationData? Formation
    {
        get => _formation;
        set
        {
            _formation = value;
            UpdateFormation();
        }
    }

    public override fix Rotation
    {
        get => _rotation;
        set
        {
            _rotation = value;
            UpdateFormation();
        }
    }

    public override int Type => TypeEnum.Monster;
    public override RoleData? MainLeader => _mainLeader;
    public override fix AttackRadius => _config.AttackRadius;
    public override fix AttackDiameter => _config.AttackDiameter;
    public override fix ExitFightRadius => _config.ExitFightRadius;
    public override fix HurtRadius => _config.HurtRadius;
    public override fix PickUpRadius => _config.AttackRadius;
    public override fix PickUpDiameter => _config.AttackDiameter;
    public override fix PickUpRadiusSq => _config.AttackRadiusSq;
    public override fix ChaseRadius => _config.AlertRadius;
    public override fix Radius => _config.AttackRadius;
    public override fix ColliderRadius => _config.ColliderRadius;
    public override bool IsDead => _leaders.Count == 0 && _followers.Count == 0;
    public override bool StaticForever => _config.Speed == fix.Zero;
    public override bool DisabledCollision => IsDead || _config.ColliderRadius == fix.Zero;

    public override fix Speed
    {
        get
        {
            if (Pause)
                return fix.Zero;
            fix speed = IsAttacking && _mainLeader != null ? _mainLeader.Speed : _speed;
            return speed > fix.Zero ? speed : fix.Zero;
        }
    }

    /// <summary>Scales add up, also below zero; a slowing effect gives back what it took.</summary>
    public override void ChangeSpeed(fix scale)
    {
        _speedScale += scale;
        _speed = _config.Speed * (_speedScale > fix.Zero ? _speedScale : fix.Zero);
        _mainLeader?.ChangeSpeed(scale);
    }

    public void AddMonster(MonsterData monster)
    {
        if (monster.IsLeader)
        {
            AddLeader(monster);
            MonsterLeader.Add(monster);
        }
        else
        {
            monster.Leader = _leaders.Count > 0 ? _leaders[0] : null;
            AddFollower(monster);
        }
        UpdateMainLeader();
    }

    public void RemoveMonster(MonsterData monster)
    {
        if (monster.IsLeader)
            RemoveLeader(monster);
        else
            RemoveFollower(monster);
        UpdateMainLeader();
    }

    public void UpdateMainLeader() =>
        _mainLeader = _leaders.Count > 0 ? _leaders[0] : _followers.Count > 0 ? _followers[0] : null;

    /// <summary>Lays the followers out behind the leader.</summary>
    public void UpdateFormation()
    {
        if (!_config.AutoFormation || _formation == null || _followers.Count == 0)
            return;
        var forward = new fix2(fix.Cos(_rotation), fix.Sin(_rotation));
        MakeFormation.UpdateFollowerFormation(
            _followers, _formation, fix2.zero, forward, _mainLeader?.Model.HalfWidth ?? fix.Zero);
    }
}
