namespace ClientOnly.UI;

/// <summary>Shows a whole picture that the scripts choose. Without one it isn't seen.</summary>
public sealed class UiRawImage : RawImage, IUiBase
{
    private readonly CallBackListener _callBackListener = new();
    private readonly MaterialSwap _material;

    /// <summary>A path, or the bare name of a picture that the host or the web gives.</summary>
    private string _cacheTextureAssetName = "";

    /// <summary>Gives back the picture that is shown.</summary>
    private Action? _letGo;

    public UiRawImage() => _material = new(this);

    /// <summary>It loads <see cref="DynamicLoadPath"/> by itself whenever it is shown.</summary>
    [Stored] public bool DynamicLoad { get; set; }

    [Stored] public string DynamicLoadPath { get; set; } = "";

    /// <summary>The alpha with which a loaded picture is shown.</summary>
    [Stored] public float DynamicLoadAlphaVal { get; set; } = 1f;

    /// <summary>Told when the picture is there, or when nobody will see it any more.</summary>
    public Action<SceneObject>? m_PreprocessFinishCallBack { get; set; }

    internal bool ShowsDynamicLoad =>
        DynamicLoad && Texture != null && _cacheTextureAssetName.Length > 0 && _cacheTextureAssetName == Path.GetFileNameWithoutExtension(DynamicLoadPath);

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    public void SetImageLoadCallBack(ScriptFunction? callBack) => _callBackListener.AddLua(CallBackType.RawImageLoadCall, InstanceId, callBack);

    /// <summary>The function is called twice for this load, and once for later ones.</summary>
    public void SetImage(string? assetPath, ScriptFunction? luaFunction = null, bool loadIsSynNativeSize = false)
    {
        if (!Want(assetPath, assetPath))
            return;
        if (luaFunction != null)
            SetImageLoadCallBack(luaFunction);
        Load(assetPath!, loadIsSynNativeSize, () =>
        {
            var self = ScriptValue.Host(SceneObject);
            luaFunction?.CallBack(self);
            _callBackListener.CallLua(CallBackType.RawImageLoadCall, InstanceId, self);
        });
    }

    public void SetImageHost(string? assetPath, Action? callBack, bool loadIsSynNativeSize)
    {
        if (UIFramework.Instance?.State == UIFramework.UIFrameworkState.Runtime && Want(assetPath, Path.GetFileNameWithoutExtension(assetPath)))
            Load(assetPath!, loadIsSynNativeSize, callBack);
    }

    public void DownloadImage(string? assetPath, ScriptFunction? luaFunction = null)
    {
        string name = Path.GetFileNameWithoutExtension(assetPath) ?? "";
        _cacheTextureAssetName = name;
        UIFramework.AssetBridge?.DownloadImage(InstanceId, assetPath ?? "", loaded =>
        {
            var texture = (Texture)loaded;
            bool isWanted = this.Alive() && name == _cacheTextureAssetName;
            if (isWanted)
                Put(texture, texture.Dispose);
            else
                texture.Dispose();
            if (!this.Alive())
                return;
            if (DynamicLoad)
                SetAlpha(DynamicLoadAlphaVal);
            if (isWanted)
                luaFunction?.CallBack();
        });
    }

    public void CancelDownloadImage() => UIFramework.AssetBridge?.CancelDownloadImage(InstanceId);

    public void StartDynamicLoadImage()
    {
        if (!DynamicLoad || !DynamicLoadPath.Contains("Assets/Res") || DynamicLoadPath == _cacheTextureAssetName)
            return;
        SetAlpha(0f);
        SetImageHost(DynamicLoadPath, null, loadIsSynNativeSize: false);
    }

    public void ClearDynamicLoadImage()
    {
        if (!DynamicLoad)
            return;
        SetAlpha(0f);
        _cacheTextureAssetName = "";
        Put(null);
    }

    /// <summary>Lets go of everything that was loaded for it.</summary>
    public void ReleaseBindAsset()
    {
        if (_cacheTextureAssetName.Length > 0)
            UIFramework.AssetBridge?.RemoveTexture2D(InstanceId, _cacheTextureAssetName);
        _material.Release();
    }

    /// <summary>The alpha stays 0 as long as there is no picture.</summary>
    public void SetAlpha(float alpha) => Color = Color.WithAlpha(Texture == null ? 0f : alpha);

    public void SetColor(float r, float g, float b, float a) => Color = new(r, g, b, a);

    public void SetColor(Color color) => Color = color;

    public void SetColor(string colorStr) => Color = ColorText.Parse(colorStr);

    public void SetImageNativeSize() => SetNativeSize();

    public void SetRaycastTarget(bool isRaycastTarget) => RaycastTarget = isRaycastTarget;

    public void SetMaterial(string? materialsAsset, ScriptFunction? callBack = null, float restoreTime = -1f, bool isLocalized = false) =>
        _material.Set(materialsAsset, callBack == null ? null : () => callBack.CallBack(), restoreTime, isLocalized);

    public void RestoreMaterial() => _material.Restore(stopsLoading: false);

    public void SetMaterialParameterFloat(string name, float val) => Material?.SetFloat(name, val);

    public void SetCanvasGroupAlpha(float endValue)
    {
        if (SceneObject.Alive())
            SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = endValue;
    }

    public void SetParent(SceneObject? go)
    {
        if (go.Alive() && SceneObject.Alive())
            Transform.SetParent(go.Transform);
    }

    protected override void OnCreated() => StartDynamicLoadImage();

    protected override void OnEnabled() => StartDynamicLoadImage();

    protected override void OnDisabled()
    {
        m_PreprocessFinishCallBack?.Invoke(SceneObject);
        CancelDownloadImage();
    }

    protected override void OnDestroyed()
    {
        Put(null);
        _material.StopRestoring();
        _callBackListener.Release();
        CancelDownloadImage();
        ReleaseBindAsset();
    }

    private bool Want(string? path, string? name)
    {
        if (string.IsNullOrEmpty(path))
        {
            Put(null);
            return false;
        }
        (DynamicLoad, _cacheTextureAssetName) = (true, name!);
        return true;
    }

    private void Load(string assetPath, bool nativeSize, Action? shown)
    {
        string wanted = _cacheTextureAssetName;
        UIFramework.AssetBridge?.LoadAssetAsync(assetPath, loaded =>
        {
            void GiveBack() => AssetsFactory.Instance.UnloadAsset(assetPath);
            bool isWanted = this.Alive() && loaded is Texture && wanted == _cacheTextureAssetName;
            if (isWanted)
                Put((Texture)loaded, GiveBack);
            else
                GiveBack();
            if (!this.Alive())
                return;
            SetAlpha(DynamicLoadAlphaVal);
            if (!isWanted)
                return;
            if (nativeSize)
                SetNativeSize();
            shown?.Invoke();
            m_PreprocessFinishCallBack?.Invoke(SceneObject);
        }, false);
    }

    private void Put(Texture? texture, Action? letGo = null)
    {
        Texture = texture;
        Action? old = _letGo;
        _letGo = letGo;
        old?.Invoke();
    }
}
