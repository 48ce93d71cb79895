namespace ClientOnly.UI;

/// <summary>How the interface and the scripts' menus reach their assets.</summary>
public sealed partial class AssetBridgeComponent : Component
{
    public const string UIFormAssetPath = "Assets/Res/UI/";
    public const string FontAssetPath = "Assets/Res/Font/";
    public const string UISpritesAssetPath = "Assets/Res/Sprite/";
    public const string MaterialsPath = "Assets/Res/Material/";
    public const string LocalizationPath = "Assets/Res/Config/";
    public const string EffectPath = "Assets/Res/Effect/";
    public const string UIAtlasPath = "Assets/Res/Atlas/";
    public const string SkeletalPath = "Assets/Res/Ossamar/";
    public const string GrayMaterial = "ImageGrey";

    private const string TemplateEnding = ".prefab";

    private AssetCache<TextRasterizer>? _mainFont;
    private SoundMediator? _soundMediator;
    private float _lastReleaseTime;
    private int _loadId;

    /// <summary>Seconds between two looks for what nobody shows any more.</summary>
    public float AutoReleaseInterval => 5f;

    /// <summary>Hears how the opening of panels ends.</summary>
    public bool Init { get; private set; }

    public SoundMediator? SoundMediator => _soundMediator ??= HostLuaBridge.Facade?.RetrieveMediator<SoundMediator>();

    public string GetUIFormAsset(string name) => UIFormAssetPath + name + TemplateEnding;

    /// <summary>The name has its own ending.</summary>
    public string GetFontAsset(string name) => FontAssetPath + name;

    public string GetUISpritesAsset(string name) => UISpritesAssetPath + name + ".png";

    public string GetMaterialsAsset(string name) => MaterialsPath + name + ".mat";

    public string GetLocalization(string name) => LocalizationPath + name + ".txt";

    public string GetEffect(string name) => EffectPath + name + TemplateEnding;

    public string GetUIAtlas(string name) => UIAtlasPath + name + ".spriteatlas";

    public string GetSkeletal(string name) => SkeletalPath + name + TemplateEnding;

    public void Release()
    {
        _spriteCacheHelper.Release();
        _materialCacheHelper.Release();
        _spriteAtlasCacheHelper.Release();
    }

    public void ClearAssetCachePool()
    {
        _lastReleaseTime = Clock.Time;
        _spriteCacheHelper.Clear();
        _materialCacheHelper.Clear();
        _spriteAtlasCacheHelper.Clear();
    }

    /// <summary>Lets go of everything; it can be used again afterwards.</summary>
    public void Shutdown()
    {
        UseMainFont(null);
        _soundMediator = null;
        ClearAssetCachePool();
        HostLuaBridge.Facade?.RemoveEventListener(MEventType.OpenUIFormSuccess, OnOpenUISuccess);
        HostLuaBridge.Facade?.RemoveEventListener(MEventType.OpenUIFormFailure, OnOpenUIFailure);
        Init = false;
    }

    /// <summary>The function gets the asset, once; for one that can't be loaded it isn't called.</summary>
    public void LoadAssetAsync(string assetName, ScriptFunction luaFunction, bool isLocalized) =>
        Load(assetName, nameof(LoadAssetAsync), assetName, isLocalized, asset =>
        {
            if (asset != null)
                luaFunction.CallBack(ScriptValue.From(asset));
        });

    /// <param name="missing">Called instead when it can't be loaded.</param>
    public void LoadAssetAsync(string assetName, Action<object>? callBack, bool isLocalized, Action? missing = null) =>
        Load(assetName, nameof(LoadAssetAsync), assetName, isLocalized, asset =>
        {
            if (asset != null)
                callBack?.Invoke(asset);
            else
                missing?.Invoke();
        });

    /// <summary>From its arrival on it writes every text that has no font of its own.</summary>
    public void LoadMainFont(string fontName)
    {
        string path = GetFontAsset(fontName);
        _loadId++;
        AssetsFactory.Instance.LoadAssetAsync(path, asset =>
        {
            var font = AssetCache<TextRasterizer>.Create(releaseAndDestroy: true);
            font.Name = path;
            font.Finish(asset as TextRasterizer);
            UseMainFont(font);
        });
    }

    /// <summary>None before it has come.</summary>
    public TextRasterizer? GetMainFont() => _mainFont?.Asset;

    /// <summary>Who gets the font gives it back with <see cref="AssetsFactory.UnloadAsset"/>; none when the file is something else.</summary>
    public void LoadFont(string fontName, Action<TextRasterizer?> callBack) =>
        Load(GetFontAsset(fontName), nameof(LoadFont), fontName, isLocalized: false, asset =>
        {
            if (asset != null)
                callBack(asset as TextRasterizer);
        });

    public void LoadLocalizationFile(string assetPath) =>
        Load(assetPath, nameof(LoadLocalizationFile), assetPath, isLocalized: false, asset =>
        {
            if (asset == null)
                return;
            if (asset is string text)
                ReadLocalizationFile(text);
            AssetsFactory.Instance.UnloadAsset(assetPath);
        });

    /// <summary>A key and its text on each line, with '|' between them; a lone line feed belongs to the text.</summary>
    public void ReadLocalizationFile(string text)
    {
        foreach (string row in text.Split("\r\n"))
        {
            if (row.Split('|') is not [var key, var value, .. var rest])
                continue;
            UIFramework.Localization?.AddRowData(key, value);
            // Many editors write such files.
            if (rest.Length > 0 && value.Contains('\n'))
                Log.Error($"Language.txt: the line of {key} doesn't end with CR LF, so the texts after it are missing");
        }
    }

    public void PlayUISound(int id)
    {
        if (id > 0)
            SoundMediator?.PlaySound(id, isSync: false);
    }

    /// <param name="delayOpenTime">Kept for the scripts.</param>
    public void SetOpenAllEventTrigger(bool open, float delayOpenTime) => UiEventTrigger.OpenAllEventTrigger = open;

    protected override void OnFrame()
    {
        if (Clock.Time - _lastReleaseTime < AutoReleaseInterval)
            return;
        Release();
        _lastReleaseTime = Clock.Time;
    }

    private void UseMainFont(AssetCache<TextRasterizer>? font)
    {
        Platform.UseFont(font?.Asset);
        ReferencePool.Release(_mainFont);
        _mainFont = font;
    }

    private void Load(string path, string operation, string name, bool isLocalized, Action<object?> done)
    {
        _loadId++;
        AssetsFactory.Instance.LoadAssetAsync(path, asset =>
        {
            if (asset == null)
                Log.Error($"加载资源失败 {operation}:{name}");
            done(asset);
        }, isLocalized);
    }
}
