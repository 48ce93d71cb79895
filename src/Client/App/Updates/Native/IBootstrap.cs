namespace ClientOnly.App;

/// <summary>Whatever loads the program's native libraries before the program itself runs.</summary>
public interface IBootstrap
{
    /// <summary>System and processor, as the names of library archives have them.</summary>
    string ArchAbi { get; }

    /// <summary>This process has taken libraries from a patch.</summary>
    bool IsUsingPatch { get; }

    /// <summary>Takes the libraries of a folder from the next start on. The answer is what went wrong, or none.</summary>
    string? UseDataDir(string dataPath);
}
