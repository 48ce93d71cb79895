using System.Numerics;
using ClientOnly.SandTable.Data;

namespace ClientOnly.SandTable.View;

/// <summary>Fire over cities that are fought over, a dome over protected ones; only near the camera.</summary>
public sealed class BuildingEffectHandler(SandTableProxy proxy, MapMediator mapMediator)
{
    private const string FightEffect = "Assets/Res/Effect/UI/{0}.prefab";
    private const string ProtectionEffect = "Assets/Res/Effect/Guild/vx_Basecamp_Mask.prefab";

    /// <summary>Shown before they can be seen.</summary>
    private const float Margin = 5f;

    private readonly HashSet<string> _requested = [];
    private readonly HashSet<string> _missing = [];
    private readonly Dictionary<string, ObjectTemplate> _prefabs = [];
    private readonly Dictionary<string, Queue<SceneObject>> _effectPool = [];
    private readonly Dictionary<BuildingView, (string Path, SceneObject Effect)> _showing = [];
    private readonly Dictionary<BuildingView, string> _effectPath = [];
    private readonly List<BuildingView> _tmpList = [];
    private readonly Camera _camera = Camera.Main!;

    public void PreloadAssets()
    {
        foreach (BuildingTypeConfig type in proxy.Manager.BuildingTypes)
        {
            if (type.FightEffect.Length > 0)
                Preload(string.Format(FightEffect, type.FightEffect));
        }
        Preload(ProtectionEffect);
    }

    /// <summary>The effects themselves go with the scene.</summary>
    public void Destroy()
    {
        foreach (string path in _prefabs.Keys)
            AssetsFactory.Instance.UnloadAsset(path);
    }

    public void UpdateEffect(BuildingView city)
    {
        string? path = city.Data.IsFighting ? string.Format(FightEffect, city.Data.TypeConfig?.FightEffect)
            : city.Data.IsProtecting ? ProtectionEffect : null;
        RemoveEffect(city);
        if (path == null)
        {
            _effectPath.Remove(city);
            return;
        }
        _effectPath[city] = path;
        if (IsInScreen(city.Position))
            AddEffect(city, path);
    }

    public void CameraPropertyChanged()
    {
        foreach ((BuildingView city, string path) in _effectPath)
        {
            if (!_showing.ContainsKey(city) && IsInScreen(city.Position))
                AddEffect(city, path);
        }
        foreach (BuildingView city in _showing.Keys)
        {
            if (!IsInScreen(city.Position))
                _tmpList.Add(city);
        }
        foreach (BuildingView city in _tmpList)
            RemoveEffect(city);
        _tmpList.Clear();
    }

    private void Preload(string path)
    {
        if (!_requested.Add(path))
            return;
        mapMediator.PreloadAssets(path, loaded =>
        {
            if (loaded is ObjectTemplate template)
                _prefabs[path] = template;
        });
    }

    private SceneObject? CreateEffect(string path)
    {
        if (_effectPool.TryGetValue(path, out Queue<SceneObject>? free) && free.TryDequeue(out SceneObject? used))
        {
            used.SetActive(true);
            return used;
        }
        if (_prefabs.TryGetValue(path, out ObjectTemplate? template))
        {
            SceneObject effect = template.Instantiate();
            TransformUtils.ChangeLayer(effect.Transform, Config.LayerTerrain);
            return effect;
        }
        // Every step of the camera tries again.
        if (_missing.Add(path))
            Log.Error("沙盘中无法创建这个特效" + path);
        return null;
    }

    private void AddEffect(BuildingView city, string path)
    {
        if (CreateEffect(path) is not { } effect)
            return;
        _showing[city] = (path, effect);
        effect.Transform.SetParent(city.View, keepWorldPlacement: false);
        effect.Transform.LocalPosition = Vector3.Zero;
        effect.Transform.LocalEulerAngles = path == ProtectionEffect ? new(-90f, 0f, 0f) : Vector3.Zero;
        float scale = city.Data.IsProtecting ? city.Data.TypeConfig?.ProtectionEffectScale ?? 0f : 0f;
        effect.Transform.LocalScale = scale > 0f ? new(scale) : Vector3.One;
    }

    private void RemoveEffect(BuildingView city)
    {
        if (!_showing.Remove(city, out (string Path, SceneObject Effect) shown))
            return;
        shown.Effect.SetActive(false);
        if (!_effectPool.TryGetValue(shown.Path, out Queue<SceneObject>? free))
            _effectPool.Add(shown.Path, free = []);
        free.Enqueue(shown.Effect);
    }

    private bool IsInScreen(Vector3 position)
    {
        float height = _camera.OrthographicSize + Margin;
        Vector3 way = _camera.Transform.Position - position;
        return float.Abs(way.X) <= height * _camera.Aspect && float.Abs(way.Z) <= height;
    }
}
