namespace Ombrel.Engine;

/// <summary>Changes the whole picture of a camera after everything else was drawn.</summary>
public interface IPostEffect
{
    /// <summary>Draws the source over the whole current target; false when it drew nothing.</summary>
    bool Draw(IGraphics graphics, Texture source);
}
