using System.Collections;

namespace ClientOnly.Assets;

/// <summary>Where assets come from: plain files, or packed bundles of which each holds one asset.</summary>
public interface IAssetStore
{
    /// <summary>Reads what all loads need; the answer is true when that failed.</summary>
    void Prepare(Action<bool> done);

    /// <summary>One name for all ways to write a path: letter case doesn't count in paths.</summary>
    string KeyOf(string path);

    bool Has(string key);

    string GetFilePath(string key);

    /// <summary>All that must be open before this one is read; what they need in turn is among them.</summary>
    IReadOnlyList<string> GetAllDependencies(string key);

    /// <summary>A routine that ends when the record tells how it went.</summary>
    IEnumerator Open(string key, BundleInfo info);
}
