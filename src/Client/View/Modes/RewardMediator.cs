using CSCommon.Reward;
using CSCommon.Reward.Data;
using Ombrel.Kernal;

namespace ClientOnly.Reward;

/// <summary>The golden beans of the bounty.</summary>
public sealed class RewardMediator(GameFacade facade, Transform[] layers)
    : PickupMediator<GoldenBeanData, string, GoldenBeanView>(facade, layers)
{
    private const string GoldBeanPath = "Assets/Res/Prefab/GoldenBean.prefab";

    private RewardProxy _proxy = null!;
    private bool _isPreloaded;

    public override void Start()
    {
        base.Start();
        _proxy = RetrieveProxy<RewardProxy>();
        AddEventListener(MEventType.EnterScene, _ => EnterScene(), 0);
        AddEventListener(MEventType.AddGoldenBean, args => Add(args.GetData<GoldenBeanData>()), 0);
        AddEventListener(MEventType.RemoveGoldenBean, args => Remove(args.GetData<GoldenBeanData>()), 0);
        AddEventListener(MEventType.MoveGoldenBean, Move, 0);
    }

    protected override string KindOf(GoldenBeanData thing) => GoldBeanPath;

    protected override GoldenBeanView Create(GoldenBeanData thing) => new(GoldBeanPath, Layers[0]);

    protected override void ExitScene()
    {
        base.ExitScene();
        if (_isPreloaded)
            UnloadAsset(GoldBeanPath);
        _isPreloaded = false;
    }

    private void EnterScene()
    {
        if (_proxy.IsEnabled)
            RetrieveMediator<MapMediator>()?.PreloadAssets(GoldBeanPath, loaded => _isPreloaded = loaded != null);
    }

    private void Add(GoldenBeanData bean)
    {
        if (_isPreloaded)
            Show(bean, bean.Position);
    }
}
