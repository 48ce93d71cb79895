namespace ClientOnly.Assets;

/// <summary>The player's language. An asset may have a form of its own for it.</summary>
public static class LanguageConfig
{
    private const string Preference = "LanguageCode";
    private const string Original = nameof(Code.CHS);

    private static readonly Dictionary<string, string?> _cache = [];

    public enum Code
    {
        BI = 0,
        CHS = 1,
        EN = 2,
        JPN = 3,
        KOR = 4,
    }

    public static string Current { get; private set; } = Original;

    /// <summary>The assets are written in it, or nobody has chosen yet.</summary>
    public static bool IsOriginal => Current is Original or "";

    /// <summary>The language that the player has chosen, else the given one.</summary>
    public static void SetLanguageType(string defaultLanguage)
    {
        LoadStorageLanguageSettings();
        if (Current.Length > 0)
            return;
        Current = defaultLanguage.Length > 0 ? defaultLanguage : Original;
        Preferences.SetString(Preference, Current);
    }

    public static void LoadStorageLanguageSettings()
    {
        _cache.Clear();
        Current = Preferences.GetString(Preference);
    }

    /// <summary>Where the language's own form of an asset stands, whether there is one or not.</summary>
    public static string VariantOf(string key) => key.Replace("Assets", "Assets/" + Current);

    /// <summary>The key of the language's own form, or none. The original's assets have no other.</summary>
    public static string? ConvertAssetPath(string key, IAssetStore store)
    {
        if (IsOriginal)
            return null;
        if (_cache.TryGetValue(key, out string? known))
            return known;
        string variant = VariantOf(key);
        return _cache[key] = store.Has(variant) ? variant : null;
    }
}
