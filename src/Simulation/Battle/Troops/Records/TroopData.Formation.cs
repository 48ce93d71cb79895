namespace CSCommon.Troops.Data;

// Spacing, speed and reaches come from the formation row.
public partial class TroopData
{
    private FormationData? _formation;
    private fix _speed;
    private bool _foldMode;
    private fix _lastFollowerScale = fix.One;
    private int _lastFollowerScaledCount;

    /// <summary>Null only before a troop is registered and after it is cleared.</summary>
    public FormationData Formation
    {
        get => _formation!;
        set => _formation = value;
    }

    /// <summary>The soldiers are drawn smaller.</summary>
    public bool FoldMode
    {
        get => _foldMode;
        set
        {
            _foldMode = value;
            UpdateFormation();
        }
    }

    public override fix Radius => Formation.PickUpRadius;
    public override fix ColliderRadius => Formation.ColliderRadius;
    public override bool DisabledCollision => Formation.ColliderRadius == fix.Zero || IsDead;
    public override fix AttackRadius => IsTowerDefence ? Formation.TDAttackRadius : Formation.AttackRadius;
    public override fix AttackDiameter => IsTowerDefence ? Formation.TDAttackDiameter : Formation.AttackDiameter;
    public override fix ExitFightRadius => Formation.ExitFightRadius;
    public override fix HurtRadius => Formation.HurtRadius;
    public override fix PickUpRadius => IsTowerDefence ? Formation.TDPickUpRadius : Formation.PickUpRadius;
    public override fix PickUpDiameter => Formation.PickUpWidth;
    public override fix PickUpRadiusSq => IsTowerDefence ? Formation.TDPickUpRadiusSq : Formation.PickUpRadiusSq;
    public override fix ChaseRadius => Formation.ChaseRadius;
    public fix PickUpWidth => Formation.PickUpWidth;

    // Squared semi-axes of the pick-up ellipse.
    public fix A2 => IsTowerDefence ? Formation.TDA2 : Formation.A2;
    public fix B2 => IsTowerDefence ? Formation.TDB2 : Formation.B2;

    private bool IsTowerDefence => _stageProxy.IsTowerDefence;

    /// <summary>In a fight the troop keeps pace with its main leader.</summary>
    public override fix Speed
    {
        get
        {
            fix speed = IsAttacking && _mainLeader != null ? _mainLeader.Speed
                : IsCollisionWithOtherTroop ? _speed * CollisionSpeedScale
                : _speed;
            return fixMath.max(speed, fix.Zero);
        }
    }

    public void ChangeBaseSpeed(fix scale)
    {
        _speedScale += scale;
        _speed = Formation.Speed * _speedScale;
        _mainLeader?.ChangeSpeed(scale);
    }

    /// <summary>The scale may fall below zero, the speed may not: what slowed the troop gives back as much later.</summary>
    public override void ChangeSpeed(fix scale)
    {
        _speedScale += scale;
        _speed = Formation.Speed * fixMath.max(_speedScale, fix.Zero);
        _mainLeader?.ChangeSpeed(scale);
    }

    /// <summary>Gives every member its place around the troop's centre.</summary>
    public void UpdateFormation()
    {
        if (SkipMakeFormation || _formation == null)
            return;
        UpdateFollowerScale();
        _speed = _formation.Speed * _speedScale;
        _mainLeader?.SetInitSpeed(_formation.Speed);

        var forward = new fix2(fixMath.cos(_rotation), fixMath.sin(_rotation));
        fix2 top = forward * _formation.PickUpRadius;
        fix offset = fix.Zero;
        MakeFormation.UpdateHeroFormation(_heroes, _formation, _beast, top, forward, ref offset);
        MakeFormation.UpdateFollowerFormation(_followers, _formation, top, forward, offset);
    }

    public void UpdateFollowerScale()
    {
        fix scale = _formation!.FollowerScale + (_foldMode ? Config.FoldScale : fix.Zero);
        if (scale == _lastFollowerScale && _followers.Count == _lastFollowerScaledCount)
            return;
        _lastFollowerScale = scale;
        _lastFollowerScaledCount = _followers.Count;
        foreach (RoleData follower in _followers)
            follower.Model.ScaleModel(scale);
    }
}
