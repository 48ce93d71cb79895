namespace Ombrel.Base;

/// <summary>Folders of this program. They are made on first use.</summary>
public static class AppPaths
{
    private const string Name = "Ombrel";
    private static string? _root, _ownFolder;

    /// <summary>What came with the program; read only.</summary>
    public static string Content { get; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>What must outlast the program: preferences, downloads, records.</summary>
    public static string Persistent => Made(_root != null ? Path.Combine(_root, "data") : _ownFolder ??= FindOwnFolder());

    /// <summary>What may be gone at the next start.</summary>
    public static string Temporary => Made(_root != null ? Path.Combine(_root, "cache") : Path.Combine(Path.GetTempPath(), Name + "-" + Environment.UserName));

    /// <summary>Ours among the user's own pictures.</summary>
    public static string Pictures => Made(Path.Combine(
        _root ?? Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.Create), Name));

    /// <summary>Moves all writable folders below one, so that a test leaves the player's own alone; null moves them back.</summary>
    public static void Redirect(string? root) => _root = root;

    /// <summary>Where the user has no folder to write to, the game still starts.</summary>
    private static string FindOwnFolder()
    {
        string folder = "";
        try
        {
            folder = Made(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), Name));
            File.Create(Path.Combine(folder, Path.GetRandomFileName()), 1, FileOptions.DeleteOnClose).Dispose();
            return folder;
        }
        catch (IOException e) when (SafeFile.IsDiskFull(e) && folder != "")
        {
            return folder;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"no folder for what must outlast the program, it goes to {Temporary}: {e.Message}");
            // All users share the place where it lies: one that somebody else has made raises an error.
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(Temporary, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            return Temporary;
        }
    }

    private static string Made(string path)
    {
        Directory.CreateDirectory(path);
        return path;
    }
}
