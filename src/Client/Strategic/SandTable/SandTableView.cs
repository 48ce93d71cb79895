using System.Globalization;
using System.Numerics;

namespace ClientOnly.SandTable.View;

/// <summary>The scene of the sand table: what is seen from near and from far, the roads, and the player's taps.</summary>
public sealed class SandTableView
{
    /// <summary>From this level on the roads are shown that the player may use.</summary>
    public const int ConnectionLayer = 1;

    /// <summary>From this level on land has its owner's colour.</summary>
    public const int TerritoryLayer = 2;

    /// <summary>The least camera size of each level. The middle one has no room between the others.</summary>
    private static readonly float[] LayerThreshold = [0f, 40f, 40f];

    private static readonly string[] NearLayers = ["Layer1", "Detail", "Building"];
    private static readonly string[] FarLayers = ["Connection", "BuildingSmall"];

    private readonly List<SceneObject> _layers = [];
    private readonly Dictionary<int, SpriteRenderer> _buildingBig = [];
    private readonly Dictionary<int, SpriteRenderer> _buildingSmalls = [];
    private readonly Dictionary<string, LineRenderer> _connections = [];
    private Transform? _buildingBigRoot;
    private Transform? _buildingSmallRoot;
    private bool _lockClick = true;

    public SandTableView()
    {
        for (int i = 0; i < SceneManager.ActiveScene.RootCount; i++)
            InitLayer(SceneManager.ActiveScene.Root(i));
        SwitchLayer();
        InputManager.Instance.AddListener(InputType.OnClick, OnClick);
    }

    public int Layer { get; private set; }
    public TileMap? TerritoryTilemap { get; private set; }

    public void Destroy() => InputManager.Instance.RemoveListener(InputType.OnClick, OnClick);

    /// <summary>There are cities to be tapped.</summary>
    public void UnlockClick() => _lockClick = false;

    public void CameraSizeChanged(float size)
    {
        int level = LayerThreshold.Length - 1;
        for (int i = 0; i < LayerThreshold.Length - 1; i++)
        {
            if (LayerThreshold[i] > size || size >= LayerThreshold[i + 1])
                continue;
            level = i;
            break;
        }
        if (level == Layer)
            return;
        Layer = level;
        SwitchLayer();
    }

    /// <summary>Green are the roads on which the player's league can march.</summary>
    public void UpdatePassWays(List<(int From, int To)>? passWays)
    {
        foreach (LineRenderer road in _connections.Values)
            road.StartColor = road.EndColor = Color.White;
        foreach ((int from, int to) in passWays ?? [])
        {
            if (_connections.TryGetValue(string.Create(CultureInfo.InvariantCulture, $"{int.Min(from, to)}{int.Max(from, to)}"), out LineRenderer? road))
                road.StartColor = road.EndColor = Color.Green;
        }
    }

    public bool FindBuilding(int buildingId, out SpriteRenderer? big, out SpriteRenderer? small)
    {
        big = Find(_buildingBig, _buildingBigRoot, buildingId);
        small = Find(_buildingSmalls, _buildingSmallRoot, buildingId);
        if (big != null && small != null)
            return true;
        Log.Error("场景中没有这个建筑： " + buildingId);
        return false;
    }

    private static SpriteRenderer? Find(Dictionary<int, SpriteRenderer> known, Transform? root, int id)
    {
        if (known.TryGetValue(id, out SpriteRenderer? sprite))
            return sprite;
        sprite = root?.Find(id.ToString(CultureInfo.InvariantCulture))?.SceneObject.GetComponent<SpriteRenderer>();
        if (sprite != null)
            known.Add(id, sprite);
        return sprite;
    }

    private void InitLayer(SceneObject root)
    {
        switch (root.Name)
        {
            case "TileMap":
                Add(root.Transform.Find("Layer1"));
                Add(root.Transform.Find("Territory"));
                TerritoryTilemap = root.Transform.Find("Territory")?.SceneObject.GetComponent<TileMap>();
                break;
            case "Detail":
                _layers.Add(root);
                break;
            case "Connection":
                _layers.Add(root);
                AddRoads(root.Transform);
                break;
            case "Building":
                _layers.Add(root);
                _buildingBigRoot = root.Transform;
                break;
            case "BuildingSmall":
                _layers.Add(root);
                _buildingSmallRoot = root.Transform;
                break;
        }
    }

    private void Add(Transform? layer)
    {
        if (layer != null)
            _layers.Add(layer.SceneObject);
    }

    // A road is named by its two cities, the smaller number first: "road-12305-x" joins 12 and 305.
    private void AddRoads(Transform roads)
    {
        for (int i = 0; i < roads.ChildCount; i++)
        {
            SceneObject road = roads.Child(i).SceneObject;
            if (road.Name.Split('-') is not [_, var key, _] || road.GetComponent<LineRenderer>() is not { } line)
                continue;
            if (!_connections.TryAdd(key, line))
                Log.Error("沙盘城池连线重复了: " + road.Name);
        }
    }

    private void SwitchLayer()
    {
        foreach (SceneObject layer in _layers)
            layer.SetActive(NearLayers.Contains(layer.Name) ? Layer == 0 : FarLayers.Contains(layer.Name) ? Layer > 0 : Layer >= TerritoryLayer);
        HostLuaBridge.SwitchSandTableLayerVisible(Layer);
    }

    private void OnClick(Vector2 screenPosition)
    {
        if (_lockClick || InputManager.IsTouchOnUI || Camera.Main is not { } camera)
            return;
        Vector3 point = camera.ScreenToWorldPoint(screenPosition);
        foreach ((int id, SpriteRenderer city) in _buildingBig)
        {
            Bounds area = city.Bounds;
            if (point.X < area.Min.X || point.X > area.Max.X || point.Z < area.Min.Z || point.Z > area.Max.Z)
                continue;
            HostLuaBridge.ClickSandTableBuilding(id);
            return;
        }
        if (!WechatUtils.IsWxPC)
            HostLuaBridge.ClickSandTableEmptyArea();
    }
}
