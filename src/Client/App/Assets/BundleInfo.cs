namespace ClientOnly.Assets;

/// <summary>How the opening of a bundle went.</summary>
public sealed class BundleInfo
{
    public AssetBundle? Bundle { get; set; }

    public bool IsFailed { get; set; }

    public string Error { get; set; } = "";
}
