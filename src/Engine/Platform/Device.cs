using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>The machine that the program runs on.</summary>
public static partial class Device
{
    private const uint UntilTheEnd = 0x80000000, DisplayRequired = 2;

    public static string Name => Environment.MachineName;

    /// <summary>System and processor: "linux-x64", "win-arm64". Programs and libraries for one don't run on another.</summary>
    public static string Kind { get; } =
        (OperatingSystem.IsWindows() ? "win-" : OperatingSystem.IsMacOS() ? "osx-" : "linux-") +
        RuntimeInformation.ProcessArchitecture.ToString().ToLowerInvariant();

    public static bool NetworkReachable => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Opens an http or https address in the browser; anything else is refused.</summary>
    public static bool OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme is not ("http" or "https"))
        {
            Log.Warning($"not a web address: {address}");
            return false;
        }
        return Open(uri.AbsoluteUri, uri.Host);
    }

    /// <summary>Opens the folder in which a file lies.</summary>
    public static bool ShowFile(string path)
    {
        string folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        return Open(folder, folder);
    }

    /// <param name="name">For the log: an address may hold secrets.</param>
    private static bool Open(string target, string name)
    {
        try
        {
            using var program = Process.Start(new ProcessStartInfo(target) { UseShellExecute = true });
            return true;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Warning($"no program to open {name}: {e.Message}");
            return false;
        }
    }

    /// <summary>The screen neither dims nor sleeps while the program runs. Elsewhere than on Windows a helper of the system sees to it.</summary>
    public static void KeepScreenOn()
    {
        string id = Environment.ProcessId.ToString(System.Globalization.CultureInfo.InvariantCulture);
        string[] untilTheEnd = ["tail", "--pid=" + id, "-f", "/dev/null"];
        if (OperatingSystem.IsWindows())
            _ = SetThreadExecutionState(UntilTheEnd | DisplayRequired);
        else if (OperatingSystem.IsMacOS())
            Run("caffeinate", "-d", "-w", id);
        else if (!Run("gnome-session-inhibit", ["--inhibit", "idle", .. untilTheEnd]))
            Run("systemd-inhibit", ["--what=idle", .. untilTheEnd]);
    }

    /// <summary>False where there is no such program.</summary>
    private static bool Run(string program, params string[] arguments)
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardError = true, RedirectStandardOutput = true });
            return true;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            return false;
        }
    }

    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint state);
}
