namespace CSCommon.Scripting;

public static class HostToLua
{
    /// <summary>None until the scripts have published it, and in a run without scripts.</summary>
    public static IHostToLua? Instance { get; set; }

    /// <summary>Takes what the scripts have published, if they have by now.</summary>
    public static bool TryInit(Func<IHostToLua?> read)
    {
        if (Instance != null)
            return true;
        if (read() is not { } published)
            return false;
        Instance = published;
        published.OnCreate();
        return true;
    }
}
