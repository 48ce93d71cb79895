namespace ClientOnly.Assets;

/// <summary>An open file that holds one asset.</summary>
public abstract class AssetBundle
{
    public abstract AssetReading Read();

    /// <summary>Closes the file, and with <paramref name="unloadAllLoadedObjects"/> releases what was read from it.</summary>
    public abstract void Unload(bool unloadAllLoadedObjects);
}
