using CSCommon.Common;

namespace ClientOnly.Tools;

/// <summary>Shows two rectangles of the collision test on the ground.</summary>
public sealed class ObbPainter : Component
{
    private static ObbPainter? _instance;

    private Transform _obbA = null!, _obbB = null!;

    public static ObbPainter Instance =>
        _instance.Alive() ? _instance : _instance = new SceneObject("OBBPainter").AddComponent<ObbPainter>();

    public void Show(Obb a, Obb b)
    {
        Place(_obbA, a);
        Place(_obbB, b);
    }

    protected override void OnCreated()
    {
        _obbA = AddSquare(Color.Red);
        _obbB = AddSquare(Color.Blue);
    }

    private Transform AddSquare(Color color)
    {
        MeshRenderer square = new SceneObject("Obb", Transform) { Layer = Config.LayerScene }.AddComponent<MeshRenderer>();
        square.Mesh = new();
        square.Mesh.Positions.AddRange([new(-0.5f, 0f, -0.5f), new(-0.5f, 0f, 0.5f), new(0.5f, 0f, 0.5f), new(0.5f, 0f, -0.5f)]);
        square.Mesh.Indices.AddRange([0, 1, 2, 0, 2, 3]);
        square.Color = color.WithAlpha(0.5f);
        square.SortingOrder = short.MaxValue;
        return square.Transform;
    }

    private static void Place(Transform square, Obb box)
    {
        square.Position = new(box.Center.x, 0f, box.Center.y);
        square.EulerAngles = new(0f, -float.RadiansToDegrees(box.Radians), 0f);
        square.LocalScale = new(box.Width, 1f, box.Height);
    }
}
