namespace Ombrel.Engine;

public enum CanvasMode
{
    /// <summary>Fills the window and lies over everything that cameras draw. World places are pixels of the window.</summary>
    Overlay,

    /// <summary>Fills the view of its camera and is sorted among the other things that this camera draws.</summary>
    Camera,

    /// <summary>Stands in the world where its transform says.</summary>
    World,
}
