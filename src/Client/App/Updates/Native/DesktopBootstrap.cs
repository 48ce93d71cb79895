using System.Text;
using RemoteFileRepo.Runtime;

namespace ClientOnly.App;

/// <summary>Keeps in mind which patch was made for this very program, and looks at its libraries before they are loaded.</summary>
public sealed class DesktopBootstrap : IBootstrap
{
    private static readonly string[] Callers = ["Raylib-cs", "ImGui.NET", "KeraLua", "Ombrel.Client"];

    public string ArchAbi => Device.Kind;

    public bool IsUsingPatch => NativeLibraries.ArePatched;

    private static string ListPath => Path.Combine(AppPaths.Persistent, "libraries.json");

    /// <summary>The list's place until the game has run or was closed: if it is still there at the next start, the libraries have ended the program.</summary>
    private static string TrialPath => ListPath + ".trial";

    /// <summary>Must come before the first call of a native library. A patch that is damaged is fetched anew, one that has ended the program isn't.</summary>
    public static void Start()
    {
        try
        {
            if (File.Exists(TrialPath))
            {
                Log.Error("The patch of the native libraries has ended the program");
                ApkPatcher.RefusePatch();
                return;
            }
            if (!File.Exists(ListPath))
                return;
            if (Json.Read<Patch>(File.ReadAllText(ListPath), ListPath) is not { } patch || !patch.IsUsable())
            {
                ApkPatcher.ClearPatch();
                return;
            }
            File.Move(ListPath, TrialPath);
            NativeLibraries.TakeFrom(patch.Folder, Callers);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("The patch of the native libraries can't be read: " + error.Message);
        }
    }

    /// <summary>The program works with them.</summary>
    public static void Accept()
    {
        if (File.Exists(TrialPath))
            File.Move(TrialPath, ListPath, overwrite: true);
    }

    public static void Forget()
    {
        File.Delete(ListPath);
        File.Delete(TrialPath);
    }

    public string? UseDataDir(string dataPath)
    {
        try
        {
            var files = Directory.GetFiles(dataPath, NativeLibraries.FileOf("*")).ToDictionary(static file => Path.GetFileName(file), FileRepo.FileMd5);
            Forget();
            SafeFile.Write(ListPath, Encoding.UTF8.GetBytes(Json.Write(new Patch(BuildConfig.BuildVersion, dataPath, files))));
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return error.Message;
        }
    }

    /// <param name="Program">A newer one brings newer libraries.</param>
    /// <param name="Files">Checksums by name.</param>
    private sealed record Patch(string Program, string Folder, Dictionary<string, string> Files)
    {
        public bool IsUsable() => Program == BuildConfig.BuildVersion && Files.All(file =>
            File.Exists(Path.Combine(Folder, file.Key)) && FileRepo.FileMd5(Path.Combine(Folder, file.Key)) == file.Value);
    }
}
