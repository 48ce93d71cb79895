namespace Ombrel.Base;

/// <summary>
/// Files that are either as before or wholly new, whenever the program or the machine stops. What is read may be damaged, or made
/// to fill the memory.
/// </summary>
public static class SafeFile
{
    /// <summary>No file of the game is longer.</summary>
    public const int MostBytes = 256 << 20;

    /// <summary>How errors are told whose cause is a full disk.</summary>
    public const string DiskFull = "Disk full";

    /// <summary>How errors are told whose cause is a folder or a file that may only be read.</summary>
    public const string ReadOnly = "Read only";

    private const int WindowsDiskFull = unchecked((int)0x80070070), UnixDiskFull = 28;
    private const int WindowsReadOnly = unchecked((int)0x80070013), UnixReadOnly = 30;

    /// <summary>By the system's error number too: its text differs from system to system.</summary>
    public static bool IsDiskFull(Exception error) =>
        error is IOException { HResult: WindowsDiskFull or UnixDiskFull } || error.Message.Contains(DiskFull, StringComparison.Ordinal);

    /// <summary>Why a file can't be written. It begins with one of the texts above where the player can help it.</summary>
    public static string ReasonOf(Exception error) =>
        IsDiskFull(error) ? DiskFull
        : error is UnauthorizedAccessException or IOException { HResult: WindowsReadOnly or UnixReadOnly } ? $"{ReadOnly}: {error.Message}"
        : error.Message;

    /// <summary>The path of a name below a folder. None for a name that leads out of it, as names from outside may.</summary>
    public static string? PathInside(string folder, string name)
    {
        string root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar;
        string path = Path.GetFullPath(Path.Combine(root, name));
        return path.StartsWith(root, StringComparison.Ordinal) && path.Length > root.Length ? path : null;
    }

    public static byte[] Read(string path, long most = MostBytes)
    {
        using FileStream file = File.OpenRead(path);
        return Read(file, most);
    }

    /// <summary>To the end, whatever length was promised. Raises an error when that is too far.</summary>
    public static byte[] Read(Stream source, long most = MostBytes)
    {
        var content = new MemoryStream();
        Span<byte> piece = stackalloc byte[8192];
        for (int count; (count = source.Read(piece)) > 0;)
        {
            if (content.Length + count > most)
                throw new InvalidDataException($"longer than {most} bytes");
            content.Write(piece[..count]);
        }
        return content.ToArray();
    }

    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        string fresh = path + ".new";
        using (var file = new FileStream(fresh, FileMode.Create, FileAccess.Write))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        File.Move(fresh, path, overwrite: true);
    }
}
