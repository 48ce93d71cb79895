namespace Assets.Scripts.Downloader;

/// <summary>The modules of the running program. An answer of 0 means that it worked.</summary>
public interface ICodeModules
{
    int LoadOriginal(string module);

    /// <summary>The functions that the difference names run from the new code, all others as before.</summary>
    int LoadUpdated(string module, byte[] code, byte[] difference);
}
