namespace ClientOnly.Assets;

/// <summary>An asset on its way out of its bundle.</summary>
public sealed class AssetReading : IPending
{
    public bool IsDone { get; private set; }

    /// <summary>None when the bundle lacks it.</summary>
    public object? Asset { get; private set; }

    public static AssetReading Done(object? asset)
    {
        var reading = new AssetReading();
        reading.Finish(asset);
        return reading;
    }

    public void Finish(object? asset) => (Asset, IsDone) = (asset, true);
}
