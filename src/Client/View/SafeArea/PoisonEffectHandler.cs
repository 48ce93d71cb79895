using System.Numerics;
using CSCommon.SafeArea;

namespace ClientOnly.SafeArea;

/// <summary>
/// Lays clouds on the tiles that the camera sees and that lie in the poison. Whatever shape the safe area has, only its
/// own test is asked.
/// </summary>
public sealed class PoisonEffectHandler(Transform parent, CameraMediator cameraMediator, SafeAreaProxy safeAreaProxy)
{
    private const string AssetPath = "Assets/Res/Prefab/PoisonGroup.prefab";

    /// <summary>Edge of a tile.</summary>
    private const int Size = 4;

    private const float Margin = 6f;
    private const float DisableDelay = 1f;
    private const int DisabledInAFrame = 10;

    private static readonly Vector2[] Places = [new(0.5f, 0.5f), new(0.5f, 1.5f), new(1f, 1f), new(1.5f, 0.5f)];

    private readonly Queue<PoisonGroupView> _cache = [];
    private readonly List<PoisonGroupView> _markDisabled = [];
    private readonly List<PoisonTile> _tilesInScreen = [];
    private ObjectTemplate? _prefab;
    private bool _isLoading;
    private QuadTree<PoisonTile>? _tileContainer;
    private fix2 _mapSize;

    public void Init(fix2 mapSize)
    {
        if (_prefab == null && !_isLoading)
        {
            _isLoading = true;
            AssetsFactory.Instance.LoadAssetAsync(AssetPath, LoadAssetDone);
        }
        if (mapSize == _mapSize)
            return;
        _mapSize = mapSize;
        _tileContainer = new QuadTree<PoisonTile>(new RectFix(fix2.zero, mapSize));
        int rows = fix.FloorToInt(mapSize.y / Size), columns = fix.FloorToInt(mapSize.x / Size);
        for (int i = 0; i < rows; i++)
        {
            for (int j = 0; j < columns; j++)
                _tileContainer.Insert(new PoisonTile(j * Size, i * Size));
        }
    }

    public void Update()
    {
        if (_prefab == null || _tileContainer == null || cameraMediator.MainCamera is not { } camera)
            return;
        float height = 2f * camera.OrthographicSize;
        Vector2 size = new(height * camera.Aspect + Margin, height + Margin);
        Vector3 middle = camera.Transform.Position;
        var view = new RectFix(middle.X - size.X / 2f, middle.Z - size.Y / 2f, size.X, size.Y);
        List<PoisonTile>? seen = IsInPoison(view) ? _tileContainer.Query(view) : null;
        ReleaseUnseen(seen);
        foreach (PoisonTile tile in seen ?? [])
        {
            if (!tile.IsShown && !IsSafe(tile.X + fix.One, tile.Z + fix.One, fix.Half))
                Cover(tile);
        }
        SwitchOff();
    }

    /// <summary>The clouds themselves go with the battlefield.</summary>
    public void Clear()
    {
        _markDisabled.Clear();
        _cache.Clear();
        foreach (PoisonTile tile in _tilesInScreen)
            tile.PoisonGroup.Clear();
        _tilesInScreen.Clear();
    }

    private void LoadAssetDone(object? loaded)
    {
        _isLoading = false;
        _prefab = loaded as ObjectTemplate;
    }

    private bool IsInPoison(RectFix view) =>
        !IsSafe(view.x, view.y, fix.One)
        || !IsSafe(view.x, view.y + view.height, fix.One)
        || !IsSafe(view.x + view.width, view.y + view.height, fix.One)
        || !IsSafe(view.x + view.width, view.y, fix.One);

    private bool IsSafe(fix x, fix z, fix radius) => safeAreaProxy.IsInSafeArea(new fix3(x, fix.Zero, z), radius, true);

    private void Cover(PoisonTile tile)
    {
        _tilesInScreen.Add(tile);
        foreach (Vector2 place in Places)
        {
            float x = place.X + (float)tile.X + Random.Shared.Next(-1, 1), z = place.Y + (float)tile.Z + Random.Shared.Next(-1, 1);
            tile.PoisonGroup.Add(Take(new(x, -0.01f * z - 1f, z)));
        }
    }

    private PoisonGroupView Take(Vector3 place)
    {
        if (!_cache.TryDequeue(out PoisonGroupView? clouds))
            clouds = _prefab!.Instantiate(parent).GetComponent<PoisonGroupView>()!;
        clouds.Begin(place);
        return clouds;
    }

    // Clouds that aren't needed stay for a moment, for another tile may want them.
    private void ReleaseUnseen(List<PoisonTile>? seen)
    {
        for (int i = _tilesInScreen.Count - 1; i >= 0; i--)
        {
            PoisonTile tile = _tilesInScreen[i];
            if (seen?.Contains(tile) == true)
                continue;
            foreach (PoisonGroupView clouds in tile.PoisonGroup)
            {
                clouds.markDisabled = true;
                clouds.markTime = Clock.UnscaledTime;
                _cache.Enqueue(clouds);
                _markDisabled.Add(clouds);
            }
            tile.PoisonGroup.Clear();
            _tilesInScreen.RemoveAt(i);
        }
    }

    private void SwitchOff()
    {
        for (int i = int.Min(DisabledInAFrame, _markDisabled.Count) - 1; i >= 0; i--)
        {
            PoisonGroupView clouds = _markDisabled[i];
            if (clouds.markDisabled && Clock.UnscaledTime - clouds.markTime < DisableDelay)
                continue;
            if (clouds.markDisabled)
                clouds.SceneObject.SetActive(false);
            _markDisabled.RemoveAt(i);
        }
    }

    private sealed class PoisonTile(fix x, fix z) : IBounds
    {
        public fix X => x;
        public fix Z => z;
        public RectFix Bounds { get; } = new(x, z, Size, Size);
        public object? Parent { get; set; }
        public List<PoisonGroupView> PoisonGroup { get; } = [];
        public bool IsShown => PoisonGroup.Count > 0;
    }
}
