namespace CSCommon.Fight;

/// <summary>A circle that grows, and may shrink again. It hits whom its band meets, once on each way.</summary>
public class ElectricRing
{
    private const int Everybody = 999;

    private readonly List<RoleData> _targetsBeenHit = [];
    private readonly Func<SkillData, fix3, RoleData, bool> _isInAttackRange;
    private FightElectricRing _host = null!;
    private RoleData _instigator = null!;
    private SkillData _skillData = null!;
    private State _state;
    private fix _innerRadiusSqr;

    public ElectricRing() => _isInAttackRange = IsInAttackRange;

    public enum State { Expanding, Shrinking, Finished }

    /// <summary>Whose ring it is; it never hits this unit.</summary>
    public RoleData? AttachTo { get; private set; }

    public fix Radius { get; private set; }
    public fix3 Center { get; private set; }

    /// <summary>0 for the caster's rings, one more for each death that led to this one.</summary>
    public int Depth { get; private set; }

    public bool FollowAttachTo { get; private set; }
    public bool Finished => _state == State.Finished;

    internal void Begin(FightElectricRing host, fix3 center, bool isFollowing, RoleData? attachTo, int depth)
    {
        _host = host;
        _instigator = host.Attacker;
        _skillData = host.Skill;
        _state = State.Expanding;
        _innerRadiusSqr = fix.Zero;
        Radius = fix.Zero;
        Center = center;
        FollowAttachTo = isFollowing;
        AttachTo = attachTo;
        Depth = depth;
        ForgetTargets();
    }

    /// <returns>Whether the ring goes on. One that ends still hits in its last frame.</returns>
    internal bool Update(fix dt)
    {
        if (Finished)
            return false;
        UpdateRadius(_host.RadiusAddPerSec * dt);
        if (FollowAttachTo && AttachTo != null)
            Center = AttachTo.Position;
        FindHitTargets();
        for (int i = 0; i < _host.Found.Count; i++)
        {
            RoleData target = _host.Found[i].Role;
            _targetsBeenHit.Add(target);
            _host.OnHitTarget(this, target);
        }
        return true;
    }

    private void UpdateRadius(fix growth)
    {
        fix radius;
        if (_state == State.Shrinking)
        {
            radius = Radius - growth;
            if (radius < fix.Zero)
            {
                _state = State.Finished;
                radius = fix.Zero;
            }
        }
        else
        {
            radius = Radius + growth;
            if (radius > _host.MaxRadius)
            {
                radius = _host.MaxRadius;
                Turn();
            }
        }
        Radius = radius;

        // In single precision on every machine.
        float inner = radius - _host.Thickness;
        inner = inner > 0f ? inner : 0f;
        _innerRadiusSqr = (float)(inner * inner);
    }

    private void Turn()
    {
        if (!_host.CanShrink)
        {
            _state = State.Finished;
            return;
        }
        _state = State.Shrinking;
        ForgetTargets();
    }

    private void ForgetTargets()
    {
        _targetsBeenHit.Clear();
        if (AttachTo != null)
            _targetsBeenHit.Add(AttachTo);
    }

    private void FindHitTargets()
    {
        _host.Found.Clear();
        if (_instigator.Group is { } group)
        {
            _host.Groups.FindNearestUnits(
                false, group, Everybody, Center, Radius, _host.Found, _targetsBeenHit, _skillData, _isInAttackRange, true, FindAllType.None);
        }
    }

    private bool IsInAttackRange(SkillData skill, fix3 center, RoleData role) => (role.Position - Center).lengthSquared >= _innerRadiusSqr;
}
