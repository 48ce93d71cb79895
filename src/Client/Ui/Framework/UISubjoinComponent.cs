namespace ClientOnly.UI;

/// <summary>Lends small pieces of interface: red dots, masks behind panels, effects. What was given back is used again.</summary>
public sealed class UISubjoinComponent : Component
{
    private const int Refused = -1;

    private readonly Dictionary<int, LuaCall> _loadCache = new(10);
    private readonly Dictionary<int, Action<IUISubjoinLogic?>?> _loadCacheHost = new(10);
    private readonly Dictionary<int, UISubjoin> _uiSubjoinDic = new(10);
    private int _uiSubjoinId;

    [Stored] public int AutoReleaseInterval { get; set; } = 60;

    [Stored] public int ExpireTime { get; set; } = 10;

    [Stored] public int Capacity { get; set; } = 20;

    [Stored]
    public List<SubjoinGroupSetting> GroupSettings { get; set; } =
    [
        new() { Name = "UISubjoinUIBg" }, new() { Name = "UISubjoinRedDot" }, new() { Name = "UISubjoinEffect" },
        new() { Name = "UISubjoinPrefab" }, new() { Name = "UISubjoinSkeletal" },
    ];

    public UISubjoinPool UISubjoinPool => field ??= new()
    {
        AutoReleaseInterval = AutoReleaseInterval, ExpireTime = ExpireTime, Capacity = Capacity,
    };

    /// <summary>
    /// The function gets the piece's logic, maybe before this returns; it places the piece. The answer is the number by which
    /// the piece is given back, -1 for a request that is refused.
    /// </summary>
    public int LoadUISubjoin(string? assetPath, string group, ScriptFunction? luaFunction)
    {
        if (UIFramework.Instance?.State != UIFramework.UIFrameworkState.Runtime || FindGroup(assetPath, group) is not { } setting)
            return Refused;
        _loadCache.Add(++_uiSubjoinId, LuaCall.Create(luaFunction));
        return Load(assetPath!, setting);
    }

    public int LoadUISubjoin(string? assetPath, string group, Action<IUISubjoinLogic?>? callBack)
    {
        if (FindGroup(assetPath, group) is not { } setting)
            return Refused;
        _loadCacheHost.Add(++_uiSubjoinId, callBack);
        return Load(assetPath!, setting);
    }

    /// <summary>Gives the piece back, or stops waiting for it.</summary>
    public void RemoveUISubjoin(int id)
    {
        RemoveLoadCache(id);
        if (_uiSubjoinDic.Remove(id, out UISubjoin? piece))
            UISubjoinPool.Unspawn(piece);
    }

    /// <summary>Drops the idle pieces and forgets all numbers. Pieces in use stay where they are.</summary>
    /// <param name="immediately">Makes no difference; scripts give it.</param>
    public void ReleaseAll(bool immediately)
    {
        UISubjoinPool.ReleaseAllUnused();
        _uiSubjoinDic.Clear();
        _loadCacheHost.Clear();
        foreach (LuaCall call in _loadCache.Values)
            ReferencePool.Release(call);
        _loadCache.Clear();
    }

    public void Shutdown() => ReleaseAll(immediately: true);

    public SubjoinGroupSetting? GetGroup(string name) => GroupSettings.Find(group => group.Name == name);

    protected override void OnCreated()
    {
        foreach (SubjoinGroupSetting group in GroupSettings)
        {
            group.Root = new(group.Name, Transform);
            group.Root.SetActive(false);
        }
    }

    protected override void OnFrame() => UISubjoinPool.Update();

    private SubjoinGroupSetting? FindGroup(string? assetPath, string name)
    {
        if (string.IsNullOrEmpty(assetPath))
            return null;
        SubjoinGroupSetting? group = GetGroup(name);
        if (group == null)
            Log.Warning("错误的物件组，请检查 UISubjoin:" + name);
        return group;
    }

    private int Load(string assetPath, SubjoinGroupSetting group)
    {
        int id = _uiSubjoinId;
        if (UISubjoinPool.Spawn(assetPath) is { } idle)
        {
            HandOut(id, idle);
        }
        else
        {
            UIFramework.AssetBridge!.LoadAssetAsync(assetPath, asset => Make(id, assetPath, group, asset), isLocalized: false, missing: () =>
            {
                Log.Error("加载预制失败:" + assetPath);
                RemoveLoadCache(id);
            });
        }
        return id;
    }

    private void Make(int id, string assetPath, SubjoinGroupSetting group, object asset)
    {
        if (!this.Alive() || asset is not ObjectTemplate template)
        {
            RemoveLoadCache(id);
            return;
        }
        var piece = new UISubjoin(id, assetPath, template.Instantiate(group.Root!.Transform), group.Root);
        UISubjoinPool.Register(piece);
        if (_loadCache.ContainsKey(id) || _loadCacheHost.ContainsKey(id))
            HandOut(id, piece);
        else
            UISubjoinPool.Unspawn(piece);
    }

    private void HandOut(int id, UISubjoin piece)
    {
        _uiSubjoinDic.Add(id, piece);
        if (_loadCache.TryGetValue(id, out LuaCall? call))
            call.CallWith(ScriptValue.Host(piece.Logic));
        else if (_loadCacheHost.TryGetValue(id, out Action<IUISubjoinLogic?>? callBack))
            callBack?.Invoke(piece.Logic);
        RemoveLoadCache(id);
    }

    private void RemoveLoadCache(int id)
    {
        if (_loadCache.Remove(id, out LuaCall? call))
            ReferencePool.Release(call);
        _loadCacheHost.Remove(id);
    }
}
