using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// Draws the graphics below it. The outermost one has the size of the design, 1080 wide or 1920 high, whichever fits the
/// window whole; a canvas below another is drawn in its place of the tree unless it overrides the sorting.
/// </summary>
public sealed class Canvas : RectComponent
{
    public static readonly Vector2 DesignSize = new(1080, 1920);

    private static readonly List<Canvas> Running = [];

    private readonly CanvasPicture _picture;
    private readonly CanvasRenderer _renderer;
    private int _outerVersion = -1;
    private Canvas? _outer;
    private RectPlace? _ownPlace;
    private float _scale = 1f;

    public Canvas()
    {
        _picture = new(this);
        _renderer = new(this, _picture);
    }

    /// <summary>Only the outermost canvas has a mode of its own.</summary>
    [Stored]
    public CanvasMode Mode
    {
        get => Outermost == this ? field : Outermost.Mode;
        set
        {
            if (field == value)
                return;
            field = value;
            if (value == CanvasMode.World)
            {
                _scale = 1f;
                _ownPlace?.Restore(RectTransform);
            }
            Fit();
        }
    }

    [Stored] public int SortingOrder { get; set; }

    /// <summary>One of <see cref="SortingLayers"/>.</summary>
    public int SortingLayer { get; set; }

    [Stored]
    public string SortingLayerName
    {
        get => SortingLayers.NameOf(SortingLayer);
        set => SortingLayer = SortingLayers.NumberOf(value);
    }

    /// <summary>A canvas below another is sorted by its own order instead of being drawn with it.</summary>
    [Stored]
    public bool OverrideSorting
    {
        get;
        set
        {
            field = value;
            CanvasTree.MarkChanged();
        }
    }

    /// <summary>Draws it in mode <see cref="CanvasMode.Camera"/>; in the world, pointers are seen through it.</summary>
    [Stored]
    public Camera? Camera
    {
        get;
        set
        {
            field = value;
            Fit();
        }
    }

    /// <summary>How far before its camera it stands.</summary>
    [Stored] public float PlaneDistance { get; set; } = 100f;

    /// <summary>Off: nothing on it takes pointers.</summary>
    [Stored] public bool TakesPointers { get; set; } = true;

    /// <summary>Pixels of the window for one unit of the design; 1 in the world.</summary>
    public float ScaleFactor => Outermost._scale;

    /// <summary>The camera through which pointers meet it; null when its places are pixels of the window.</summary>
    public Camera? EventCamera => Mode switch
    {
        CanvasMode.Overlay => null,
        CanvasMode.Camera => Outermost.Camera.Alive() ? Outermost.Camera : null,
        _ => Outermost.Camera.Alive() ? Outermost.Camera : Engine.Camera.Main,
    };

    public Canvas Outermost => Outer == null ? this : Outer.Outermost;

    /// <summary>It isn't drawn with the canvas above it.</summary>
    internal bool StandsAlone => OverrideSorting || Outer == null;

    internal static IReadOnlyList<Canvas> All => Running;

    internal CanvasPicture Picture => _picture;

    /// <summary>Sizes, layouts and meshes as everybody left them; happens by itself before each frame is drawn.</summary>
    public static void UpdateAll()
    {
        for (int i = 0; i < Running.Count; i++)
            Running[i].Fit();
        CanvasLayout.Update();
        for (int i = 0; i < Running.Count; i++)
        {
            if (Running[i].StandsAlone)
                Running[i]._picture.Update();
        }
    }

    /// <summary>What isn't seen is made anew anyway when it comes back.</summary>
    internal static void MarkTextsDirty()
    {
        foreach (Canvas canvas in Running)
        {
            foreach (Label label in canvas.SceneObject.GetComponentsInChildren<Label>())
                label.MarkDirty();
        }
    }

    internal static void DrawOverlays(IGraphics graphics)
    {
        CanvasOrder.Sort(Running);
        for (int i = 0; i < Running.Count; i++)
        {
            if (Running[i].StandsAlone && Running[i].IsOverlay)
                Running[i]._picture.Draw(graphics, Matrix3x2.Identity);
        }
    }

    /// <summary>A canvas whose camera is missing lies over the window.</summary>
    internal bool IsOverlay => Mode == CanvasMode.Overlay || (Mode == CanvasMode.Camera && !Outermost.Camera.Alive());

    private Canvas? Outer
    {
        get
        {
            if (_outerVersion != CanvasTree.Version || (_outer != null && !_outer.IsRunning))
            {
                _outer = Transform.Parent?.SceneObject.GetComponentInParent<Canvas>();
                _outerVersion = CanvasTree.Version;
            }
            return _outer;
        }
    }

    /// <summary>Lays the outermost canvas over the window or its camera's view.</summary>
    private void Fit()
    {
        if (!IsRunning || Outer != null || Mode == CanvasMode.World)
            return;
        bool overlay = IsOverlay;
        Vector2 pixels = overlay ? new Vector2(Platform.Window.Width, Platform.Window.Height) : new(Camera!.PixelWidth, Camera.PixelHeight);
        pixels = Vector2.Max(pixels, Vector2.One);
        _scale = Math.Min(pixels.X / DesignSize.X, pixels.Y / DesignSize.Y);
        var place = new Vector3(pixels / 2, 0);
        Quaternion rotation = Quaternion.Identity;
        float unit = _scale;
        if (!overlay)
        {
            rotation = Camera!.Transform.Rotation;
            place = Camera.Transform.Position + Camera.Transform.Forward * PlaneDistance;
            unit *= 2f * Camera.OrthographicSize / pixels.Y;
        }
        Place(place, rotation, unit, pixels / _scale);
    }

    private void Place(Vector3 position, Quaternion rotation, float scale, Vector2 size)
    {
        RectTransform rect = RectTransform;
        _ownPlace ??= new(rect);
        if (rect.Pivot != new Vector2(0.5f))
            rect.Pivot = new(0.5f);
        if (rect.AnchorMin != rect.AnchorMax)
            rect.AnchorMin = rect.AnchorMax = new(0.5f);
        if (Vector2.DistanceSquared(rect.SizeDelta, size) > 1e-6f)
            rect.SizeDelta = size;
        if (MathF.Abs(Quaternion.Dot(rect.Rotation, rotation)) < 0.9999999f)
            rect.Rotation = rotation;
        Vector3 outer = rect.Parent?.LossyScale ?? Vector3.One;
        Vector3 wanted = new Vector3(scale) / Vector3.Max(outer, new(1e-6f));
        if (Vector3.DistanceSquared(rect.LocalScale, wanted) > 1e-12f * wanted.LengthSquared())
            rect.LocalScale = wanted;
        if (Vector3.DistanceSquared(rect.Position, position) > 1e-8f)
            rect.Position = position;
    }

    private protected override void OnRunningChanged(bool running)
    {
        CanvasTree.MarkChanged();
        if (running)
        {
            Running.Add(this);
            _renderer.SceneObject = SceneObject;
            WorldPainter.Add(_renderer);
            Fit();
        }
        else
        {
            Running.Remove(this);
            WorldPainter.Remove(_renderer);
        }
    }
}
