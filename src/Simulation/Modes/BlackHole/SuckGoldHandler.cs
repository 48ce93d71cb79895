namespace CSCommon.BlackHole;

/// <summary>Gold that flies to a hole, and is eaten a frame after it has come.</summary>
public class SuckGoldHandler
{
    private const int SpeedConfig = 149;

    private readonly GoldLogic _goldLogic;
    private readonly MotionProxy _motionProxy;
    private readonly ObjectPool<SuckInfo> _suckers = new(() => new SuckInfo());
    private readonly MotionProxy.MotionParams _motionParams = new();
    private readonly fix _suckSpeed;
    private readonly fix _suckAccSpeed;

    public SuckGoldHandler(BlackHoleProxy proxy, GoldLogic goldLogic)
    {
        _goldLogic = goldLogic;
        _motionProxy = proxy.RetrieveProxy<MotionProxy>();
        MiscConfig.Get(SpeedConfig, 0, out _suckSpeed);
        MiscConfig.Get(SpeedConfig, 1, out _suckAccSpeed);
    }

    /// <summary>All gold in the hole's picture that it is large enough for begins to fly.</summary>
    public void Suck(BlackHoleData hole)
    {
        if (hole.IsDead)
            return;
        fix size = hole.Level.CameraSize;
        SuckInfo? sucker = null;
        foreach (GoldData gold in _goldLogic.QueryGold(hole.Position, size, size * fix.Two))
        {
            if (gold.Owner != null || hole.Radius < gold.Config.Radius)
                continue;
            sucker ??= FindSucker(hole) ?? CreateSucker(hole);
            sucker.GoldList.Add(gold);
            gold.IsMoveEnd = false;
            gold.Owner = hole;
            Fly(gold, hole);
        }
    }

    public void Update()
    {
        for (int i = _suckers.Count - 1; i >= 0; i--)
        {
            SuckInfo sucker = _suckers[i];
            BlackHoleData hole = sucker.BlackHole;
            EatGold(sucker);
            for (int k = sucker.GoldList.Count - 1; k >= 0; k--)
            {
                GoldData gold = sucker.GoldList[k];
                if ((hole.Position - gold.Position).lengthSquared > hole.PickUpRadiusSq)
                    continue;
                sucker.GoldList.RemoveAt(k);
                sucker.AteGoldList.Add(gold);
            }
            if (sucker.GoldList.Count == 0 && sucker.AteGoldList.Count == 0)
                _suckers.Remove(sucker);
        }
    }

    /// <summary>What flew to the hole stays where it is.</summary>
    public void BlackHoleDie(BlackHoleData hole)
    {
        if (FindSucker(hole) is not { } sucker)
            return;
        Release(sucker.GoldList);
        Release(sucker.AteGoldList);
        _suckers.Remove(sucker);
    }

    private void EatGold(SuckInfo sucker)
    {
        // A level may cost the hole its last gold. Then it lets go of the rest.
        while (sucker.AteGoldList is [var gold, ..])
        {
            sucker.AteGoldList.RemoveAt(0);
            _motionProxy.Stop(gold);
            _goldLogic.EatGold(sucker.BlackHole, gold);
        }
    }

    private void Fly(GoldData gold, BlackHoleData hole)
    {
        gold.Speed = _suckSpeed;
        _motionParams.Clear();
        _motionParams.Source = gold;
        _motionParams.Target = hole;
        _motionParams.Pattern = Pattern.Chase;
        _motionParams.Acceleration = _suckAccSpeed;
        _motionParams.AutoStop = false;
        _motionProxy.Move(_motionParams);
        _motionProxy.DispatchEvent(MEventType.MoveGold, _motionParams);
    }

    private void Release(List<GoldData> pieces)
    {
        foreach (GoldData gold in pieces)
        {
            gold.Owner = null;
            _motionProxy.Stop(gold);
            _motionProxy.DispatchEvent(MEventType.StopGold, gold);
        }
        pieces.Clear();
    }

    private SuckInfo? FindSucker(BlackHoleData hole)
    {
        foreach (SuckInfo sucker in _suckers)
        {
            if (sucker.BlackHole == hole)
                return sucker;
        }
        return null;
    }

    private SuckInfo CreateSucker(BlackHoleData hole)
    {
        SuckInfo sucker = _suckers.Add();
        sucker.BlackHole = hole;
        return sucker;
    }

    private sealed class SuckInfo
    {
        public BlackHoleData BlackHole = null!;
        public readonly List<GoldData> GoldList = [];
        public readonly List<GoldData> AteGoldList = [];
    }
}
