namespace Ombrel.Base;

/// <summary>Files that an update has put over those that came with the program. Whoever reads content asks here first.</summary>
public abstract class ContentOverlay
{
    /// <summary>None as long as the program runs with its own files.</summary>
    public static ContentOverlay? Current { get; set; }

    /// <summary>Of all its files but the scripts, as they are written.</summary>
    public abstract IEnumerable<string> Addresses { get; }

    /// <summary>The address belongs to the update, whether its file can be read or not.</summary>
    public abstract bool Has(string address);

    /// <summary>None when the file is missing or broken.</summary>
    public abstract byte[]? Read(string address);
}
