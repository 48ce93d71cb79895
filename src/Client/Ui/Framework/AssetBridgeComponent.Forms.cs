namespace ClientOnly.UI;

// Panels that scripts and host open, with an answer when they are there.
public sealed partial class AssetBridgeComponent
{
    public void RegisterLoadAssetFunc()
    {
        if (Init)
            return;
        Init = true;
        HostLuaBridge.Facade?.AddEventListener(MEventType.OpenUIFormSuccess, OnOpenUISuccess, 0);
        HostLuaBridge.Facade?.AddEventListener(MEventType.OpenUIFormFailure, OnOpenUIFailure, 0);
    }

    /// <summary>The answer is the number by which the panel is closed.</summary>
    public int OpenUI(string assetName, string groupName, ScriptFunction? luaFunction, bool isLocalized, object? userData) =>
        Open(groupName, AssetLoadInfo.Create(++_loadId, assetName, luaFunction, userData), isLocalized);

    public int OpenUI(string assetName, string groupName, Action<AssetLoadInfo>? callBack, bool isLocalized, object? userData) =>
        Open(groupName, AssetLoadInfo.Create(++_loadId, assetName, callBack, userData), isLocalized);

    public void CloseUIForm(int serialId) => UIFramework.UI?.CloseUIForm(serialId);

    private int Open(string groupName, AssetLoadInfo record, bool isLocalized)
    {
        RegisterLoadAssetFunc();
        record.IsLocalized = isLocalized;
        return UIFramework.UI!.OpenUIForm(record.AssetName, groupName, pauseCoveredUIForm: false, record, isLocalized);
    }

    private void OnOpenUISuccess(MEventArgs args)
    {
        if (args.Data is not OpenUIFormResult { UserData: AssetLoadInfo record } result)
            return;
        record.Asset = result.UIForm;
        try
        {
            record.LuaCallBack?.Call(ScriptValue.Host(record));
            record.HostCallBack?.Invoke(record);
        }
        catch (Exception error)
        {
            // Half made, it could neither be used nor closed by the player.
            Log.Error($"Open UI failure ID '{record.AssetName}' '{error.Message}'");
            CloseUIForm(result.SerialId);
        }
        ReferencePool.Release(record);
    }

    private void OnOpenUIFailure(MEventArgs args)
    {
        Log.Info("OnOpenUIFailure");
        SetOpenAllEventTrigger(true, 0f);
        if (args.Data is not OpenUIFormResult result)
            return;
        if (result.UIFormAssetName.Length > 0 && result.ErrorMessage.Length > 0)
            Log.Error($"Open UI failure ID '{result.UIFormAssetName}' '{result.ErrorMessage}'");
        // Nobody is called, but the scripts' function mustn't stay for ever.
        ReferencePool.Release(result.UserData as AssetLoadInfo);
    }
}
