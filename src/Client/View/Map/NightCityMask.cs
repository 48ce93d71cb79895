using System.Numerics;

namespace ClientOnly.Map;

/// <summary>Darkness over the screen, with a light that goes with the player's troop.</summary>
public sealed class NightCityMask : SchedulerRegister
{
    private const string NightCityMaskPath = "Assets/Res/Prefab/NightCityMask.prefab";

    private readonly GroupsMediator _groupsMediator;
    private readonly Transform _parent;
    private Graphic? _mask;

    public NightCityMask(GroupsMediator groupsMediator, Transform parent)
    {
        _groupsMediator = groupsMediator;
        _parent = parent;
        AssetsFactory.Instance.LoadAssetAsync(NightCityMaskPath, LoadNightCityDone, isLocalized: true);
        RepeatCall(0f, OnTick);
    }

    public void Destroy()
    {
        CancelCallback(OnTick);
        if (_mask == null)
        {
            AssetsFactory.Instance.CancelLoad(NightCityMaskPath, LoadNightCityDone);
            return;
        }
        if (_mask.Alive())
            _mask.SceneObject.DestroyNow();
        _mask = null;
        AssetsFactory.Instance.UnloadAsset(NightCityMaskPath);
    }

    private void LoadNightCityDone(object? loaded) => _mask = (loaded as ObjectTemplate)?.Instantiate(_parent).GetComponent<Graphic>();

    private void OnTick(float deltaTime)
    {
        if (_mask?.Material is not { } material || _groupsMediator.ObservedGroup is not { MainLeader: { } leader } group || Camera.Main is not { } camera)
            return;
        Vector3 place = group.Data.IsTransporting ? camera.Transform.Position : leader.Position;
        Vector3 point = camera.WorldToScreenPoint(place);
        Vector2 screen = new(Platform.Window.Width, Platform.Window.Height);
        Vector2 size = _mask.RectTransform!.Rect.Size * _mask.Canvas!.ScaleFactor;
        Vector2 centre = (new Vector2(point.X, point.Y) + (size - screen) / 2f) / size;
        material.SetVector("_Center", new(centre, group.Data.IsStatic ? 0f : 1f, 0f));
    }
}
