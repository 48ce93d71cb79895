using System.Numerics;

namespace ClientOnly.UI;

// Where the sprite comes from: a picture's path, an atlas or the web. The newest request wins.
public sealed partial class UiImage
{
    private const string AtlasPicturePath = "Assets/Res/Sprite/";

    private string _cacheTextureAssetName = "", _spriteAtlasAssetName = "";
    private bool _wasAsked, _isEmptied;

    /// <summary>It loads <see cref="DynamicLoadPath"/> by itself whenever it is shown.</summary>
    [Stored] public bool DynamicLoad { get; set; }

    [Stored] public string DynamicLoadPath { get; set; } = "";

    /// <summary>The alpha with which a loaded sprite is shown.</summary>
    [Stored] public float DynamicLoadAlphaVal { get; set; } = 1f;

    /// <summary>Which part of a picture is the sprite; empty for all of it.</summary>
    [Stored] public FloatDictionary DynamicLoadParam { get; set; } = new();

    /// <summary>Told when the sprite is there, or when nobody will see it any more.</summary>
    public Action<SceneObject>? m_PreprocessFinishCallBack { get; set; }

    /// <summary>Nobody needs to wait for its picture: the one that was asked for last is there, or none is to be seen.</summary>
    internal bool ShowsDynamicLoad => DynamicLoad && (_isEmptied || Sprite?.Name == _cacheTextureAssetName);

    private static bool IsFrameworkRunning => UIFramework.Instance?.State == UIFramework.UIFrameworkState.Runtime;

    public string GetCacheTextureAssetName() => _cacheTextureAssetName;

    public void SetImageLoadCallBack(ScriptFunction? callBack) => _callBackListener.AddLua(CallBackType.LoadImageCall, InstanceId, callBack);

    public void SetImage(
        string? assetPath, ScriptFunction? luaFunction = null, bool loadIsSynNativeSize = false, bool isLocalized = false, bool releaseAndDestroy = true)
    {
        if (!Want(assetPath))
            return;
        if (luaFunction != null)
            SetImageLoadCallBack(luaFunction);
        LoadPicture(assetPath!, null, loadIsSynNativeSize, isLocalized, releaseAndDestroy);
    }

    /// <summary>Sprites of an atlas also lie in a folder of its name, each as a picture.</summary>
    public void SetImage(string? atlasAssetPath, string? assetName, ScriptFunction? luaFunction = null, bool loadIsSynNativeSize = false)
    {
        string path = string.IsNullOrEmpty(atlasAssetPath)
            ? ""
            : $"{AtlasPicturePath}{Path.GetFileNameWithoutExtension(atlasAssetPath)}/{assetName}.png";
        SetImage(path, luaFunction, loadIsSynNativeSize);
    }

    public void SetImageHost(string? assetPath, Action? callBack, bool loadIsSynNativeSize, bool isLocalized, bool releaseAndDestroy)
    {
        if (!IsFrameworkRunning)
            SetAlpha(0f);
        else if (Want(assetPath))
            LoadPicture(assetPath!, callBack, loadIsSynNativeSize, isLocalized, releaseAndDestroy);
    }

    public void SetImageHost(string? atlasAssetPath, string assetName, Action? callBack, bool loadIsSynNativeSize)
    {
        if (!Want(atlasAssetPath))
            return;
        (_spriteAtlasAssetName, _cacheTextureAssetName) = (atlasAssetPath!, assetName);
        UIFramework.AssetBridge?.LoadAtlas(InstanceId, SceneObject, atlasAssetPath!, atlas =>
        {
            Sprite? sprite = atlas.Asset?.Find(assetName);
            if (sprite == null && atlas.Asset != null && assetName.Length > 0)
                Log.Warning($"{atlas.Name} has no picture {assetName}");
            if (this.Alive() && atlas.Name == _spriteAtlasAssetName && IsWanted(assetName))
                ShowSprite(sprite, loadIsSynNativeSize);
            callBack?.Invoke();
            m_PreprocessFinishCallBack?.Invoke(SceneObject);
        }, false);
    }

    public void DownloadImage(string? assetPath, ScriptFunction? luaFunction = null, bool loadIsSynNativeSize = false)
    {
        if (!Want(assetPath))
            return;
        if (luaFunction != null)
            _callBackListener.AddLua(CallBackType.DownloadImageCall, InstanceId, luaFunction);
        UIFramework.AssetBridge?.DownloadTextureToImageAsync(InstanceId, SceneObject, assetPath!, KeptBorder, loaded =>
        {
            if (this.Alive() && !ShowLoaded(loaded, loadIsSynNativeSize))
                return;
            _callBackListener.CallLua(CallBackType.DownloadImageCall, InstanceId, ScriptValue.Host(SceneObject));
            m_PreprocessFinishCallBack?.Invoke(SceneObject);
        }, false);
    }

    public void CancelDownloadImage()
    {
        _callBackListener.RemoveLua(CallBackType.DownloadImageCall);
        UIFramework.AssetBridge?.CancelDownloadImage(InstanceId);
    }

    public void StartDynamicLoadImage()
    {
        if (!DynamicLoad)
            return;
        if (DynamicLoadPath.Length == 0)
        {
            if (!_wasAsked)
                SetAlpha(0f);
        }
        else if (DynamicLoadPath.Contains("Assets/Res") && DynamicLoadPath != _cacheTextureAssetName)
        {
            SetAlpha(0f);
            SetImageHost(DynamicLoadPath, null, loadIsSynNativeSize: false, isLocalized: false, releaseAndDestroy: true);
        }
    }

    public void ClearDynamicLoadImage()
    {
        if (!DynamicLoad)
            return;
        Want(null);
        // As before the first request: a panel that opens again waits for its picture again.
        (_cacheTextureAssetName, _isEmptied) = ("", false);
    }

    /// <summary>Lets go of everything that was loaded for it.</summary>
    public void ReleaseBindAsset()
    {
        if (UIFramework.AssetBridge is not { } assets)
            return;
        if (_cacheTextureAssetName.Length > 0)
            assets.RemoveTexture2D(InstanceId, _cacheTextureAssetName);
        _material.Release();
        if (_spriteAtlasAssetName.Length > 0)
            assets.RemoveSpriteAtlasRef(InstanceId, _spriteAtlasAssetName);
    }

    /// <summary>A sliced image stays sliced with its new sprite.</summary>
    private Vector4 KeptBorder => ShownSprite?.Border ?? default;

    /// <summary>Hides the image until the wanted sprite is there. Without a path there is none, and what still loads isn't wanted.</summary>
    private bool Want(string? path)
    {
        SetAlpha(0f);
        (_wasAsked, _isEmptied) = (true, string.IsNullOrEmpty(path));
        if (!_isEmptied)
        {
            _cacheTextureAssetName = path!;
            return true;
        }
        UIFramework.AssetBridge?.RemoveTexture2D(InstanceId, _cacheTextureAssetName);
        Sprite = null;
        // Scripts also empty a picture before they ask for another one.
        MainLoop.Post(() =>
        {
            if (_isEmptied)
                m_PreprocessFinishCallBack?.Invoke(SceneObject);
        });
        return false;
    }

    private bool IsWanted(string name) => !_isEmptied && name == _cacheTextureAssetName;

    private void LoadPicture(string assetPath, Action? callBack, bool loadIsSynNativeSize, bool isLocalized, bool releaseAndDestroy)
    {
        UIFramework.AssetBridge?.LoadTexture2DToImageAsync(InstanceId, SceneObject, assetPath, KeptBorder, loaded =>
        {
            if (this.Alive())
            {
                if (!ShowLoaded(loaded, loadIsSynNativeSize))
                    return;
                _callBackListener.CallLua(CallBackType.LoadImageCall, InstanceId, ScriptValue.Host(SceneObject));
            }
            callBack?.Invoke();
            m_PreprocessFinishCallBack?.Invoke(SceneObject);
        }, DynamicLoadParam, isLocalized, releaseAndDestroy);
    }

    /// <summary>False when another sprite is wanted by now: then the one that is there is seen again.</summary>
    private bool ShowLoaded(AssetCache<Sprite> loaded, bool nativeSize)
    {
        bool isWanted = IsWanted(loaded.Name);
        if (isWanted)
            ShowSprite(loaded.Asset, nativeSize);
        else
            SetAlpha(DynamicLoadAlphaVal);
        return isWanted;
    }

    private void ShowSprite(Sprite? sprite, bool nativeSize)
    {
        Sprite = sprite;
        SetAlpha(DynamicLoadAlphaVal);
        if (nativeSize)
            SetNativeSize();
    }
}
