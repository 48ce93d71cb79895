using System.Reflection;
using System.Reflection.Metadata;

namespace Assets.Scripts.Downloader;

/// <summary>
/// Changes functions by the runtime's own means, which it offers to programs built for debugging and started with
/// DOTNET_MODIFIABLE_ASSEMBLIES=debug. Other programs keep theirs; a new program brings new ones.
/// </summary>
public sealed class RuntimeModules : ICodeModules
{
    public const int NoSuchModule = 1, Unchangeable = 2;

    public int LoadOriginal(string module) => Find(module) != null ? 0 : NoSuchModule;

    public int LoadUpdated(string module, byte[] code, byte[] difference)
    {
        if (Find(module) is not { } assembly)
            return NoSuchModule;
        if (!MetadataUpdater.IsSupported)
            return Unchangeable;
        try
        {
            MetadataUpdater.ApplyUpdate(assembly, difference, code, []);
            return 0;
        }
        catch (Exception error) when (error is InvalidOperationException or NotSupportedException or ArgumentException)
        {
            Log.Error($"{module}: {error.Message}");
            return Unchangeable;
        }
    }

    private static Assembly? Find(string module)
    {
        try
        {
            return Assembly.Load(module);
        }
        catch (Exception error) when (error is IOException or BadImageFormatException)
        {
            return null;
        }
    }
}
