using System.Reflection;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>Finds the program's native libraries: its own, unless a folder is named that has newer ones.</summary>
public static class NativeLibraries
{
    private static string? _folder;

    /// <summary>Something was taken from that folder.</summary>
    public static bool ArePatched { get; private set; }

    /// <summary>Must come before the first call of a native library.</summary>
    /// <param name="callers">The modules that call them.</param>
    public static void TakeFrom(string folder, params string[] callers)
    {
        _folder = folder;
        foreach (string caller in callers)
            NativeLibrary.SetDllImportResolver(Assembly.Load(caller), static (name, _, _) => FindNewer(name));
    }

    /// <summary>The one that the module calls.</summary>
    public static nint Load(string name, Assembly caller) =>
        FindNewer(name) is var newer && newer != 0 ? newer : NativeLibrary.Load(name, caller, null);

    public static string FileOf(string name) =>
        OperatingSystem.IsWindows() ? name + ".dll" : OperatingSystem.IsMacOS() ? $"lib{name}.dylib" : $"lib{name}.so";

    private static nint FindNewer(string name)
    {
        if (_folder == null || !NativeLibrary.TryLoad(Path.Combine(_folder, FileOf(name)), out nint library))
            return 0;
        ArePatched = true;
        return library;
    }
}
