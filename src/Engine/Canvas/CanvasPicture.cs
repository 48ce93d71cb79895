using System.Numerics;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>
/// What a canvas that stands alone draws: its graphics in order, and all their corners in its own plane, made anew only
/// when something changed.
/// </summary>
internal sealed class CanvasPicture(Canvas canvas)
{
    internal enum Step { Graphic, BeginClip, EndClip, BeginMask, UseMask, EndMask }

    /// <param name="IsMaskShape">Drawn to cut, not to be seen.</param>
    internal readonly record struct Element(Step Step, Graphic? Graphic, RectMask? Clip, CanvasGroup? Group, bool IsMaskShape = false);

    private readonly record struct Command(Step Step, Texture? Texture, Material? Material, int First, int Count, Rect Clip);

    private readonly List<Element> _elements = [];
    private readonly List<Command> _commands = [];
    private readonly List<Vertex> _corners = [];
    private int _treeVersion = -1, _composedVersion = -1;
    private float _pixelScale, _planeScale;
    private Vector2 _planeOrigin;
    private IGraphics? _graphics;

    /// <summary>Undermost first.</summary>
    public List<Element> Elements
    {
        get
        {
            Collect();
            return _elements;
        }
    }

    /// <summary>Around everything drawn, in the canvas's own plane.</summary>
    public Rect Area { get; private set; }

    public bool IsEmpty => _corners.Count == 0;

    private bool IsOverlay => canvas.IsOverlay;

    public void Update()
    {
        Collect(); // pointers may have looked at a changed tree before
        bool changed = _composedVersion != _treeVersion;
        _composedVersion = _treeVersion;
        changed |= FollowPixelScale();
        changed |= _graphics != Platform.Graphics;
        Span<Element> elements = CollectionsMarshal.AsSpan(_elements);
        for (int i = 0; i < elements.Length; i++)
        {
            try
            {
                changed |= HasChanged(elements[i]);
            }
            catch (Exception error)
            {
                SwitchOff(elements[i].Graphic!, error);
            }
        }
        if (changed)
            Compose();
    }

    public void Draw(IGraphics graphics, Matrix3x2 planeToScreen)
    {
        if (_graphics != graphics)
            return; // made for another window
        graphics.Transform = planeToScreen;
        Span<Vertex> corners = CollectionsMarshal.AsSpan(_corners);
        foreach (ref readonly Command command in CollectionsMarshal.AsSpan(_commands))
        {
            switch (command.Step)
            {
                case Step.Graphic:
                    if (command.Texture!.Released)
                        break;
                    graphics.Material = command.Material;
                    graphics.DrawQuads(command.Texture, corners.Slice(command.First, command.Count));
                    break;
                case Step.BeginClip: graphics.PushClip(RectGeometry.Transform(command.Clip, planeToScreen)); break;
                case Step.EndClip: graphics.PopClip(); break;
                case Step.BeginMask: graphics.PushMask(); break;
                case Step.UseMask: graphics.UseMask(); break;
                case Step.EndMask: graphics.PopMask(); break;
            }
        }
        graphics.Material = null;
        graphics.Transform = Matrix3x2.Identity;
    }

    private void Collect()
    {
        if (_treeVersion == CanvasTree.Version)
            return;
        _treeVersion = CanvasTree.Version;
        _elements.Clear();
        Collect(canvas.SceneObject, CanvasGroup.Around(canvas.Transform.Parent));
    }

    private void Collect(SceneObject node, CanvasGroup? group)
    {
        Graphic? graphic = null;
        RectMask? clip = null;
        Mask? mask = null;
        IReadOnlyList<Component> components = node.Components;
        for (int i = 0; i < components.Count; i++)
        {
            Component component = components[i];
            if (!component.IsRunning)
                continue;
            switch (component)
            {
                case Graphic found: graphic ??= found; break;
                case Canvas inner when inner != canvas && inner.StandsAlone: return;
                case CanvasGroup found:
                    found.Outer = group;
                    group = found;
                    break;
                case RectMask found: clip = found; break;
                case Mask found: mask = found; break;
            }
        }
        if (mask != null && graphic == null)
            mask = null;
        if (mask != null)
        {
            _elements.Add(new(Step.BeginMask, null, null, null));
            _elements.Add(new(Step.Graphic, graphic, null, null, IsMaskShape: true));
            _elements.Add(new(Step.UseMask, null, null, null));
        }
        if (graphic != null && mask?.ShowsGraphic != false)
            _elements.Add(new(Step.Graphic, graphic, null, group));
        if (clip != null)
            _elements.Add(new(Step.BeginClip, null, clip, null));
        List<Transform> children = node.Transform.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].SceneObject.ActiveInHierarchy)
                Collect(children[i].SceneObject, group);
        }
        if (clip != null)
            _elements.Add(new(Step.EndClip, null, null, null));
        if (mask != null)
            _elements.Add(new(Step.EndMask, null, null, null));
    }

    private bool FollowPixelScale()
    {
        float scale = canvas.Mode == CanvasMode.World ? WorldPixelScale() : canvas.ScaleFactor;
        if (scale == _pixelScale)
            return false;
        _pixelScale = scale;
        return true;
    }

    /// <summary>In steps, so that a camera that zooms doesn't need all characters in every size.</summary>
    private float WorldPixelScale()
    {
        if (canvas.EventCamera is not { } camera)
            return 1f;
        float scale = camera.PixelHeight / (2f * camera.OrthographicSize) * MathF.Abs(canvas.Transform.LossyScale.X);
        return scale <= 0f ? 1f : MathF.Pow(1.25f, MathF.Ceiling(MathF.Log(scale, 1.25f) - 0.01f));
    }

    private static bool HasChanged(in Element element)
    {
        if (element.Clip is { } clip)
            return clip.CheckMoved();
        if (element.Graphic is not { } graphic)
            return false;
        bool changed = graphic.LookDirty | graphic.MeshDirty;
        int version = graphic.Transform.Version;
        if (version != graphic.SeenVersion)
        {
            changed = true;
            graphic.SeenVersion = version;
            if (graphic.RectTransform.Rect.Size != graphic.MeshSize)
                graphic.MarkMeshDirty();
        }
        if (element.Group != null && element.Group.TotalAlpha != graphic.SeenAlpha)
            changed = true;
        return changed;
    }

    private void Compose()
    {
        _graphics = Platform.Graphics;
        _commands.Clear();
        _corners.Clear();
        FindPixels();
        Matrix4x4 worldToPlane = IsOverlay ? Matrix4x4.Identity : canvas.Transform.WorldToLocal;
        for (int i = 0; i < _elements.Count; i++)
        {
            Element element = _elements[i];
            if (element.Graphic is { } graphic)
            {
                try
                {
                    Add(graphic, element, worldToPlane);
                }
                catch (Exception error)
                {
                    SwitchOff(graphic, error);
                }
                continue;
            }
            Rect clip = element.Clip == null ? default : RectGeometry.Transform(element.Clip.ClipRect, Plane(element.Clip.Transform, worldToPlane));
            _commands.Add(new(element.Step, null, null, 0, 0, clip));
        }
        FindArea();
    }

    private void Add(Graphic graphic, in Element element, in Matrix4x4 worldToPlane)
    {
        if (graphic.PixelScale != _pixelScale)
        {
            graphic.PixelScale = _pixelScale;
            graphic.MeshDirty |= graphic.SnapsToPixels;
        }
        if (graphic.MeshDirty)
            graphic.RebuildMesh();
        graphic.LookDirty = false;
        graphic.SeenVersion = graphic.Transform.Version;
        graphic.SeenAlpha = element.Group?.TotalAlpha ?? 1f;
        Color tint = element.IsMaskShape ? Color.White : graphic.Tint with { A = graphic.Tint.A * graphic.SeenAlpha };
        GraphicMesh mesh = graphic.Mesh;
        Matrix3x2 plane = Plane(graphic.Transform, worldToPlane);
        graphic.PlaneArea = RectGeometry.Transform(graphic.RectTransform.Rect, plane);
        if (tint.A <= 0f || mesh.Vertices.Count == 0)
            return;

        int start = _corners.Count;
        CollectionsMarshal.SetCount(_corners, start + mesh.Vertices.Count);
        Span<Vertex> to = CollectionsMarshal.AsSpan(_corners)[start..];
        CollectionsMarshal.AsSpan(mesh.Vertices).CopyTo(to);
        foreach (ref Vertex corner in to)
            corner.Position = Vector2.Transform(corner.Position, plane);
        if (tint != Color.White)
        {
            foreach (ref Vertex corner in to)
                corner.Color = (Color.FromPacked(corner.Color) * tint).Packed;
        }
        if (element.IsMaskShape) // a mask cuts by its picture, however faint it is
        {
            foreach (ref Vertex corner in to)
                corner.Color |= 0xFF000000;
        }
        if (graphic.Effect != Vector3.Zero)
        {
            foreach (ref Vertex corner in to)
                corner.Effect = graphic.Effect;
        }
        bool isPlain = MathF.Abs(plane.M12) < 1e-5f && MathF.Abs(plane.M11 * _planeScale - _pixelScale) < 0.001f;
        if (graphic.SnapsToPixels && isPlain)
            Snap(to);
        AddCommands(mesh, start, graphic.DrawnMaterial);
    }

    private static void SwitchOff(Graphic graphic, Exception error)
    {
        Log.Error($"{graphic.GetType().Name} on {graphic.SceneObject.Path} cannot be drawn and is switched off: {error}");
        graphic.Enabled = false;
    }

    private void AddCommands(GraphicMesh mesh, int start, Material? material)
    {
        for (int i = 0; i < mesh.Parts.Count; i++)
        {
            GraphicMesh.Part part = mesh.Parts[i];
            int end = i + 1 < mesh.Parts.Count ? mesh.Parts[i + 1].First : mesh.Vertices.Count;
            int first = start + part.First, count = end - part.First;
            if (count <= 0)
                continue;
            if (_commands.Count > 0 && _commands[^1] is { Step: Step.Graphic } last && last.Texture == part.Texture
                && last.Material == material && last.First + last.Count == first)
            {
                _commands[^1] = last with { Count = last.Count + count };
            }
            else
            {
                _commands.Add(new(Step.Graphic, part.Texture, material, first, count, default));
            }
        }
    }

    /// <summary>Moves each quad so that its lower left corner lies on a whole pixel.</summary>
    private void Snap(Span<Vertex> corners)
    {
        for (int i = 0; i + 3 < corners.Length; i += 4)
        {
            Vector2 pixel = corners[i].Position * _planeScale + _planeOrigin;
            Vector2 off = (new Vector2(MathF.Round(pixel.X), MathF.Round(pixel.Y)) - pixel) / _planeScale;
            for (int k = i; k < i + 4; k++)
                corners[k].Position += off;
        }
    }

    /// <summary>Where the plane's units lie on the screen; in the world nothing lies on whole pixels.</summary>
    private void FindPixels()
    {
        (_planeScale, _planeOrigin) = (IsOverlay ? 1f : 0f, Vector2.Zero);
        if (IsOverlay || canvas.Mode == CanvasMode.World || canvas.EventCamera is not { } camera)
            return;
        Matrix4x4 m = canvas.Transform.LocalToWorld * camera.WorldToScreen;
        if (MathF.Abs(m.M12) < 1e-4f)
            (_planeScale, _planeOrigin) = (m.M11, new(m.M41, m.M42));
    }

    private static Matrix3x2 Plane(Transform node, in Matrix4x4 worldToPlane)
    {
        Matrix4x4 m = node.LocalToWorld * worldToPlane;
        return new(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);
    }

    private void FindArea()
    {
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (ref readonly Vertex corner in CollectionsMarshal.AsSpan(_corners))
        {
            min = Vector2.Min(min, corner.Position);
            max = Vector2.Max(max, corner.Position);
        }
        Area = _corners.Count == 0 ? default : new(min, max - min);
    }
}
