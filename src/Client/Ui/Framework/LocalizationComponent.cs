namespace ClientOnly.UI;

/// <summary>The texts of the interface by their keys, in the player's language.</summary>
public sealed class LocalizationComponent
{
    private const byte SimplifiedChinese = 8;

    private readonly Dictionary<string, string> LocalizationDic = new(512);

    public byte CurrentLanguage { get; private set; } = SimplifiedChinese;

    /// <summary>Empty for a key without a text.</summary>
    public string GetString(string? key) => string.IsNullOrEmpty(key) ? "" : LocalizationDic.GetValueOrDefault(key, "");

    /// <summary>The first text of a key stays.</summary>
    public void AddRowData(string key, string text)
    {
        if (text.Length > 0)
            LocalizationDic.TryAdd(key, text);
    }

    /// <summary>Another language begins without texts, until its file is read.</summary>
    public void SetLanguage(int language)
    {
        if ((byte)language == CurrentLanguage)
            return;
        LocalizationDic.Clear();
        CurrentLanguage = (byte)language;
    }

    public void Shutdown() => LocalizationDic.Clear();
}
