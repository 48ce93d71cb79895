/*
 * Heals troops near a set of points each time an interval has passed. Start reads the interval,
 * radius and healed share from MiscConfig and has to run before EnterFrame, which counts the time
 * and calls HealAround for each point when a heal is due. HealAround asks for the groups near the
 * point, keeps the troops in reach and passes their units to HealUnits. Without points, or once
 * the game is finished, no time is counted.
 */
using Protocol;

namespace CSCommon.SpringWater;

/// <summary>Springs of season stages: who stands near one is healed now and then.</summary>
public class SpringWaterProxy(GameFacade facade) : Proxy(facade)
{
    private const int MiscRow = 32;

    // A heal may set off effects that ask for groups too and refill the answer's list.
    private readonly List<GroupData> _nearby = [];
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private FightProxy _fightProxy = null!;
    private fix _healInterval;
    private fix _healRadius;
    private fix _healPercentage;
    private fix3[]? _pointArray;
    private fix _elapse;

    public override void Start()
    {
        MiscConfig.Get(MiscRow, 0, out _healInterval);
        MiscConfig.Get(MiscRow, 1, out _healRadius);
        MiscConfig.Get(MiscRow, 2, out _healPercentage);
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _fightProxy = RetrieveProxy<FightProxy>();
    }

    public override void Clear()
    {
        _pointArray = null;
        _nearby.Clear();
        _elapse = fix.Zero;
    }

    public void AddSpringWater(fix3[] points) => _pointArray = points;

    /// <summary>At most one heal a frame; what is left of the time counts for the next.</summary>
    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (_pointArray is not { Length: > 0 } points || GameState.IsFinished)
            return;
        _elapse += deltaTime;
        if (_elapse < _healInterval)
            return;
        // Subtracting keeps the surplus: with an interval of 1, a frame of 2.5 heals once and
        // leaves 1.5, so the next frame heals again.
        _elapse -= _healInterval;
        for (int i = 0; i < points.Length; i++)
            HealAround(points[i]);
    }

    private void HealAround(fix3 point)
    {
        if (_groupAdapterProxy.QueryGroups(point, _healRadius) is not { } groups)
            return;
        _nearby.Clear();
        _nearby.AddRange(groups);
        for (int i = 0; i < _nearby.Count; i++)
        {
            if (_nearby[i] is not TroopData troop)
                continue;
            // The troop's own pick-up radius widens the circle. A troop in reach of two points is
            // healed by both.
            fix reach = troop.PickUpRadius + _healRadius;
            if ((point - troop.Position).lengthSquared > reach * reach)
                continue;
            HealUnits(troop.Leaders);
            HealUnits(troop.Followers);
        }
    }

    public void HealUnits(List<RoleData> units)
    {
        for (int i = 0; i < units.Count; i++)
        {
            RoleData unit = units[i];
            // The amount is a share of MaxHp, not of the loss: 0.05 of 1000 heals 50, even if only
            // 10 are missing.
            if (unit.Hp != unit.MaxHp)
                _fightProxy.Calculator.TakeHeal(unit, unit.MaxHp * _healPercentage, null, false);
        }
    }
}
