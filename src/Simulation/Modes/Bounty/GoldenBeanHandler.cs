namespace CSCommon.Reward;

/// <summary>
/// Troops hold beans, and a camp's beans are its score. The fallen lose a part of theirs: it scatters around them, and
/// whoever stands there gets it.
/// </summary>
public sealed class GoldenBeanHandler
{
    /// <summary>Beans land so far inside the map.</summary>
    private static readonly fix MapMargin = 3;

    private readonly RewardProxy _rewardProxy;
    private readonly StageProxy _stageProxy;
    private readonly TroopsProxy _troopsProxy;
    private readonly MotionProxy _motionProxy;
    private readonly MapProxy _mapProxy;
    private readonly MotionProxy.MotionParams _motionParams = new();
    private readonly Action<bool, IMovable> _moveEnd;
    private readonly Action<bool, IMovable> _bornDone;
    private readonly fix _dropPercentage;
    private readonly fix _chaseSpeed;
    private readonly fix _chaseAcceleration;
    private readonly fix _dropRadius;
    private readonly fix _flightTime;
    private readonly fix _extraFlightTime;
    private readonly fix2 _wave;

    public GoldenBeanHandler(RewardProxy rewardProxy)
    {
        _rewardProxy = rewardProxy;
        _stageProxy = rewardProxy.RetrieveProxy<StageProxy>();
        _troopsProxy = rewardProxy.RetrieveProxy<TroopsProxy>();
        _motionProxy = rewardProxy.RetrieveProxy<MotionProxy>();
        _mapProxy = rewardProxy.RetrieveProxy<MapProxy>();
        _moveEnd = MoveEnd;
        _bornDone = BornDone;
        MiscConfig.Get(158, 0, out _dropPercentage);
        MiscConfig.Get(159, 0, out _chaseSpeed);
        MiscConfig.Get(159, 1, out _chaseAcceleration);
        MiscConfig.Get(159, 2, out _dropRadius);
        MiscConfig.Get(159, 3, out _flightTime);
        MiscConfig.Get(159, 4, out _extraFlightTime);
        MiscConfig.Get(159, 5, out _wave.x);
        MiscConfig.Get(159, 6, out _wave.y);
    }

    private RewardManager Manager => _rewardProxy.Manager;

    public void SetInitialBeans()
    {
        MiscConfig.Get(160, 0, out int beans);
        foreach (uint id in _stageProxy.TroopInfos.Keys)
            ChangeScore(id, beans);
    }

    /// <summary>Of two troops that stand over a bean the later one in the list gets it.</summary>
    public void Update()
    {
        List<TroopData> troops = _troopsProxy.Manager.Troops;
        for (int i = troops.Count - 1; i >= 0; i--)
        {
            if (troops[i].FightsOn)
                PickUp(troops[i]);
        }
    }

    private void PickUp(TroopData troop)
    {
        for (int i = Manager.GoldenBeans.Count - 1; i >= 0; i--)
        {
            GoldenBeanData bean = Manager.GoldenBeans[i];
            if (bean.Owner != null || bean.IsWatingBorn)
                continue;
            fix dx = bean.Position.x - troop.Position.x;
            fix dz = bean.Position.z - troop.Position.z;
            if (dx * dx / troop.A2 + dz * dz / troop.B2 > fix.One)
                continue;
            bean.Owner = troop;
            MoveToOwner(bean, troop);
        }
    }

    private void MoveToOwner(GoldenBeanData bean, TroopData owner)
    {
        bean.Speed = _chaseSpeed;
        _motionParams.Clear();
        _motionParams.Source = bean;
        _motionParams.Pattern = Pattern.Chase;
        _motionParams.Target = owner;
        _motionParams.Acceleration = _chaseAcceleration;
        _motionParams.EndCallback = _moveEnd;
        Move();
    }

    private void Move()
    {
        _motionProxy.Move(_motionParams);
        _rewardProxy.DispatchEvent(MEventType.MoveGoldenBean, _motionParams);
    }

    private void MoveEnd(bool reached, IMovable source)
    {
        var bean = (GoldenBeanData)source;
        if (bean.Owner is not { IsDead: false } owner || _rewardProxy.GameState.IsFinished)
        {
            bean.Owner = null;
            return;
        }
        _rewardProxy.DispatchEvent(MEventType.RemoveGoldenBean, bean);
        Manager.RemoveGoldenBean(bean);
        ChangeScore(owner.Id, 1);
        if (_stageProxy.GetScoreInfo(owner.Camp) is { } camp)
            camp.Time = _stageProxy.Time;
    }

    private void ChangeScore(uint troopId, int beans)
    {
        if (!_stageProxy.TroopInfos.TryGetValue(troopId, out StageProxy.TroopInfo? info))
            return;
        info.Score += beans;
        HostLuaBridge.UpdateTroopScore(troopId, info.Score);
        if (_stageProxy.GetScoreInfo(info.Camp) is not { } camp)
            return;
        camp.Score += beans;
        HostLuaBridge.UpdateCampScore(camp.Camp, camp.Score);
    }

    public void TroopDie(TroopData troop)
    {
        if (!_stageProxy.TroopInfos.TryGetValue(troop.Id, out StageProxy.TroopInfo? info))
            return;
        int count = fix.FloorToInt(info.Score * _dropPercentage);
        ChangeScore(troop.Id, -count);
        for (int i = 0; i < count; i++)
            DropGoldenBean(troop.Position);
    }

    // Three draws for each bean: distance, angle, time.
    private void DropGoldenBean(fix3 center)
    {
        GoldenBeanData bean = Manager.AddGoldenBean(center);
        _rewardProxy.DispatchEvent(MEventType.AddGoldenBean, bean);
        fix distance = _rewardProxy.Random.NextFix(_dropRadius * fix.Half, _dropRadius);
        fix angle = _rewardProxy.Random.NextFix(fix.Zero, fix.PiTimes2);
        var landing = new fix3(center.x + distance * fixMath.cos(angle), center.y, center.z + distance * fixMath.sin(angle));
        _motionParams.Clear();
        _motionParams.Source = bean;
        _motionParams.Destination = _mapProxy.Manager.Current.Clamp(landing, MapMargin);
        _motionParams.Duration = _flightTime + _rewardProxy.Random.NextFix(fix.Zero, _extraFlightTime);
        _motionParams.Wave = _wave;
        _motionParams.Pattern = Pattern.Parabola;
        _motionParams.EndCallback = _bornDone;
        Move();
    }

    private static void BornDone(bool reached, IMovable bean) => ((GoldenBeanData)bean).IsWatingBorn = false;
}
