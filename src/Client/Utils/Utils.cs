/// <summary>The clock and the small sums that many views share.</summary>
public static class Utils
{
    private const float DepthOfFrontEdge = 256f;
    private const float DepthPerUnit = 0.01f;

    /// <summary>Whole milliseconds since the beginning of 1970, UTC.</summary>
    public static long GetTime() => (DateTime.UtcNow.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;

    /// <summary>The height at which a thing is drawn: what stands nearer to the lower edge covers what stands behind it.</summary>
    public static float GetDepth(float layer, float z) => (DepthOfFrontEdge - z) * DepthPerUnit + layer;

    public static bool IsDiskFullException(Exception? error) => error != null && SafeFile.IsDiskFull(error);

    public static bool IsDiskFullException(string? error) => error?.Contains(SafeFile.DiskFull, StringComparison.Ordinal) ?? false;

    public static void CopyToClipboard(string text) => Platform.Window.Clipboard = text;

    /// <summary>With everything below it, write-protected files too. What can't be deleted is logged and stays.</summary>
    public static void DeleteDirectory(string targetDir)
    {
        try
        {
            foreach (string file in Directory.GetFiles(targetDir))
            {
                File.SetAttributes(file, FileAttributes.Normal);
                File.Delete(file);
            }
            foreach (string folder in Directory.GetDirectories(targetDir))
            {
                // A link goes alone: what it points to belongs to somebody else.
                if (new DirectoryInfo(folder).LinkTarget != null)
                    Directory.Delete(folder);
                else
                    DeleteDirectory(folder);
            }
            Directory.Delete(targetDir, recursive: false);
        }
        catch (Exception error)
        {
            Log.Error(error.ToString());
        }
    }

    public static DateTime SecondsToDateTime(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds).ToLocalTime();
}
