namespace Ombrel.Gallery;

/// <summary>Shows some kinds of things the engine can do. Tests take its picture and look for them.</summary>
public abstract class GalleryPage
{
    public abstract string Name { get; }

    /// <summary>Builds what the page shows.</summary>
    public abstract void Open();

    /// <summary>Takes all of it away again.</summary>
    public abstract void Close();
}
