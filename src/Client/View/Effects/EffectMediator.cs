using System.Numerics;
using CSCommon.Motion;
using Ombrel.Kernal;

namespace ClientOnly.Effect;

/// <summary>Shows the effects that the battle and other views ask for, and keeps those that are over for the next time.</summary>
public sealed partial class EffectMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    /// <summary>World units around the camera's picture in which everything is shown.</summary>
    private const float ShowMargin = 2f;

    // All views made for an effect, in use or free.
    private readonly Dictionary<int, List<EffectView>> _effectDic = [];
    private readonly List<EffectView> _effectViewArray = [];
    private readonly List<EffectView> _tdEventEffectList = [];
    private readonly Dictionary<uint, ScaleEffect> _scaleEffectDic = [];
    private readonly ObjectPool<ConnectionEffect> _connectionList = new(() => new ConnectionEffect());
    private readonly ObjectPool<WarnEffect> _warnEffectList = new(() => new WarnEffect());
    private readonly ObjectPool<LightingEffect> _lightingEffectList = new(() => new LightingEffect());
    private EffectManager _manager = null!;
    private RoleMediator? _roleMediator;
    private GroupsMediator? _groupsMediator;
    private SoundMediator _soundMediator = null!;
    private CameraMediator? _cameraMediator;
    private BrightnessSaturationContrast? _bscEffect;
    private SkillMaskEffect? _skillMask;

    public override void Start()
    {
        _manager = RetrieveProxy<EffectProxy>().Manager;
        _roleMediator = RetrieveMediator<RoleMediator>();
        _groupsMediator = RetrieveMediator<GroupsMediator>();
        _soundMediator = RetrieveMediator<SoundMediator>()!;
        _cameraMediator = RetrieveMediator<CameraMediator>();
        AddEventListener(MEventType.AddEffect, OnAddEffect, 0);
        AddEventListener(MEventType.AddRoleEffect, OnAddRoleEffect, 0);
        AddEventListener(MEventType.RemoveEffect, OnRemoveEffect, 0);
        AddEventListener(MEventType.AddWarnEffect, OnAddWarnEffect, 0);
        AddEventListener(MEventType.AddLightingEffect, OnAddLightingEffect, 0);
        AddEventListener(MEventType.EnterScene, OnEnterScene, 0);
        AddEventListener(MEventType.ExitScene, OnExitScene, -50);
        AddEventListener(MEventType.RemoveRoleFromMap, OnRemoveRoleFromMap, 0);
        AddEventListener(MEventType.TowerDefenceEnterRound, OnTowerDefenceEnterRound, 0);
        AddEventListener(MEventType.CreateTDEventEffect, OnCreateTDEventEffect, 0);
        AddEventListener(MEventType.ClearTDEventEffect, OnClearTDEventEffect, 0);
    }

    /// <summary>The view of a unit or a troop.</summary>
    public IView? GetOwner(IMovable? movable) => movable switch
    {
        RoleData role => _roleMediator?.GetRole(role.Id),
        GroupData group => _groupsMediator?.GetGroup(group),
        _ => null,
    };

    public EffectView? AddEffect(IView? owner, int effectId) => AddEffect(owner, effectId, Vector3.Zero);

    public EffectView? AddEffect(IView? owner, int effectId, Vector3 point) => AddEffect(owner, _manager.GetEffectConfig(effectId), point);

    /// <summary>The answer holds those that are shown; the next call of this kind empties it.</summary>
    public List<EffectView>? AddEffect(IView? owner, int[]? effectIds, Vector3 position)
    {
        if (owner == null || effectIds == null)
            return null;
        _effectViewArray.Clear();
        foreach (int id in effectIds)
        {
            if (id != 0 && AddEffect(owner, id, position) is { } view)
                _effectViewArray.Add(view);
        }
        return _effectViewArray;
    }

    /// <summary>None when nobody would see it.</summary>
    public EffectView? AddEffect(IView? owner, EffectData? data, Vector3 attackPoint)
    {
        if (owner == null || data == null)
            return null;
        Transform? node = owner.Transform;
        if (!node.Alive() || !IsShowEffect(owner, data, GetEffectPosition(node, data, attackPoint)))
            return null;
        if (!data.EnableOverlay)
            RemoveEffect(owner, data.Id);
        EffectView view = GetUnusedEffect(data) ?? CreateEffect(data, node.SceneObject.Layer);
        if (view.Transform!.SceneObject.Layer != node.SceneObject.Layer)
            TransformUtils.ChangeLayer(view.Transform, node.SceneObject.Layer);
        view.Owner = owner;
        if (IsInScene(data))
            AttachEffectToScene(view, owner, attackPoint);
        else
            AttachEffectToRole(view, owner);
        view.Play();
        return view;
    }

    public void RemoveEffect(EffectView? view)
    {
        if (view == null)
            return;
        view.Stop();
        if (!Detach(view) && _effectDic.TryGetValue(view.Data.Id, out List<EffectView>? views) && views.Remove(view))
            view.Destroy();
    }

    public void RemoveEffect(IView? owner, int effectId)
    {
        if (owner == null || !_effectDic.TryGetValue(effectId, out List<EffectView>? views))
            return;
        for (int i = views.Count - 1; i >= 0; i--)
        {
            EffectView view = views[i];
            if (view.IsUsing && view.Owner == owner)
                RemoveAt(views, i, destroy: false);
        }
    }

    public void RemoveEffect(IView? owner, int[]? effectIds)
    {
        if (owner == null || effectIds == null)
            return;
        foreach (int id in effectIds)
            RemoveEffect(owner, id);
    }

    /// <summary>All that the owner carries; how it dies is still to be seen when it is gone.</summary>
    public void RemoveEffect(IView? owner, bool destroy)
    {
        if (owner == null)
            return;
        foreach ((int id, List<EffectView> views) in _effectDic)
        {
            if (id is Config.EffectFollowerDie or Config.EffectLeaderDie)
                continue;
            for (int i = views.Count - 1; i >= 0; i--)
            {
                EffectView view = views[i];
                if (view.IsUsing && view.Owner == owner && (view.Data.Misc & EffectData.MiscEnum.SprayBlood) == 0)
                    RemoveAt(views, i, destroy);
            }
        }
    }

    private void RemoveAt(List<EffectView> views, int index, bool destroy)
    {
        EffectView view = views[index];
        view.Stop();
        if (!destroy && Detach(view))
            return;
        view.Destroy();
        views.RemoveAt(index);
    }

    /// <summary>So that it outlives its owner's node.</summary>
    /// <returns>Whether it still has a node of its own.</returns>
    private static bool Detach(EffectView view)
    {
        if (view.Transform is not { } node)
            return false;
        node.SetParent(null);
        return true;
    }

    private static Vector3 GetEffectPosition(Transform node, EffectData data, Vector3 attackPoint) =>
        data.Position == EffectData.PositionEnum.UseAttackPosition && IsInScene(data) ? attackPoint : node.Position;

    private static bool IsInScene(EffectData data) => data.MountPoint
        is EffectData.MountPointEnum.Scene or EffectData.MountPointEnum.SceneSyncRotation or EffectData.MountPointEnum.SceneFor3D;

    private bool IsShowEffect(IView owner, EffectData data, Vector3 position)
    {
        if (LogicFrame.SkipView || LogicFrame.DontRender || (Config.PerformantRenderer && !data.IgnoreFpsProtection))
            return false;
        return (owner.IsObserved || data.IsLoop || IsNearCamera(position, data.ShowFactor)) && !Performance.IsFPSProtection;
    }

    private bool IsNearCamera(Vector3 position, float showFactor)
    {
        if (_cameraMediator?.MainCamera is not { } camera || !camera.Alive())
            return true;
        Vector3 distance = Vector3.Abs(camera.Transform.Position - position);
        float height = camera.OrthographicSize, width = height * camera.Aspect;
        return distance.X - width - ShowMargin <= showFactor * width && distance.Z - height - ShowMargin <= showFactor * height;
    }

    /// <summary>The latest that is free.</summary>
    private EffectView? GetUnusedEffect(EffectData data)
    {
        if (!_effectDic.TryGetValue(data.Id, out List<EffectView>? views))
            return null;
        for (int i = views.Count - 1; i >= 0; i--)
        {
            EffectView view = views[i];
            if (view.IsUsing)
                continue;
            if (view.Transform != null)
            {
                view.IsUsing = true;
                return view;
            }
            view.Owner = null;
            view.Destroy();
            views.RemoveAt(i);
        }
        return null;
    }

    private EffectView CreateEffect(EffectData data, int layer)
    {
        var view = new EffectView(_soundMediator, data, layer, showEffect: true) { IsUsing = true };
        if (!_effectDic.TryGetValue(data.Id, out List<EffectView>? views))
            _effectDic.Add(data.Id, views = []);
        views.Add(view);
        return view;
    }

    private void AttachEffectToScene(EffectView view, IView owner, Vector3 attackPoint)
    {
        EffectData data = view.Data;
        Transform node = view.Transform!, ownerNode = owner.Transform!;
        node.SetParent(Layers[0], keepWorldPlacement: false);
        node.LocalScale = ownerNode.LocalScale;
        node.LocalEulerAngles = Vector3.Zero;
        Vector3 position = data.Position == EffectData.PositionEnum.UseAttackPosition
            ? attackPoint with { Y = Utils.GetDepth(Config.EffectLayer, attackPoint.Z) }
            : ownerNode.Position + Vector3.UnitY * Config.EffectLayer;
        node.LocalPosition = position + (data.Offset ?? Vector3.Zero);
        if (data.MountPoint == EffectData.MountPointEnum.SceneFor3D)
        {
            node.LocalEulerAngles = new(-30f, 0f, -owner.Rotation);
        }
        else if (data.MountPoint == EffectData.MountPointEnum.SceneSyncRotation)
        {
            if ((owner.Rotation + 360f) % 360f is >= 90f and < 270f)
                node.LocalScale *= new Vector3(-1f, 1f, 1f);
        }
        else if ((data.Misc & EffectData.MiscEnum.RandomRotate) != 0)
        {
            node.LocalEulerAngles = new(0f, Random.Shared.Next(360), 0f);
        }
    }

    private static void AttachEffectToRole(EffectView view, IView owner)
    {
        Transform node = view.Transform!;
        node.SetParent(
            view.Data.MountPoint switch
            {
                EffectData.MountPointEnum.Original => owner.Transform,
                EffectData.MountPointEnum.Foot1 => owner.Foot1,
                _ => owner.Foot,
            },
            keepWorldPlacement: false);
        node.LocalScale = Vector3.One;
        node.LocalEulerAngles = Vector3.Zero;
        node.LocalPosition = view.Data.Offset ?? Vector3.Zero;
    }
}
