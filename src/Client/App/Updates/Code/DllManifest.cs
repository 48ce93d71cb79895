namespace Assets.Scripts.Downloader;

/// <summary>The list "dllManifest.txt" in the code bundle.</summary>
public sealed class DllManifest
{
    public DllItem[] dllItems { get; set; } = [];

    /// <param name="assemblyName">The module; files that belong to it have the same name and an ending.</param>
    public sealed record DllItem(string assetName, string assemblyName, DllLoadType loadType);
}
