using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>The machine that the program runs on.</summary>
public static class Device
{
    public static string Name => Environment.MachineName;

    /// <summary>System and processor: "linux-x64", "win-arm64". Programs and libraries for one don't run on another.</summary>
    public static string Kind { get; } =
        (OperatingSystem.IsWindows() ? "win-" : OperatingSystem.IsMacOS() ? "osx-" : "linux-") +
        RuntimeInformation.ProcessArchitecture.ToString().ToLowerInvariant();

    public static bool NetworkReachable => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Opens an http or https address in the browser; anything else is refused.</summary>
    public static bool OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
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
}
