namespace ClientOnly.UI;

/// <summary>One wish to open a panel. Who asked may look at it until his callback returns.</summary>
public sealed class AssetLoadInfo : IReference
{
    public string AssetName { get; private set; } = "";

    /// <summary>The opened form.</summary>
    public UIForm? Asset { get; set; }

    public object? UserData { get; private set; }

    public ScriptFunction? LuaCallBack { get; private set; }

    public Action<AssetLoadInfo>? HostCallBack { get; private set; }

    public int LoadId { get; private set; }

    public bool IsLocalized { get; set; }

    public bool IsLuaLoad => LuaCallBack != null;

    public static AssetLoadInfo Create(int loadId, string assetName, ScriptFunction? callBack, object? userData)
    {
        AssetLoadInfo record = Create(loadId, assetName, userData);
        record.LuaCallBack = callBack;
        return record;
    }

    public static AssetLoadInfo Create(int loadId, string assetName, Action<AssetLoadInfo>? callBack, object? userData)
    {
        AssetLoadInfo record = Create(loadId, assetName, userData);
        record.HostCallBack = callBack;
        return record;
    }

    public void Clear() => (LuaCallBack, HostCallBack, Asset, UserData) = (null, null, null, null);

    private static AssetLoadInfo Create(int loadId, string assetName, object? userData)
    {
        AssetLoadInfo record = ReferencePool.Acquire<AssetLoadInfo>();
        (record.LoadId, record.AssetName, record.UserData) = (loadId, assetName, userData);
        return record;
    }
}
