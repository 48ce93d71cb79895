using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// The place of a canvas among the things that cameras draw. It is no component of the object: whoever sorts the renderers
/// of an object sorts its canvas apart from them.
/// </summary>
internal sealed class CanvasRenderer(Canvas canvas, CanvasPicture picture) : Renderer
{
    public override Bounds Bounds
    {
        get
        {
            SortingOrder = canvas.SortingOrder;
            SortingLayer = canvas.SortingLayer;
            return new Bounds(new(picture.Area.Min, 0), new(picture.Area.Max, 0)).Transformed(canvas.Transform.LocalToWorld);
        }
    }

    public override Vector3 SortPoint => canvas.Transform.Position;

    public override void Draw(WorldPainter painter)
    {
        if (canvas.IsOverlay || !canvas.StandsAlone || picture.IsEmpty)
            return;
        if (canvas.Mode == CanvasMode.Camera && canvas.EventCamera != painter.Camera)
            return;
        painter.Flush();
        picture.Draw(painter.Graphics, painter.PlaneToScreen(canvas.Transform.LocalToWorld));
    }
}
