namespace ClientOnly.UI;

/// <summary>The texts of the interface by their keys, in the player's language.</summary>
public sealed class LocalizationComponent
{
    private const byte SimplifiedChinese = 8;

    private readonly Dictionary<string, string> _localizationDic = new(512);

    public byte CurrentLanguage { get; private set; } = SimplifiedChinese;

    /// <summary>Empty for a key without a text.</summary>
    public string GetString(string? key) => string.IsNullOrEmpty(key) ? "" : _localizationDic.GetValueOrDefault(key, "");

    /// <summary>The first text of a key stays.</summary>
    public void AddRowData(string key, string text)
    {
        if (text.Length > 0)
            _localizationDic.TryAdd(key, text);
    }

    /// <summary>Another language begins without texts, until its file is read.</summary>
    public void SetLanguage(int language)
    {
        if ((byte)language == CurrentLanguage)
            return;
        ReadData(language);
        CurrentLanguage = (byte)language;
    }

    /// <param name="language">Makes no difference; scripts give it.</param>
    public void ReadData(int language) => _localizationDic.Clear();

    public void Shutdown() => _localizationDic.Clear();
}
