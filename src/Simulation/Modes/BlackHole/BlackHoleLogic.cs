/*
 * Drives the holes in each frame and turns player input into moves and item use. Update first lets
 * holes act on their neighbours, then carries each living hole's position over to its leader, and
 * ranks the holes last, when the gold of this step has been moved. The influence runs on a clock
 * of its own, once a second: each hole pulls and drains those near it with no more gold than it
 * has, and a final pass frees the ones that have caught up. Gold changes go through the proxy,
 * which also handles levels and deaths.
 */
using Protocol;

namespace CSCommon.BlackHole;

/// <summary>Moves the holes, and lets the richer ones pull and drain the poorer ones near them.</summary>
public class BlackHoleLogic(BlackHoleProxy proxy)
{
    private const int FirstPropButton = 20;

    /// <summary>
    /// Input angles come in thousandths of a radian: 1571 is 1.571, about a quarter turn.
    /// </summary>
    private static readonly fix RadiansPerUnit = 1000;

    private readonly GroupAdapterProxy _groupAdapterProxy = proxy.RetrieveProxy<GroupAdapterProxy>();
    private readonly MotionProxy _motionProxy = proxy.RetrieveProxy<MotionProxy>();
    private readonly PropProxy _propProxy = proxy.RetrieveProxy<PropProxy>();
    private readonly List<GroupData> _neighbours = [];
    private fix _elapse;

    private List<BlackHoleData> Holes => proxy.Manager.BlackHoleList;

    public void Update(fix deltaTime)
    {
        InfluenceOtherHole(deltaTime);
        foreach (BlackHoleData hole in Holes)
        {
            if (hole.IsDead || hole.MainLeader is not { } leader)
                continue;
            leader.Position = hole.Position;
            proxy.DispatchEvent(MEventType.SyncRolePositionAndRotation, leader);
        }
        proxy.Manager.UpdateBlackHoleRank();
    }

    public void HandleInput(CsFrame frame)
    {
        foreach (CsPworldPlayer player in frame.Players)
        {
            // Players without input, without a hole or with one that cannot move are passed over,
            // so their item buttons do nothing either.
            if (player.Gaming?.Input is not { } input || proxy.Manager.GetBlackHole(player.Uin) is not { CanMove: true } hole)
                continue;
            if (input.JoyButton >= FirstPropButton)
                _propProxy.UseShortcut(hole, input.JoyButton);
            if (input.JoystickState == CsJoystickState.Roll)
                Move(hole, input.Radians / RadiansPerUnit);
            else if (input.JoystickState == CsJoystickState.Stop)
                StopMove(hole);
        }
    }

    public bool Move(BlackHoleData hole, fix radians)
    {
        if (!hole.CanMove)
            return false;
        var direction = new fix3(fix.FastCos(radians), fix.Zero, fix.FastSin(radians));
        proxy.DispatchEvent(MEventType.MoveGroup, hole.Move(_motionProxy, radians, direction));
        return true;
    }

    public void StopMove(BlackHoleData hole)
    {
        if (hole.IsStatic)
            return;
        hole.StopMove(_motionProxy);
        proxy.DispatchEvent(MEventType.StopGroup, hole);
    }

    public void StopAllBlackHole()
    {
        foreach (BlackHoleData hole in Holes)
            StopMove(hole);
    }

    /// <summary>Once a second. Gold that one pair moves counts for the next.</summary>
    private void InfluenceOtherHole(fix deltaTime)
    {
        _elapse += deltaTime;
        if (_elapse < fix.One)
            return;
        // The remainder is kept, so 1.03 leaves 0.03 and the rounds do not drift. A step of
        // several seconds still gives one round per call.
        _elapse -= fix.One;
        for (int i = 0; i < Holes.Count; i++)
        {
            if (!Holes[i].IsDead)
                InfluenceNeighbours(Holes[i]);
        }
        foreach (BlackHoleData hole in Holes)
            hole.CheckSucker();
    }

    private void InfluenceNeighbours(BlackHoleData hole)
    {
        // Works on a copy, which stays as it is if the gold changes below lead to another query.
        _neighbours.Clear();
        if (_groupAdapterProxy.Manager.QueryGroups(hole.Position, hole.PickUpDiameter) is { } groups)
            _neighbours.AddRange(groups);
        for (int i = 0; i < _neighbours.Count; i++)
        {
            // Holes of equal gold pass this test in both directions; CheckSucker then frees those
            // that are still level after the round.
            if (_neighbours[i] is not BlackHoleData other || other == hole || hole.Gold < other.Gold)
                continue;
            // The distance from rim to rim: centres 10 apart with radii 3 and 4 leave 3. It is
            // negative once the holes overlap.
            fix gap = (hole.Position - other.Position).length - other.Radius - hole.Radius;
            PullOtherHole(hole, other, gap);
            SuckOtherHole(hole, other, gap);
        }
    }

    // Only a level with a negative strength holds others back.
    private static void PullOtherHole(BlackHoleData hole, BlackHoleData other, fix gap)
    {
        // With a reach of 8, a gap of 2 gives 1 - 2/8 = 0.75, and a strength of -0.4 becomes a
        // pull of 0.3. Overlapping holes are clamped to 1, those out of reach to 0, which lets go
        // of a hole held by this one.
        fix nearness = fixMath.clamp(fix.One - gap / hole.Level.DisengageDistance, fix.Zero, fix.One);
        other.SetPullForce(hole, -(hole.Level.MaxInfluenceSpeed * nearness));
    }

    private void SuckOtherHole(BlackHoleData hole, BlackHoleData other, fix gap)
    {
        if (gap > fix.Zero)
            return;
        // An overlap of 1 with a radius of 2 is a depth of 0.5. Suck 0.1 and ExtraSuck 0.2 then
        // give a share of 0.2, or 20 of 100 initial gold; a hole that has only 15 left loses 15.
        fix depth = fixMath.clamp(-gap / other.Radius, fix.Zero, fix.One);
        fix share = hole.Level.Suck + hole.Level.ExtraSuck * depth;
        int amount = int.Min(fix.FloorToInt(share * proxy.Current!.InitialGold), other.Gold);
        proxy.UpdateGold(other, -amount);
        proxy.UpdateGold(hole, amount);
    }
}
