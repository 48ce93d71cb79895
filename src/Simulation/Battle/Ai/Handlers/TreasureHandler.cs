using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Goes for golden beans or loot in view before all else, where battles are about them.</summary>
public class TreasureHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private static readonly fix CheckInterval = MathUtils.Two;

    private readonly RewardProxy _rewardProxy = troopsProxy.RetrieveProxy<RewardProxy>();
    private readonly MysteryLandProxy _mysteryLandProxy = troopsProxy.RetrieveProxy<MysteryLandProxy>();
    private readonly PropProxy _propProxy = troopsProxy.RetrieveProxy<PropProxy>();
    private bool _hasTreasure;
    private fix _lastCheckTime;

    public override void Clear()
    {
        _hasTreasure = false;
        _lastCheckTime = fix.Zero;
    }

    public StatusEnum NoTreasure()
    {
        if ((!_rewardProxy.Is3VS3 && !_mysteryLandProxy.IsEnabled) || (!_hasTreasure && Time - _lastCheckTime < CheckInterval))
            return StatusEnum.Success;
        _lastCheckTime = Time;
        _hasTreasure = FindNearestTreasure(out _);
        return _hasTreasure ? StatusEnum.Failure : StatusEnum.Success;
    }

    public StatusEnum Execute()
    {
        if (!_hasTreasure)
            return StatusEnum.Failure;
        _hasTreasure = FindNearestTreasure(out fix3 destination);
        if (!_hasTreasure)
            return StatusEnum.Failure;
        TroopsProxy.Move(Owner, destination, null);
        return StatusEnum.Running;
    }

    public bool FindNearestTreasure(out fix3 destination)
    {
        destination = fix3.zero;
        if (_rewardProxy.Is3VS3)
            return FindNearestTreasureIn3VS3(ref destination);
        return _mysteryLandProxy.IsEnabled && FindNearestTreasureInMysteryLand(ref destination);
    }

    private bool FindNearestTreasureIn3VS3(ref fix3 destination)
    {
        fix least = fix.MaxValue;
        List<GoldenBeanData>? beans = _rewardProxy.QueryGoldenBean(Owner.Formation.GetViewRect(Owner.Position));
        for (int i = 0; i < beans?.Count; i++)
            TakeNearer(beans[i].Position, ref destination, ref least);
        return beans is { Count: > 0 };
    }

    private bool FindNearestTreasureInMysteryLand(ref fix3 destination)
    {
        bool found = false;
        fix least = fix.MaxValue;
        RectFix view = Owner.Formation.GetViewRect(Owner.Position);
        List<PropData> props = _propProxy.PropList;
        for (int i = 0; i < props.Count; i++)
        {
            PropData prop = props[i];
            if (prop.Drop.LootsType == DropData.LootsEnum.None || !view.Contains(new fix2(prop.Position.x, prop.Position.z)))
                continue;
            found = true;
            TakeNearer(prop.Position, ref destination, ref least);
        }
        return found;
    }

    private void TakeNearer(fix3 point, ref fix3 destination, ref fix least)
    {
        fix distance = (point - Owner.Position).lengthSquared;
        if (distance >= least)
            return;
        least = distance;
        destination = point;
    }
}
