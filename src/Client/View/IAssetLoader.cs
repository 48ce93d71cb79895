namespace MVC.Interface;

/// <summary>Assets by address. Whoever loads one lets go of it when it is done with it.</summary>
public interface IAssetLoader
{
    bool isAssetLoaded(string path);

    /// <summary>The answer is none for an asset that can't be read.</summary>
    void LoadAssetAsync(string path, Action<object?> loadDoneCallback, bool isLocalized = false);

    void UnloadAsset(string path, bool unloadAllLoadedObjects = true);
}
