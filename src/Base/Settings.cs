namespace Ombrel.Base;

/// <summary>
/// Addresses, keys and tokens of this installation: from the environment as OMBREL_NAME, else from "settings.json" in the
/// working folder or beside the program (a flat object of texts). No value is ever logged.
/// </summary>
public static class Settings
{
    private static readonly Lazy<Dictionary<string, string>> Stored = new(ReadFile);

    public static string? Get(string name)
    {
        if (Environment.GetEnvironmentVariable("OMBREL_" + name.ToUpperInvariant()) is { Length: > 0 } value)
            return value;
        return Stored.Value.GetValueOrDefault(name);
    }

    public static string Get(string name, string absent) => Get(name) ?? absent;

    private static Dictionary<string, string> ReadFile()
    {
        string[] places = [Environment.CurrentDirectory, AppContext.BaseDirectory];
        foreach (string place in places)
        {
            string path = Path.Combine(place, "settings.json");
            try
            {
                if (File.Exists(path) && Json.ReadTexts(File.ReadAllText(path), path) is { } found)
                    return found;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"settings can't be read from {path}: {e.Message}");
            }
        }
        return [];
    }
}
