namespace ClientOnly.UI;

/// <summary>The texts of the interface by their keys, in the player's language.</summary>
public sealed class LocalizationComponent
{
    private readonly Dictionary<string, string> LocalizationDic = new(512);

    /// <summary>Empty for a key without a text.</summary>
    public string GetString(string? key) => string.IsNullOrEmpty(key) ? "" : LocalizationDic.GetValueOrDefault(key, "");

    public void AddRowData(string key, string text)
    {
        if (text.Length > 0)
            LocalizationDic.TryAdd(key, text);
    }

    public void Shutdown() => LocalizationDic.Clear();
}
