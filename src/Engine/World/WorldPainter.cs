/*
 * Renders the registered renderers for each camera. Draw sets the target and matrix, Collect picks
 * and sorts the visible renderers, and DrawItems calls each one's Draw, which comes back through
 * AddRect or AddQuad to fill a shared vertex buffer. That buffer goes to the graphics when texture
 * or material changes, when it is full, or on Flush. If the camera has post effects, the scene is
 * drawn into an intermediate picture and passed through them into the camera's target. Camera,
 * graphics, matrix and batch are fields reused from camera to camera, so one must be finished
 * before the next begins.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Draws what one camera sees, back to front, in as few batches as its textures allow.</summary>
public sealed class WorldPainter
{
    private const int MaxQuads = 2048;

    /// <summary>
    /// Holds no drawing order, since Remove reshuffles it; each renderer keeps its index here in
    /// PainterSlot.
    /// </summary>
    private static readonly List<Renderer> Renderers = [];
    private static readonly WorldPainter Shared = new();
    private static readonly Comparison<Item> BackToFront = Item.Compare;

    private readonly Vertex[] _corners = new Vertex[MaxQuads * 4];
    private readonly List<Item> _items = [];
    private readonly Texture?[] _screens = new Texture?[2];
    private IGraphics? _screensOwner;
    private Matrix4x4 _worldToScreen;
    private Texture? _texture;
    private Material? _material;
    /// <summary>
    /// Counts corners, not quads, and grows by 4, so it meets the buffer's length exactly when
    /// full.
    /// </summary>
    private int _used;

    public Camera Camera { get; private set; } = null!;

    public IGraphics Graphics { get; private set; } = null!;

    /// <summary>World to pixels of the current target; z is the distance along the camera's axis.</summary>
    public ref readonly Matrix4x4 WorldToScreen => ref _worldToScreen;

    /// <summary>
    /// A picture 1080 pixels high with an orthographic size of 5 gives 108.
    /// </summary>
    public float PixelsPerUnit => Camera.PixelHeight / (2f * Camera.OrthographicSize);

    /// <summary>Things drawn for the last camera.</summary>

    /// <summary>All running cameras in their order, each into its own target.</summary>
    public static void DrawCameras(IGraphics graphics)
    {
        IReadOnlyList<Camera> cameras = Camera.All;
        for (int i = 0; i < cameras.Count; i++)
            Shared.Draw(cameras[i], graphics);
    }

    /// <summary>One camera now, into its target.</summary>

    public Vector2 ToScreen(Vector3 world)
    {
        var point = Vector3.Transform(world, _worldToScreen);
        return new(point.X, point.Y);
    }

    /// <summary>Brings the x-y plane of an object to pixels, for <see cref="IGraphics.Transform"/>.</summary>
    public Matrix3x2 PlaneToScreen(in Matrix4x4 localToWorld)
    {
        Matrix4x4 m = localToWorld * _worldToScreen;
        // Drops the third row and column: points of the plane have z = 0, and depth is not needed
        // for pixels.
        return new(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);
    }

    /// <summary>Room for the four corners of a quad in pixels: lower left, upper left, upper right, lower right.</summary>
    public Span<Vertex> AddQuad(Texture texture, Material? material)
    {
        // Only neighbours in drawing order share a batch; merging others would break the back to
        // front order.
        if (texture != _texture || material != _material || _used == _corners.Length)
        {
            Flush();
            _texture = texture;
            _material = material;
        }
        _used += 4;
        // The corners still hold earlier values, so the caller must write all four, and do so
        // before adding or flushing again.
        return _corners.AsSpan(_used - 4, 4);
    }

    /// <summary>A rectangle of the object's x-y plane.</summary>
    public void AddRect(Texture texture, Material? material, in Matrix4x4 localToWorld, Rect area, Rect uv, uint color, Vector3 effect)
    {
        Matrix3x2 plane = PlaneToScreen(localToWorld);
        var origin = new Vector2(
            area.X * plane.M11 + area.Y * plane.M21 + plane.M31,
            area.X * plane.M12 + area.Y * plane.M22 + plane.M32);
        // Edges are directions, so they take the scale and rotation but not the offset.
        Vector2 right = new Vector2(plane.M11, plane.M12) * area.Width, up = new Vector2(plane.M21, plane.M22) * area.Height;
        Span<Vertex> quad = AddQuad(texture, material);
        quad[0] = new(origin, uv.Min, color, effect);
        quad[1] = new(origin + up, new(uv.X, uv.YMax), color, effect);
        quad[2] = new(origin + up + right, uv.Max, color, effect);
        quad[3] = new(origin + right, new(uv.XMax, uv.Y), color, effect);
    }

    /// <summary>Hands over what was added, so that the caller can draw by <see cref="Graphics"/> itself.</summary>
    public void Flush()
    {
        // Callers drawing by Graphics must come here first, or quads added earlier would land on
        // top of their drawing.
        if (_used == 0)
            return;
        Graphics.Material = _material;
        Graphics.DrawQuads(_texture!, _corners.AsSpan(0, _used));
        _used = 0;
    }

    internal static void Add(Renderer renderer)
    {
        renderer.PainterSlot = Renderers.Count;
        Renderers.Add(renderer);
    }

    /// <summary>
    /// Fills the gap with the last renderer instead of shifting the rest: removing slot 0 of three
    /// moves slot 2 to 0. The renderer must be in the list. Its own slot is reset last, which also
    /// holds when it is itself the last one.
    /// </summary>
    internal static void Remove(Renderer renderer)
    {
        Renderer last = Renderers[^1];
        Renderers[renderer.PainterSlot] = last;
        last.PainterSlot = renderer.PainterSlot;
        Renderers.RemoveAt(Renderers.Count - 1);
        renderer.PainterSlot = -1;
    }

    private void Draw(Camera camera, IGraphics graphics)
    {
        (Camera, Graphics) = (camera, graphics);
        Camera.Current = camera;
        _worldToScreen = camera.WorldToScreen;
        bool hasEffects = camera.PostEffects.Count > 0;
        graphics.SetTarget(hasEffects ? Screen(0) : camera.Target);
        // The intermediate picture is reused and would still show earlier content. Without effects
        // or a background, the target keeps what it has.
        if (hasEffects && camera.Background == null)
            graphics.Clear(Color.Clear);
        if (camera.Background is { } background)
            graphics.Clear(background);

        Collect();
        DrawItems();
        if (hasEffects)
            RunPostEffects();
        graphics.Material = null;
        graphics.SetTarget(null);
        Camera.Current = null;
    }

    private void Collect()
    {
        _items.Clear();
        for (int i = 0; i < Renderers.Count; i++)
        {
            Renderer renderer = Renderers[i];
            // A renderer that throws is switched off alone, and the others are still drawn.
            try
            {
                if (!Camera.Sees(renderer.SceneObject.Layer) || !IsInView(renderer.Bounds))
                    continue;
                var item = new Item(renderer, Distance(renderer.SortPoint));
                // Must happen before the item is added, because the list stores a copy of the
                // struct.
                if (SortingGroup.Around(renderer) is { } group)
                    item.PutInto(group, Distance(group.Transform.Position));
                _items.Add(item);
            }
            catch (Exception error)
            {
                SwitchOff(renderer, error);
            }
        }
        System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_items).Sort(BackToFront);
    }

    private void DrawItems()
    {
        foreach (Item item in _items)
        {
            try
            {
                item.Renderer.Draw(this);
            }
            catch (Exception error)
            {
                SwitchOff(item.Renderer, error);
            }
        }
        // Sends the last batch while the scene's target is still set.
        Flush();
    }

    private static void SwitchOff(Renderer renderer, Exception error)
    {
        Log.Error($"{renderer.GetType().Name} on {renderer.SceneObject.Path} cannot be drawn and is switched off: {error}");
        renderer.Enabled = false;
    }

    /// <summary>
    /// Just the z of the transformed point, enough for sorting.
    /// </summary>
    private float Distance(Vector3 world) =>
        world.X * _worldToScreen.M13 + world.Y * _worldToScreen.M23 + world.Z * _worldToScreen.M33 + _worldToScreen.M43;

    /// <summary>
    /// Projects the box to a pixel rectangle around its centre; absolute matrix entries give the
    /// half extents under any rotation. At 100 pixels per unit, an unrotated box 2 wide reaches 100
    /// pixels either way, so a centre at x = -80 is in view and one at -120 is not. Depth is not
    /// tested.
    /// </summary>
    private bool IsInView(in Bounds bounds)
    {
        var center = Vector3.Transform(bounds.Center, _worldToScreen);
        Vector3 half = bounds.Size * 0.5f;
        float halfWidth = MathF.Abs(_worldToScreen.M11) * half.X + MathF.Abs(_worldToScreen.M21) * half.Y + MathF.Abs(_worldToScreen.M31) * half.Z;
        float halfHeight = MathF.Abs(_worldToScreen.M12) * half.X + MathF.Abs(_worldToScreen.M22) * half.Y + MathF.Abs(_worldToScreen.M32) * half.Z;
        return center.X + halfWidth >= 0 && center.X - halfWidth <= Camera.PixelWidth
            && center.Y + halfHeight >= 0 && center.Y - halfHeight <= Camera.PixelHeight;
    }

    /// <summary>Each effect reads what the one before it drew; the last draws into the camera's target.</summary>
    private void RunPostEffects()
    {
        // The two pictures swap roles after each effect. Three effects run from 0 to 1, from 1 to
        // 0, then from 0 into the camera's target.
        int source = 0;
        for (int i = 0; i < Camera.PostEffects.Count; i++)
        {
            bool isLast = i == Camera.PostEffects.Count - 1;
            Graphics.SetTarget(isLast ? Camera.Target : Screen(1 - source));
            if (!isLast)
                Graphics.Clear(Color.Clear);
            // An effect that returns false has its source copied on unchanged, so the chain does
            // not lose the picture.
            if (!Camera.PostEffects[i].Draw(Graphics, Screen(source)))
                DrawWhole(Screen(source));
            source = 1 - source;
        }
    }

    private void DrawWhole(Texture source)
    {
        Graphics.Material = null;
        Graphics.DrawRect(source, new(0, 0, Camera.PixelWidth, Camera.PixelHeight), Color.White);
    }

    private Texture Screen(int index)
    {
        // Textures end with the window that made them.
        if (_screensOwner != Graphics)
            Array.Clear(_screens);
        _screensOwner = Graphics;
        // Kept only while it is unreleased and fits the camera's pixel size; otherwise it is
        // disposed and made anew.
        if (_screens[index] is { Released: false } screen && screen.Width == Camera.PixelWidth && screen.Height == Camera.PixelHeight)
            return screen;
        _screens[index]?.Dispose();
        return _screens[index] = Graphics.CreateTarget($"camera picture {index}", Camera.PixelWidth, Camera.PixelHeight);
    }

    private struct Item(Renderer renderer, float distance)
    {
        public readonly Renderer Renderer = renderer;
        private Place _place = new(renderer.SortingLayer, renderer.SortingOrder, distance, renderer.InstanceId);
        /// <summary>
        /// Stays default outside a group, where it decides nothing unless the outer places are
        /// equal.
        /// </summary>
        private Place _placeInGroup;

        public void PutInto(SortingGroup group, float groupDistance)
        {
            // The own place is saved before the group's overwrites it. Members of one group then
            // tie on the outer place and stay together.
            _placeInGroup = _place;
            _place = new(group.SortingLayer, group.SortingOrder, groupDistance, group.InstanceId);
        }

        private readonly struct Place(int layer, int order, float distance, int age)
        {
            /// <summary>
            /// Layer outweighs any order, even a negative one: layer 1 with order -5 gives
            /// 4294967291, above the 2147483647 that layer 0 can reach.
            /// </summary>
            private readonly long _order = ((long)layer << 32) + order;
            private readonly float _distance = distance;
            private readonly int _age = age;

            public int CompareTo(in Place other)
            {
                if (_order != other._order)
                    return _order < other._order ? -1 : 1;
                // The greater distance comes first, so nearer things cover it; equal distances
                // fall to the lower instance id.
                if (_distance != other._distance)
                    return _distance > other._distance ? -1 : 1;
                return _age.CompareTo(other._age);
            }
        }

        public static int Compare(Item a, Item b)
        {
            int outer = a._place.CompareTo(b._place);
            return outer != 0 ? outer : a._placeInGroup.CompareTo(b._placeInGroup);
        }
    }
}
