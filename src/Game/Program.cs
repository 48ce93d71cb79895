/*
 * Runs the game from the command line to the exit code. Main parses the window options, hands
 * Start to the window loop as a callback and stays in that loop until it returns. Only then does
 * it accept the bootstrap and, if a restart was asked for, launch a second process with the same
 * arguments.
 */
using System.Diagnostics;
using Assets.Scripts.Platform;
using ClientOnly.App;

namespace Ombrel.Game;

internal static class Program
{
    [STAThread]
    private static int Main(string[] arguments)
    {
        var options = WindowOptions.Parse(arguments, out string error);
        // Help counts only as the first leftover argument; anything else left over becomes an
        // error.
        bool help = options?.Rest is ["--help" or "-h", ..];
        if (options?.Rest.Count > 0 && !help)
            error = $"unknown argument {options.Rest[0]}";
        if (options == null || help || error != "")
        {
            if (error != "")
                Console.Error.WriteLine(error);
            Console.WriteLine("./play [options]\n" + WindowOptions.Usage);
            // Usage is printed in both cases, but only a call for help exits with 0.
            return help ? 0 : 2;
        }
        DesktopBootstrap.Start();
        int result = WindowLoop.Run("Ombrel", options, Start);
        DesktopBootstrap.Accept();
        if (PlatformBase.IsRestarting)
            StartAgain(arguments);
        return result;
    }

    private static void Start()
    {
        Preferences.Open(Path.Combine(AppPaths.Persistent, "preferences.json"));
        if (Content.Exists("UI/Icon.png"))
            Platform.Window.SetIcon(File.ReadAllBytes(Content.PathOf("UI/Icon.png")));
        Device.KeepScreenOn();
        Launcher.Start();
    }

    /// <summary>In a process of its own: libraries and code that were loaded can't be changed in this one.</summary>
    private static void StartAgain(string[] arguments)
    {
        string host = Environment.ProcessPath!;
        // Under the dotnet host the process path names the runtime, so the assembly has to come
        // before the arguments.
        bool isRuntime = Path.GetFileNameWithoutExtension(host) == "dotnet";
        using var next = Process.Start(host, isRuntime ? [typeof(Program).Assembly.Location, .. arguments] : arguments);
    }
}
