using System.Text;
using RemoteFileRepo.Runtime;

namespace ClientOnly.App;

/// <summary>Keeps in mind which patch was made for this very program, and looks at its libraries before they are loaded.</summary>
public sealed class DesktopBootstrap : IBootstrap
{
    /// <summary>One may have another cause, as a power cut.</summary>
    private const int MostFailures = 2;

    private static readonly string[] Callers = ["Raylib-cs", "ImGui.NET", "KeraLua", "Ombrel.Client"];

    /// <summary>Stays open until the game has run or was closed, so that no other start judges the patch meanwhile.</summary>
    private static FileStream? _trial;

    public string ArchAbi => Device.Kind;

    public bool IsUsingPatch => NativeLibraries.ArePatched;

    private static string ListPath => Path.Combine(AppPaths.Persistent, "libraries.json");

    /// <summary>Has a byte for each start that the libraries may have ended. It is empty when they work.</summary>
    private static string TrialPath => ListPath + ".trial";

    /// <summary>Must come before the first call of a native library. A patch that is damaged is fetched anew, one that has ended the program isn't.</summary>
    public static void Start()
    {
        try
        {
            if (!File.Exists(ListPath))
                return;
            if (Json.Read<Patch>(File.ReadAllText(ListPath), ListPath) is not { } patch || !patch.IsUsable())
            {
                ApkPatcher.ClearPatch();
                return;
            }
            _trial = new(TrialPath, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            if (_trial.Length >= MostFailures)
            {
                Log.Error("The patch of the native libraries has ended the program");
                ApkPatcher.RefusePatch();
                return;
            }
            _trial.Seek(0, SeekOrigin.End);
            _trial.WriteByte(1);
            _trial.Flush(flushToDisk: true);
            NativeLibraries.TakeFrom(patch.Folder, Callers);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("The patch of the native libraries isn't used: " + error.Message);
        }
    }

    /// <summary>The program works with them.</summary>
    public static void Accept()
    {
        _trial?.SetLength(0);
        EndTrial();
    }

    public static void Forget()
    {
        EndTrial();
        File.Delete(ListPath);
        File.Delete(TrialPath);
    }

    public string? UseDataDir(string dataPath)
    {
        try
        {
            Dictionary<string, string> files = Directory.GetFiles(dataPath, NativeLibraries.FileOf("*")).ToDictionary(static file => Path.GetFileName(file), FileRepo.FileMd5);
            Forget();
            SafeFile.Write(ListPath, Encoding.UTF8.GetBytes(Json.Write(new Patch(BuildConfig.BuildVersion, dataPath, files))));
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return error.Message;
        }
    }

    private static void EndTrial()
    {
        _trial?.Dispose();
        _trial = null;
    }

    /// <param name="Program">A newer one brings newer libraries.</param>
    /// <param name="Files">Checksums by name.</param>
    private sealed record Patch(string Program, string Folder, Dictionary<string, string> Files)
    {
        public bool IsUsable() => Program == BuildConfig.BuildVersion && Files.All(file =>
            File.Exists(Path.Combine(Folder, file.Key)) && FileRepo.FileMd5(Path.Combine(Folder, file.Key)) == file.Value);
    }
}
