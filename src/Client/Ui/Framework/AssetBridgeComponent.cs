using System.Numerics;
using ClientOnly.Assets;

namespace ClientOnly.UI;

/// <summary>How the interface reaches its assets.</summary>
public sealed class AssetBridgeComponent : Component
{
    public const string UIFormAssetPath = "Assets/Res/UI/";
    public const string MaterialsPath = "Assets/Res/Material/";
    public const string FontAssetPath = "Assets/Res/Font/";
    public const string GrayMaterial = "ImageGrey";

    public string GetUIFormAsset(string name) => UIFormAssetPath + name + ".prefab";

    public string GetMaterialsAsset(string name) => MaterialsPath + name + ".mat";

    public void LoadAssetAsync(string assetName, Action<object>? callBack, bool isLocalized)
    {
        AssetsFactory.Instance.LoadAssetAsync(assetName, asset =>
        {
            if (asset == null)
                Log.Error("加载资源失败 LoadAssetAsync:" + assetName);
            else
                callBack?.Invoke(asset);
        }, isLocalized);
    }

    public void LoadFont(string fontName, Action<object?>? callBack)
    {
    }

    public void LoadTexture2DToImageAsync(
        int instanceId, SceneObject target, string assetPath, Vector4 border, Action<AssetCache<Sprite>> callBack,
        FloatDictionary dynamicLoadParam, bool isLocalized, bool releaseAndDestroy)
    {
        LoadAssetAsync(assetPath, asset =>
        {
            if (asset is Texture texture)
                callBack(new() { Name = assetPath, Asset = new(texture.Name, texture, new(0, 0, texture.Width, texture.Height), border: border) });
        }, isLocalized);
    }

    public void DownloadTextureToImageAsync(
        int instanceId, SceneObject target, string url, Vector4 border, Action<AssetCache<Sprite>> callBack, bool isLocalized)
    {
    }

    public void LoadNewMaterial(int instanceId, SceneObject target, string assetPath, Action<AssetCache<Material>> callBack, bool isLocalized)
    {
        LoadAssetAsync(assetPath, asset =>
        {
            if (asset is Material material)
                callBack(new() { Name = assetPath, Asset = new(material) });
        }, isLocalized);
    }

    public void DownloadImage(int id, string url, Action<object> callBack)
    {
    }

    public void CancelDownloadImage(int id)
    {
    }

    public void RemoveTexture2D(int instanceId, string assetPath)
    {
    }

    public void RemoveNewMaterial(int instanceId, string assetPath)
    {
    }

    public void RemoveSpriteAtlasRef(int instanceId, string assetPath)
    {
    }

    public void PlayUISound(int id)
    {
    }

    public void SetOpenAllEventTrigger(bool open, float delayOpenTime) => UiEventTrigger.OpenAllEventTrigger = open;
}
