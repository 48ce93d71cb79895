using System.Numerics;
using Ombrel.Kernal;

namespace ClientOnly.BlackHole;

/// <summary>The holes and the gold of the hunt. Only gold near the camera gets a view.</summary>
public sealed class BlackHoleMediator(GameFacade facade, Transform[] layers)
    : PickupMediator<GoldData, GoldConfig, GoldView>(facade, layers)
{
    private const string BlackHolePath = "Assets/Res/BlackHole/BlackHole.prefab";
    private const string GoldPath = "Assets/Res/BlackHole/Atlas.png";
    private const string EatGoldTextSettings = "Assets/Res/Prefab/EatGoldTextSettings.prefab";
    private const float CheckInterval = 0.5f;
    private const float Margin = 10f;

    private readonly Dictionary<GroupData, BlackHoleView> _blackHoleDic = [];
    private readonly HashSet<GoldData> _waitForShow = [];
    private readonly DamageTextParser _damageTextParser = new();
    private GroupsMediator _groupsMediator = null!;
    private CameraMediator _cameraMediator = null!;
    private BlackHoleProxy _proxy = null!;
    private ObjectTemplate? _prefab;
    private SceneObject? _eatGoldTextSettingsObj;
    private bool _hasAtlas;

    private bool IsSkipped => LogicFrame.SkipView || LogicFrame.DontRender;

    public override void Start()
    {
        base.Start();
        _groupsMediator = RetrieveMediator<GroupsMediator>()!;
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        _proxy = RetrieveProxy<BlackHoleProxy>();
        AddEventListener(MEventType.EnterScene, _ => EnterScene(), 0);
        AddEventListener(MEventType.AddGold, args => _waitForShow.Add(args.GetData<GoldData>()), 0);
        AddEventListener(MEventType.RemoveGold, args => RemoveGold(args.GetData<GoldData>()), 0);
        AddEventListener(MEventType.MoveGold, Move, 0);
        AddEventListener(MEventType.StopGold, args => Stop(args.GetData<GoldData>()), 0);
        AddEventListener(MEventType.ShakeGold, args => Views.GetValueOrDefault(args.GetData<GoldData>())?.Shake(), 0);
        AddEventListener(MEventType.EatGold, args => ShowValue(args.GetData<GoldData>()), 0);
        AddEventListener(MEventType.UpdateBlackHoleSize, args => _groupsMediator.GetGroup(args.GetData<GroupData>())?.UpdateSize(), 0);
        AddEventListener(MEventType.UpdateBlackHoleExp, args => _blackHoleDic.GetValueOrDefault(args.GetData<GroupData>())?.UpdateExp(), 0);
    }

    public void GroupAddedToStage(GroupView view)
    {
        if (_proxy.IsEnabled && _prefab != null)
            AddBlackHoleToGroup(view, _prefab);
    }

    public void UpdateStealth(GroupData group) => _blackHoleDic.GetValueOrDefault(group)?.UpdateStealth();

    protected override GoldConfig KindOf(GoldData thing) => thing.Config;

    protected override GoldView Create(GoldData thing) => new(thing.Config, Layers[0]);

    protected override void ExitScene()
    {
        base.ExitScene();
        CancelCallback(OnTick);
        _waitForShow.Clear();
        _blackHoleDic.Clear();
        if (_eatGoldTextSettingsObj != null)
        {
            _eatGoldTextSettingsObj.DestroyNow();
            _eatGoldTextSettingsObj = null;
            UnloadAsset(EatGoldTextSettings);
        }
        if (_prefab != null)
            UnloadAsset(BlackHolePath);
        _prefab = null;
        if (_hasAtlas)
            UnloadAsset(GoldPath);
        _hasAtlas = false;
    }

    private void EnterScene()
    {
        if (!_proxy.IsEnabled || RetrieveMediator<MapMediator>() is not { } map)
            return;
        map.PreloadAssets(EatGoldTextSettings, loaded => _eatGoldTextSettingsObj = (loaded as ObjectTemplate)?.Instantiate());
        map.PreloadAssets(BlackHolePath, LoadBlackAssetDone);
        map.PreloadAssets(GoldPath, loaded => _hasAtlas = loaded != null);
        RepeatCall(CheckInterval, OnTick);
    }

    private void LoadBlackAssetDone(object? loaded)
    {
        _prefab = loaded as ObjectTemplate;
        if (_prefab == null)
            return;
        foreach (GroupView view in _groupsMediator.Groups.Values)
            AddBlackHoleToGroup(view, _prefab);
    }

    private void AddBlackHoleToGroup(GroupView view, ObjectTemplate prefab)
    {
        if (_blackHoleDic.ContainsKey(view.Data))
            return;
        view.SyncRotation();
        _blackHoleDic.Add(view.Data, new BlackHoleView(prefab, view.Transform, view.Data as BlackHoleData));
        view.UpdateSize();
        OnTick(0f);
    }

    private void OnTick(float seconds)
    {
        if (IsSkipped || _waitForShow.Count == 0 || _cameraMediator.MainCamera is not { } camera)
            return;
        float height = 2f * camera.OrthographicSize + Margin;
        Vector3 middle = camera.Transform.Position;
        foreach (GoldData gold in _proxy.QueryGold(new fix3(middle.X, fix.Zero, middle.Z), camera.Aspect * height, height))
        {
            if (_waitForShow.Remove(gold))
                Show(gold, gold.Position);
        }
    }

    private void RemoveGold(GoldData gold)
    {
        if (_waitForShow.Remove(gold) || !Views.TryGetValue(gold, out GoldView? view))
            return;
        view.Devour(() =>
        {
            // The battle may have been left meanwhile.
            if (Views.Remove(gold))
            {
                MotionMediator.Stop(view);
                Keep(gold, view);
            }
        });
    }

    private void ShowValue(GoldData gold)
    {
        if (!IsSkipped && _eatGoldTextSettingsObj != null && Views.TryGetValue(gold, out GoldView? view))
            DamageTextManager.Instance.ShowDamageText("EatGold", _damageTextParser.GetDamageText(gold.Config.Value), view.Position, 1f);
    }
}
