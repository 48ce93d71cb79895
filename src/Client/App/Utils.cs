namespace ClientOnly.AotCommon;

public static class Utils
{
    private const string DiskFull = "Disk full";
    private const int WindowsDiskFull = unchecked((int)0x80070070);
    private const int UnixDiskFull = 28;

    /// <summary>By the system's error number too: its text differs from system to system.</summary>
    public static bool IsDiskFullException(Exception? error) =>
        error is IOException { HResult: WindowsDiskFull or UnixDiskFull } || IsDiskFullException(error?.Message);

    public static bool IsDiskFullException(string? error) => error?.Contains(DiskFull, StringComparison.Ordinal) ?? false;

    public static void CopyToClipboard(string text) => Platform.Window.Clipboard = text;
}
