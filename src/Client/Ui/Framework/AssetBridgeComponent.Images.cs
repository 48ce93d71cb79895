using System.Numerics;

namespace ClientOnly.UI;

// Pictures, materials and atlases, shared by all that show them.
public sealed partial class AssetBridgeComponent
{
    private const int DownloadSeconds = 5, MostDownloadBytes = 4 << 20, MostDownloadPixels = 2048 * 2048;

    private readonly AssetCacheHelper<Sprite> _spriteCacheHelper = new();
    private readonly AssetCacheHelper<Material> _materialCacheHelper = new();
    private readonly AssetCacheHelper<SpriteSheet> _spriteAtlasCacheHelper = new();

    /// <summary>Who waits for a picture from the web, by the number under which it was asked for.</summary>
    private readonly Dictionary<int, Action<object>> _downloadImageDic = [];

    /// <param name="dynamicLoadParam">The part of the picture; empty for all of it, with this border.</param>
    public void LoadTexture2DToImageAsync(
        int instanceId, SceneObject target, string assetPath, Vector4 border, Action<AssetCache<Sprite>>? callBack,
        FloatDictionary dynamicLoadParam, bool isLocalized, bool releaseAndDestroy) =>
        Request(_spriteCacheHelper, instanceId, target, assetPath, callBack, isLocalized, releaseAndDestroy, asset =>
        {
            if (asset is Texture texture)
            {
                _spriteCacheHelper.SetLoadAsset(assetPath, MakeSprite(assetPath, texture, border, dynamicLoadParam));
                return;
            }
            if (asset == null)
                Log.Error("加载资源失败 LoadTexture2DToImageAsync:" + assetPath);
            else
                Log.Warning("动态加载资源 无法转换为 Texture2D:" + assetPath);
            Fail(_spriteCacheHelper, assetPath, asset);
        });

    /// <summary>The picture is loaded once for all who wait for it; each can stop waiting with <see cref="CancelDownloadImage"/>.</summary>
    public void DownloadTextureToImageAsync(
        int instanceId, SceneObject target, string url, Vector4 border, Action<AssetCache<Sprite>>? callBack, bool isLocalized)
    {
        CancelDownloadImage(instanceId);
        if (string.IsNullOrEmpty(url))
            return;
        Action<object> wait = entry => callBack?.Invoke((AssetCache<Sprite>)entry);
        _downloadImageDic[instanceId] = wait;
        Action<AssetCache<Sprite>> listener = entry =>
        {
            if (_downloadImageDic.GetValueOrDefault(instanceId) != wait)
                return;
            _downloadImageDic.Remove(instanceId);
            wait(entry);
        };
        if (Share(_spriteCacheHelper, instanceId, target, url, listener))
            return;
        _loadId++;
        _spriteCacheHelper.AddAsset(instanceId, target, url, static _ => { }, releaseAndDestroy: true)!.AddListener(listener);
        Download(
            url, texture => _spriteCacheHelper.SetLoadAsset(url, MakeSprite(url, texture, border, null), texture), () => _spriteCacheHelper.Fail(url));
    }

    /// <summary>Each path has a copy of its own.</summary>
    public void LoadNewMaterial(int instanceId, SceneObject target, string assetPath, Action<AssetCache<Material>>? callBack, bool isLocalized) =>
        Request(_materialCacheHelper, instanceId, target, assetPath, callBack, isLocalized, releaseAndDestroy: true, asset =>
        {
            if (asset is Material material)
            {
                _materialCacheHelper.SetLoadAsset(assetPath, new(material));
                return;
            }
            Log.Error("加载资源失败 LoadNewMaterial:" + assetPath);
            Fail(_materialCacheHelper, assetPath, asset);
        });

    public void LoadAtlas(int instanceId, SceneObject target, string assetPath, Action<AssetCache<SpriteSheet>>? callBack, bool isLocalized) =>
        Request(_spriteAtlasCacheHelper, instanceId, target, assetPath, callBack, isLocalized, releaseAndDestroy: false, asset =>
        {
            if (asset != null)
            {
                _spriteAtlasCacheHelper.SetLoadAsset(assetPath, asset as SpriteSheet);
                return;
            }
            Log.Error("加载资源失败 LoadAtlas:" + assetPath);
            Fail(_spriteAtlasCacheHelper, assetPath, asset);
        });

    public void RemoveTexture2D(int instanceId, string assetPath) => _spriteCacheHelper.RemoveAsset(instanceId, assetPath);

    public void RemoveNewMaterial(int instanceId, string assetPath) => _materialCacheHelper.RemoveAsset(instanceId, assetPath);

    public void RemoveSpriteAtlasRef(int instanceId, string assetPath) => _spriteAtlasCacheHelper.RemoveAsset(instanceId, assetPath);

    /// <summary>The texture belongs to who gets it. A second request under the same number takes the place of the first.</summary>
    public void DownloadImage(int id, string url, Action<object> callBack)
    {
        CancelDownloadImage(id);
        // The same function may be given again, so each request has a delegate of its own.
        Action<object> wait = texture => callBack(texture);
        _downloadImageDic[id] = wait;
        Download(url, texture =>
        {
            if (_downloadImageDic.GetValueOrDefault(id) != wait)
            {
                texture.Dispose();
                return;
            }
            _downloadImageDic.Remove(id);
            wait(texture);
        });
    }

    public void CancelDownloadImage(int id) => _downloadImageDic.Remove(id);

    /// <summary>Addresses come from other players' profiles: a request takes only http and https, and a picture stays small.</summary>
    private static void Download(string url, Action<Texture> done, Action? failed = null)
    {
        var request = new WebRequest(url) { Timeout = DownloadSeconds, MostBytes = MostDownloadBytes };
        request.Completed += answer =>
        {
            if (answer.Succeeded && PictureHead.CountPixels(answer.Data) <= MostDownloadPixels && Platform.Graphics.LoadTexture(url, answer.Data) is { } texture)
            {
                done(texture);
                return;
            }
            Log.Info(answer.Succeeded ? "下载资源格式不正确" : "下载图片失败: " + answer.Error);
            failed?.Invoke();
        };
        request.Send();
    }

    private void Request<T>(
        AssetCacheHelper<T> cache, int instanceId, SceneObject target, string assetPath, Action<AssetCache<T>>? callBack,
        bool isLocalized, bool releaseAndDestroy, Action<object?> completion) where T : class
    {
        if (string.IsNullOrEmpty(assetPath) || Share(cache, instanceId, target, assetPath, callBack))
            return;
        _loadId++;
        cache.AddAsset(instanceId, target, assetPath, completion, releaseAndDestroy)!.AddListener(callBack);
        // May answer at once.
        AssetsFactory.Instance.LoadAssetAsync(assetPath, completion, isLocalized);
    }

    /// <param name="asset">Something else than was asked for, or none.</param>
    private static void Fail<T>(AssetCacheHelper<T> cache, string assetPath, object? asset) where T : class
    {
        cache.Fail(assetPath);
        if (asset != null)
            AssetsFactory.Instance.UnloadAsset(assetPath);
    }

    /// <summary>False when nobody has asked for that path yet.</summary>
    private static bool Share<T>(AssetCacheHelper<T> cache, int instanceId, SceneObject target, string path, Action<AssetCache<T>>? callBack)
        where T : class
    {
        if (cache.GetAsset(instanceId, path, target) is not { } entry)
            return false;
        if (entry.LoadFinish)
            callBack?.Invoke(entry);
        else
            entry.AddListener(callBack);
        return true;
    }

    private static Sprite MakeSprite(string name, Texture texture, Vector4 border, FloatDictionary? part) => part is not { Count: > 0 }
        ? new(name, texture, new(0f, 0f, texture.Width, texture.Height), border: border)
        : new(
            name, texture, new(part["rectX"], part["rectY"], part["rectWidth"], part["rectHeight"]), new(part["pivotX"], part["pivotY"]),
            part["pixelsPerUnit"], new(part["borderX"], part["borderY"], part["borderZ"], part["borderW"]));
}
