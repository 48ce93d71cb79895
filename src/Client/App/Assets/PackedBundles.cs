using System.Collections;

namespace ClientOnly.Assets;

/// <summary>Assets in the bundles of a version. What is missing is fetched when somebody wants it.</summary>
public sealed class PackedBundles(Manifest manifest) : IAssetStore
{
    /// <summary>Without these nothing runs, so they are looked at each time.</summary>
    private static readonly string[] Basic = [PackedFiles.DependencyList, PackedFiles.Tables, PackedFiles.Scripts];

    private readonly DirectFiles _files = new();

    /// <summary>By the address in any letter case: the address as it is written, then what the asset needs.</summary>
    private readonly Dictionary<string, string[]> _needs = new(StringComparer.OrdinalIgnoreCase);

    public void Prepare(Action<bool> done)
    {
        if (_needs.Count > 0)
            done(false);
        else
            RoutineRunner.Main.Start(LoadBasics(done));
    }

    public string KeyOf(string path)
    {
        int mark = path.LastIndexOf('#');
        string file = mark < 0 ? path : path[..mark];
        return _needs.TryGetValue(file, out string[]? line) ? line[0] + path[file.Length..] : _files.KeyOf(path);
    }

    public bool Has(string key) => _files.Has(key);

    public string GetFilePath(string key) => PackedFiles.GetFilePath(manifest, PackedFiles.BundleOf(key));

    public IReadOnlyList<string> GetAllDependencies(string key)
    {
        int mark = key.LastIndexOf('#');
        if (!_needs.TryGetValue(mark < 0 ? key : key[..mark], out string[]? line))
            return _files.GetAllDependencies(key);
        return mark < 0 ? line[1..] : [.. line[1..], line[0]];
    }

    public IEnumerator Open(string key, BundleInfo info)
    {
        string bundle = PackedFiles.BundleOf(key);
        if (!manifest.Assets.ContainsKey(bundle))
        {
            yield return _files.Open(key, info);
            yield break;
        }
        for (int attempt = 0; attempt < 2 && info.Bundle == null; attempt++)
        {
            info.IsFailed = false;
            yield return AssetBundleLoader.Load(manifest, bundle, info, isChecked: attempt > 0);
            if (info.IsFailed)
                yield break;
            yield return _files.Open(key, info);
        }
    }

    private IEnumerator LoadBasics(Action<bool> done)
    {
        var info = new BundleInfo();
        foreach (string bundle in Basic)
        {
            yield return AssetBundleLoader.Load(manifest, bundle, info, isChecked: true);
            if (info.IsFailed)
                break;
        }
        if (!info.IsFailed)
        {
            foreach (string[] addresses in new PackedFiles(manifest).Dependencies)
                _needs[addresses[0]] = addresses;
        }
        done(_needs.Count == 0);
    }
}
