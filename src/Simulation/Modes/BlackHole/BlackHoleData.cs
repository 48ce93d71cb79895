/*
 * Holds one hole's gold and level, and the radius, speed and pick-up range that follow from the
 * level. These are cached, and a change runs down one chain: SetLevelData and ChangeRadius lead to
 * UpdateRadius, which ends in UpdateSpeed, while ChangeSpeed and a pull go straight to
 * UpdateSpeed. SetLevelData must come first, since the chain reads Level, which is null until
 * then. Setting Gold recomputes nothing here; levels and death are handled by the callers.
 */
using Protocol;

namespace CSCommon.BlackHole.Data;

/// <summary>
/// A participant of the gold hunt. Gold is its experience and its life. It has no troop, only a hero that stands for it.
/// </summary>
public class BlackHoleData(BlackHoleConfig config) : GroupData
{
    private static readonly fix MillimetresPerUnit = 1000;

    private fix _radius;
    private fix _diameter;
    private fix _pickUpRadiusSq;
    private fix _speed;
    private fix _radiusScale = fix.One;
    private fix _pullForce;
    private RoleData? _mainLeader;
    private BlackHoleData? _sucker;

    public int Gold { get; set; } = config.InitialGold;
    public BlackHoleLevelData Level { get; private set; } = null!;
    public bool IsRobot { get; set; }
    public string? Name { get; set; }
    public string? Province { get; set; }
    public int HeadId { get; set; }
    public string? HeadUrl { get; set; }

    public override int Type => TypeEnum.BlackHole;
    public override RoleData? MainLeader => _mainLeader;
    public override fix Speed => _speed;
    public override fix Radius => _radius;
    public override fix ColliderRadius => fix.Zero;
    public override bool DisabledCollision => true;
    public override fix AttackRadius => _radius;
    public override fix AttackDiameter => _diameter;
    public override fix ExitFightRadius => _radius;
    public override fix HurtRadius => _radius;
    public override fix PickUpRadius => _radius;
    public override fix PickUpDiameter => _diameter;
    public override fix PickUpRadiusSq => _pickUpRadiusSq;
    public override fix ChaseRadius => _radius;
    /// <summary>
    /// Where the config starts holes with no gold, they cannot die; otherwise they would be dead
    /// from the start.
    /// </summary>
    public override bool IsDead => Gold == 0 && config.InitialGold > 0;
    public override long Power => Gold;

    public void SetLevelData(BlackHoleLevelData level)
    {
        Level = level;
        UpdateRadius();
    }

    public void AddDummyRole(HeroData hero)
    {
        _mainLeader = hero;
        hero.IsLeader = true;
        hero.Group = this;
        AddLeader(hero);
    }

    public override void ChangeSpeed(fix scale)
    {
        _speedScale += scale;
        UpdateSpeed();
    }

    public override void ChangeRadius(fix scale)
    {
        // Scales add up, so a change of 0.2 is undone by one of -0.2.
        _radiusScale += scale;
        UpdateRadius();
    }

    /// <summary>
    /// Power reads Gold directly, which leaves nothing to recompute.
    /// </summary>
    public override void UpdatePower()
    {
    }

    /// <summary>The strongest pull holds a hole back. Only the hole that holds it may loosen its own.</summary>
    public void SetPullForce(BlackHoleData sucker, fix force)
    {
        // If A holds this hole with 0.3, B's 0.2 is ignored and B's 0.4 takes over; B may then
        // drop to 0.1, and A needs more than that to return. A zero from a new sucker never
        // registers, as the force itself starts at zero.
        if (sucker == _sucker ? force == _pullForce : force <= _pullForce)
            return;
        _sucker = sucker == _sucker && force == fix.Zero ? null : sucker;
        _pullForce = force;
        UpdateSpeed();
    }

    /// <summary>Whoever has grown as rich as its sucker is free.</summary>
    public void CheckSucker()
    {
        if (_sucker == null || Gold < _sucker.Gold)
            return;
        _sucker = null;
        _pullForce = fix.Zero;
        UpdateSpeed();
    }

    public void FillState(CsPlayerState state)
    {
        state.Uin = Id;
        // The Level field carries the radius in thousandths: 1.25 goes out as 1250.
        state.Level = fix.FloorToInt(_radius * MillimetresPerUnit);
        state.Power = Gold;
        state.HeroCount = Leaders.Count;
        state.SoldierCount = Followers.Count;
        state.Position ??= new CsVector2Int();
        state.Position.X = fix.FloorToInt(Position.x);
        state.Position.Y = fix.FloorToInt(Position.z);
    }

    private void UpdateRadius()
    {
        _radius = Level.Radius * _radiusScale;
        _diameter = _radius * fix.Two;
        UpdateSpeed();
    }

    private void UpdateSpeed()
    {
        // A level speed of 10, a scale of 1.2 and a pull of 0.3 give 12 - 3 = 9, as the pull takes
        // its share of the unscaled speed. The minimum of 1 keeps a strong pull from stopping or
        // reversing the hole.
        fix speed = Level.Speed * SpeedScale;
        if (_pullForce != fix.Zero)
            speed -= Level.Speed * _pullForce;
        _speed = fixMath.max(speed, fix.One);
        _pickUpRadiusSq = _radius * _radius;
    }
}
