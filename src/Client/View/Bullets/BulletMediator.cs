using System.Numerics;
using ClientOnly.Bullet.View;
using Ombrel.Kernal;

namespace ClientOnly.Bullet;

/// <summary>Shows the bullets that the player can see or cares about.</summary>
public sealed class BulletMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private readonly Dictionary<int, BulletBaseView> _bulletDic = [];

    // Free views by what they show and how it flies: a hero's ability may give his bullets another look.
    private readonly Dictionary<(string?, BulletData.TrajectoryEnum), Queue<BulletBaseView>> _bulletCache = [];
    private SoundMediator? _soundMediator;
    private CameraMediator? _cameraMediator;

    public override void Start()
    {
        _soundMediator = RetrieveMediator<SoundMediator>();
        _cameraMediator = RetrieveMediator<CameraMediator>();
        AddEventListener(MEventType.EnterScene, OnEnterScene, 0);
        AddEventListener(MEventType.ExitScene, OnExitScene, 0);
        AddEventListener(MEventType.AddSkillBullet, OnAddBullet, 0);
        AddEventListener(MEventType.UpdatekillBulletView, OnUpdatekillBulletView, 0);
        AddEventListener(MEventType.RemoveSkillBullet, OnRemoveBullet, 0);
        AddEventListener(MEventType.BulletHitPlaySound, OnBulletHitPlaySound, 0);
    }

    public BulletBaseView? GetBulletView(BulletData data) => _bulletDic.GetValueOrDefault(data.Id);

    public void RemoveBullet(BulletData data)
    {
        if (!_bulletDic.Remove(data.Id, out BulletBaseView? view))
            return;
        view.Disable();
        if (!_bulletCache.TryGetValue(KindOf(data), out Queue<BulletBaseView>? free))
            _bulletCache.Add(KindOf(data), free = []);
        free.Enqueue(view);
    }

    /// <summary>Asked once: who is not shown at its start is never shown.</summary>
    public bool IsShowBullet(BulletData data)
    {
        if (string.IsNullOrEmpty(data.AssetName) || LogicFrame.SkipView || LogicFrame.DontRender)
            return false;
        if (data.Owner.Group is { IsObserved: true } || data.Owner.Target?.Group is { IsObserved: true })
            return true;
        if (_cameraMediator?.MainCamera is not { } camera || !camera.Alive())
            return false;
        Vector3 distance = Vector3.Abs(camera.Transform.Position - data.Position.ToFloatVec());
        float height = 2f * camera.OrthographicSize, range = data.Skill.Distance;
        return distance.X - 2f * camera.Aspect * height <= range && distance.Z - height <= range;
    }

    private static (string?, BulletData.TrajectoryEnum) KindOf(BulletData data) => (data.AssetName, data.Trajectory);

    private BulletBaseView? GetFreeBullet(BulletData data)
    {
        if (_bulletCache.TryGetValue(KindOf(data), out Queue<BulletBaseView>? free) && free.TryDequeue(out BulletBaseView? view))
            return view;
        return data.Trajectory switch
        {
            BulletData.TrajectoryEnum.StraightLine => new BulletStraightLineView(data.AssetName, Layers[0]),
            BulletData.TrajectoryEnum.Follow or BulletData.TrajectoryEnum.Transfer => new BulletFollowView(data.AssetName, Layers[0]),
            BulletData.TrajectoryEnum.ParabolaLine => new BulletParabolaLineView(data.AssetName, Layers[0]),
            _ => null,
        };
    }

    private void OnEnterScene(MEventArgs args) => RepeatCall(0f, OnTick);

    private void OnExitScene(MEventArgs args)
    {
        CancelCallback(OnTick);
        foreach (BulletBaseView view in _bulletDic.Values)
            view.Destroy();
        _bulletDic.Clear();
        foreach (Queue<BulletBaseView> free in _bulletCache.Values)
        {
            foreach (BulletBaseView view in free)
                view.Destroy();
        }
        _bulletCache.Clear();
    }

    internal void OnTick(float elapsed)
    {
        foreach (BulletBaseView view in _bulletDic.Values)
            view.Update(elapsed);
    }

    private void OnAddBullet(MEventArgs args)
    {
        BulletData data = args.GetData<BulletData>();
        if (args.Sender is not BulletBase bullet || !IsShowBullet(data) || GetFreeBullet(data) is not { } view)
            return;
        view.Init(data, bullet);
        view.Enable();
        _bulletDic[data.Id] = view;
        PlaySound(data, data.SoundId, view);
    }

    private void OnUpdatekillBulletView(MEventArgs args)
    {
        BulletBase bullet = args.GetData<BulletBase>();
        GetBulletView(bullet.Data)?.UpdateView(bullet);
    }

    private void OnRemoveBullet(MEventArgs args) => RemoveBullet(args.GetData<BulletData>());

    private void OnBulletHitPlaySound(MEventArgs args)
    {
        BulletData data = args.GetData<BulletData>();
        if (GetBulletView(data) is { } view)
            PlaySound(data, data.HitSoundId, view);
    }

    private void PlaySound(BulletData data, int soundId, BulletBaseView view)
    {
        if (soundId != 0 && data.Owner.Group is { IsObserved: true })
            _soundMediator?.PlaySound(soundId, view.Audio);
    }
}
