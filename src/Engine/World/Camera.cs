using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// Sees the world along its own z axis, without perspective. Screen points are pixels from the lower left of the
/// window, with the distance along the axis as z.
/// </summary>
public sealed class Camera : Component
{
    private static readonly List<Camera> Cameras = [];

    private readonly List<IPostEffect> _postEffects = [];
    private Matrix4x4 _worldToView;
    private int _viewVersion = -1;

    /// <summary>The first running one whose tag is "MainCamera", else the first running one.</summary>
    public static Camera? Main
    {
        get
        {
            foreach (Camera camera in Cameras)
            {
                if (camera.SceneObject.Tag == "MainCamera")
                    return camera;
            }
            return Cameras.Count > 0 ? Cameras[0] : null;
        }
    }

    /// <summary>The one that draws right now.</summary>
    public static Camera? Current { get; internal set; }

    /// <summary>All running cameras in the order in which they draw.</summary>
    public static IReadOnlyList<Camera> All => Cameras;

    /// <summary>Half the height of the view in world units.</summary>
    [Stored] public float OrthographicSize { get; set; } = 5f;

    /// <summary>Kept for those who animate it; a view without perspective does not change.</summary>
    [Stored] public float FieldOfView { get; set; } = 60f;

    /// <summary>Cameras with a lower order draw first.</summary>
    [Stored]
    public int Order
    {
        get;
        set
        {
            field = value;
            if (Cameras.Remove(this))
                Insert();
        }
    }

    /// <summary>One bit for each layer it draws.</summary>
    [Stored] public int CullingMask { get; set; } = ~0;

    /// <summary>Fills the view first; null draws over what is there.</summary>
    [Stored] public Color? Background { get; set; }

    /// <summary>Where it draws; null is the window.</summary>
    public Texture? Target { get; set; }

    /// <summary>Width of the view by its height.</summary>
    public float Aspect => (float)PixelWidth / PixelHeight;

    public int PixelWidth => Math.Max(1, Target?.Width ?? Platform.Window.Width);

    public int PixelHeight => Math.Max(1, Target?.Height ?? Platform.Window.Height);

    public IReadOnlyList<IPostEffect> PostEffects => _postEffects;

    /// <summary>Effects run in the order in which they were added.</summary>
    public void AddPostEffect(IPostEffect effect) => _postEffects.Add(effect ?? throw new ArgumentNullException(nameof(effect)));

    public void RemovePostEffect(IPostEffect effect) => _postEffects.Remove(effect);

    public bool Sees(int layer) => (CullingMask & 1 << layer) != 0;

    /// <summary>World to (right, up, along the axis), in world units from the camera.</summary>
    public ref readonly Matrix4x4 WorldToView
    {
        get
        {
            Vector3 position = Transform.Position;
            if (_viewVersion != Transform.Version)
            {
                Quaternion rotation = Transform.Rotation;
                _worldToView = Matrix4x4.CreateTranslation(-position) *
                    Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(rotation));
                _viewVersion = Transform.Version;
            }
            return ref _worldToView;
        }
    }

    /// <summary>World to (pixels right, pixels up, world units along the axis).</summary>
    public Matrix4x4 WorldToScreen
    {
        get
        {
            float scale = PixelHeight / (2f * OrthographicSize);
            return WorldToView * Matrix4x4.CreateScale(scale, scale, 1f) *
                Matrix4x4.CreateTranslation(PixelWidth * 0.5f, PixelHeight * 0.5f, 0f);
        }
    }

    public Vector3 WorldToScreenPoint(Vector3 world) => Vector3.Transform(world, WorldToScreen);

    public Vector3 ScreenToWorldPoint(Vector3 screen) =>
        Matrix4x4.Invert(WorldToScreen, out Matrix4x4 inverse) ? Vector3.Transform(screen, inverse) : Transform.Position;

    public Vector3 ScreenToWorldPoint(Vector2 screen) => ScreenToWorldPoint(new Vector3(screen, 0f));

    /// <summary>(0, 0) at the lower left of the view and (1, 1) at its upper right.</summary>
    public Vector3 WorldToViewportPoint(Vector3 world) =>
        WorldToScreenPoint(world) / new Vector3(PixelWidth, PixelHeight, 1f);

    private protected override void OnRunningChanged(bool running)
    {
        if (running)
            Insert();
        else
            Cameras.Remove(this);
    }

    private void Insert()
    {
        int place = Cameras.Count;
        while (place > 0 && Cameras[place - 1].Order > Order)
            place--;
        Cameras.Insert(place, this);
    }
}
