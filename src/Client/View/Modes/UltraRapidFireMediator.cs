using System.Numerics;
using ClientOnly.Movement;
using CSCommon.ClanWarRound1;
using CSCommon.UltraRapidFire;
using Motion;
using Ombrel.Kernal;

namespace ClientOnly.UltraRapidFire;

/// <summary>A troop that the player's troop destroys bursts into coins.</summary>
public sealed class UltraRapidFireMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private const string GoldCoinPath = "Assets/Res/Prefab/GoldCoin.prefab";
    private const int CoinConfig = 143;
    private const float LongerFlight = 0.3f;

    private readonly MotionMediator.MotionParams _motionParams = new();
    private readonly List<GoldCoinView> _flying = [];
    private readonly Queue<GoldCoinView> _free = [];
    private UltraRapidFireProxy _proxy = null!;
    private ClanWarRound1Proxy _clanWarRound1Proxy = null!;
    private MotionMediator _motionMediator = null!;
    private int _goldCount;
    private float _dropRadius;
    private float _throwHeight;
    private float _dropTime;
    private float _speed;
    private bool _isLoaded;

    public override void Start()
    {
        MiscConfig.Get(CoinConfig, 1, out _goldCount);
        MiscConfig.Get(CoinConfig, 2, out _dropRadius);
        MiscConfig.Get(CoinConfig, 3, out _throwHeight);
        MiscConfig.Get(CoinConfig, 4, out _dropTime);
        MiscConfig.Get(CoinConfig, 6, out _speed);
        _proxy = RetrieveProxy<UltraRapidFireProxy>();
        _clanWarRound1Proxy = RetrieveProxy<ClanWarRound1Proxy>();
        _motionMediator = RetrieveMediator<MotionMediator>()!;
        AddEventListener(MEventType.EnterScene, _ => EnterScene(), 0);
        AddEventListener(MEventType.ExitScene, _ => ExitScene(), 0);
        AddEventListener(MEventType.AddGoldCoin, OnAddGoldCoin, 0);
    }

    private void EnterScene()
    {
        if (_proxy.IsEnabled || _clanWarRound1Proxy.IsEnabled)
            RetrieveMediator<MapMediator>()?.PreloadAssets(GoldCoinPath, loaded => _isLoaded = loaded != null);
    }

    private void ExitScene()
    {
        foreach (GoldCoinView coin in _flying)
        {
            _motionMediator.Stop(coin);
            coin.Destroy();
        }
        _flying.Clear();
        foreach (GoldCoinView coin in _free)
            coin.Destroy();
        _free.Clear();
        _motionParams.Clear();
        if (_isLoaded)
            UnloadAsset(GoldCoinPath);
        _isLoaded = false;
    }

    private void OnAddGoldCoin(MEventArgs args)
    {
        MEventType.GoldCoinParamClass param = args.GetData<MEventType.GoldCoinParamClass>();
        if (!_isLoaded || LogicFrame.SkipView || LogicFrame.DontRender)
            return;
        if (param.Group == null || RetrieveMediator<GroupsMediator>()?.GetGroup(param.Group) == null)
            return;
        for (int i = 0; i < _goldCount; i++)
            Throw(param.Center);
    }

    private void Throw(Vector3 center)
    {
        GoldCoinView coin = _free.TryDequeue(out GoldCoinView? landed) ? landed : new(GoldCoinPath, Layers[0]);
        _flying.Add(coin);
        coin.Enable();
        coin.Speed = _speed;
        coin.Position = center;

        float distance = _dropRadius * (0.5f + 0.5f * Random.Shared.NextSingle());
        (float sin, float cos) = MathF.SinCos(MathF.Tau * Random.Shared.NextSingle());
        _motionParams.Clear();
        _motionParams.Source = coin;
        _motionParams.Destination = center + new Vector3(distance * cos, 0f, distance * sin);
        _motionParams.Duration = _dropTime + LongerFlight * Random.Shared.NextSingle();
        _motionParams.Wave = new(0.3f, _throwHeight);
        _motionParams.Pattern = Pattern.Parabola;
        _motionParams.EndCallback = MoveEnd;
        _motionMediator.Move(_motionParams);
    }

    private void MoveEnd(IMovable movable)
    {
        var coin = (GoldCoinView)movable;
        coin.Disable();
        if (_flying.Remove(coin))
            _free.Enqueue(coin);
    }
}
