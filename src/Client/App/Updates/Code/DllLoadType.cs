namespace Assets.Scripts.Downloader;

/// <summary>What a file of the code bundle is.</summary>
public enum DllLoadType
{
    /// <summary>No file: the module runs as it came with the program.</summary>
    OriginalAotDll = 0,

    /// <summary>The new code of a module.</summary>
    UpdatedDll = 1,

    /// <summary>Tells which functions of a module the new code replaces.</summary>
    DiffData = 2,

    EntryDll = 3,
    NormalDll = 4,
}
