using MVC.Interface;

namespace ClientOnly.Assets;

/// <summary>The one loader of assets; it holds none yet.</summary>
public sealed class AssetsFactory : IAssetLoader
{
    public static AssetsFactory Instance { get; } = new();

    public bool isAssetLoaded(string path) => false;

    public void LoadAssetAsync(string path, Action<object?> loadDoneCallback, bool isLocalized = false) => loadDoneCallback(null);

    public void UnloadAsset(string path, bool unloadAllLoadedObjects = true)
    {
    }

    public void CancelLoad(string path, Action<object?> loadDoneCallback)
    {
    }
}
