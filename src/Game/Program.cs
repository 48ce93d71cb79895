using ClientOnly.App;

namespace Ombrel.Game;

internal static class Program
{
    [STAThread]
    private static int Main(string[] arguments)
    {
        var options = WindowOptions.Parse(arguments, out string error);
        bool help = options?.Rest is ["--help" or "-h", ..];
        if (options?.Rest.Count > 0 && !help) error = $"unknown argument {options.Rest[0]}";
        if (options == null || help || error != "")
        {
            if (error != "") Console.Error.WriteLine(error);
            Console.WriteLine("./play [options]\n" + WindowOptions.Usage);
            return help ? 0 : 2;
        }
        return WindowLoop.Run("Ombrel", options, Start);
    }

    private static void Start()
    {
        Preferences.Open(Path.Combine(AppPaths.Persistent, "preferences.json"));
        if (Content.Exists("UI/Icon.png")) Platform.Window.SetIcon(File.ReadAllBytes(Content.PathOf("UI/Icon.png")));
        Device.KeepScreenOn();
        Launcher.Start();
    }
}
