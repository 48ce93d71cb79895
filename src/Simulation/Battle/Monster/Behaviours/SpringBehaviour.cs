/*
 * Turns a touch into a flight back to the start of the group's way. SetParameters takes either one
 * fixed arc or three ranges from the level's numbers, and Act then handles each touched group that
 * has a main leader and a known way start. Throw shapes the shared parabola, stops both group and
 * leader, starts the flight and only then moves the leader.
 */
namespace CSCommon.WildMonsterGroupAI;

/// <summary>Throws those who touch it back to the start of their way.</summary>
public class SpringBehaviour(WildMonsterGroupAIProxy proxy) : TrapBehaviour(proxy)
{
    private readonly RoleProxy _roleProxy = proxy.RetrieveProxy<RoleProxy>();
    private readonly Parabola _parabola = new();
    private int _effectId = TrapEffect;
    private bool _useRandomParams;

    private Arc _arc = new(fix.One, fix.Half, 5);

    // From the least to the greatest, where chance draws the arc.
    private fix2 _bulletSpeedFactor;
    private fix2 _xPercent;
    private fix2 _height;

    /// <param name="SpeedFactor">Of the flight's time.</param>
    /// <param name="XPercent">Where on the way the top lies.</param>
    private readonly record struct Arc(fix SpeedFactor, fix XPercent, fix Height);

    public override void SetParameters(fix[] levelDefParameters)
    {
        base.SetParameters(levelDefParameters);
        fix[] p = levelDefParameters;
        if (p.Length > 3)
            _effectId = fix.FloorToInt(p[3]);
        if (p.Length > 4)
            _useRandomParams = p[4] > fix.Zero;
        // The fixed arc reads indices 5 to 7 and so needs eight numbers; the drawn one reads three
        // pairs, 5 to 10, and needs eleven.
        if (!_useRandomParams && p.Length > 7)
        {
            _arc = new Arc(p[5], p[6], p[7]);
        }
        else if (_useRandomParams && p.Length >= 11)
        {
            _bulletSpeedFactor = new fix2(p[5], p[6]);
            _xPercent = new fix2(p[7], p[8]);
            _height = new fix2(p[9], p[10]);
        }
    }

    protected override void Act(List<MonsterGroupData> touchedGroups)
    {
        foreach (MonsterGroupData group in touchedGroups)
        {
            if (group.MainLeader is { } leader && _wildMonsterProxy.FindWayStart(group, out fix3 start))
                Throw(group, leader, start);
        }
    }

    // The unit is there at once; only the eye sees it fly.
    private void Throw(MonsterGroupData group, RoleData leader, fix3 destination)
    {
        if (group.MaskView)
            _wildMonsterProxy.DispatchEvent(MEventType.AddGroup, group);
        // Each throw takes its draws from the stage's random numbers in this order: time, top,
        // height. Another order would give each value a different number.
        Arc arc = _useRandomParams ? new Arc(Draw(_bulletSpeedFactor), Draw(_xPercent), Draw(_height)) : _arc;
        // Parabola and distance both need the place where the leader was touched, so they must
        // come before its position is overwritten below.
        _parabola.Reset(leader.Position, destination, arc.XPercent, arc.Height);
        fix distance = (leader.Position - destination).length;
        // The row's speed, so slowing effects and pauses don't stretch the flight. With factor 1,
        // a distance of 12 at speed 4 takes 3 seconds; speed 0 gives no duration instead of a
        // division by zero.
        fix speed = group.Config.Speed;
        fix duration = speed > fix.Zero ? arc.SpeedFactor * (distance / speed) : fix.Zero;
        _wildMonsterProxy.StopMove(group);
        _roleProxy.StopMove(leader, false);
        group.IsDisableControl = true;
        _wildMonsterProxy.ParabolaMove(group, _parabola, duration, _effectId);
        leader.Position = destination;
    }

    private fix Draw(fix2 range) => _stageProxy.Random.NextFix(range.x, range.y);
}
