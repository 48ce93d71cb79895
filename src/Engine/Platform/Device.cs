using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>The machine that the program runs on.</summary>
public static class Device
{
    public static string Name => Environment.MachineName;

    public static bool NetworkReachable => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Opens an http or https address in the browser; anything else is refused.</summary>
    public static bool OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            Log.Warning($"not a web address: {address}");
            return false;
        }
        try
        {
            using var browser = Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true });
            return true;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Warning($"no browser to open {uri.Host}: {e.Message}");
            return false;
        }
    }
}
