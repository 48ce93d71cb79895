using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// Something that a canvas draws, in the order of the tree: parents first, then their children. Without a canvas above it,
/// it isn't seen.
/// </summary>
public abstract class Graphic : RectComponent
{
    private Canvas? _canvas;
    private int _canvasVersion = -1;
    private TweenHandle? _fade;

    /// <summary>What the canvas knew of this at its last look.</summary>
    internal int SeenVersion = -1;
    internal float SeenAlpha;

    /// <summary>Around the rectangle, in the plane of the canvas, as long as <see cref="SeenVersion"/> holds.</summary>
    internal Rect PlaneArea;

    /// <summary>Pixels for one unit of the canvas.</summary>
    internal float PixelScale = 1f;
    internal Vector2 MeshSize;
    internal bool MeshDirty = true, LookDirty = true;
    internal readonly GraphicMesh Mesh = new();

    [Stored]
    public Color Color
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkMeshDirty();
        }
    } = Color.White;

    /// <summary>Pointers stop here; off, they reach what lies behind.</summary>
    [Stored] public bool RaycastTarget { get; set; } = true;

    /// <summary>null is the built-in one.</summary>
    [Stored]
    public virtual Material? Material
    {
        get;
        set
        {
            field = value;
            LookDirty = true;
        }
    }

    /// <summary>For the shader: grey, blend to white and additive drawing from 0 to 1, unless the material reads it otherwise.</summary>
    public Vector3 Effect
    {
        get;
        set
        {
            field = value;
            LookDirty = true;
        }
    }

    /// <summary>Multiplies the colour without changing it; buttons and cross-fades use it.</summary>
    public Color Tint
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            LookDirty = true;
        }
    } = Color.White;

    /// <summary>The picture that fills the rectangle, unless the mesh is made otherwise.</summary>
    public virtual Texture? MainTexture => null;

    /// <summary>The nearest canvas upward.</summary>
    public Canvas? Canvas
    {
        get
        {
            if (_canvasVersion != CanvasTree.Version)
            {
                _canvas = SceneObject.GetComponentInParent<Canvas>();
                _canvasVersion = CanvasTree.Version;
            }
            return _canvas;
        }
    }

    /// <summary>The mesh is made anew before the next frame is drawn.</summary>
    public virtual void MarkMeshDirty() => MeshDirty = true;

    /// <summary>The wished size may have changed.</summary>
    public virtual void MarkLayoutDirty()
    {
        if (IsRunning)
            CanvasLayout.MarkDirty(RectTransform);
    }

    public void MarkDirty()
    {
        MarkMeshDirty();
        MarkLayoutDirty();
    }

    /// <summary>Gives the rectangle the size of its picture.</summary>
    public virtual void SetNativeSize()
    {
        if (MainTexture is { } texture)
            SetSize(new(texture.Width, texture.Height));
    }

    public virtual void CrossFadeAlpha(float alpha, float seconds, bool ignoreTimeScale)
    {
        FadeTint(Tint.WithAlpha(alpha), seconds, ignoreTimeScale);
    }

    internal void FadeTint(Color tint, float seconds, bool ignoreTimeScale = true)
    {
        _fade?.Kill();
        _fade = null;
        if (tint == Tint)
            return;
        if (seconds <= 0f)
            Tint = tint;
        else
            _fade = Tweens.Value(() => Tint, value => Tint = value, tint, seconds).SetEase(Ease.Linear).SetUnscaled(ignoreTimeScale);
    }

    /// <summary>Adds the quads. As it stands here: the whole rectangle with <see cref="MainTexture"/>.</summary>
    protected virtual void BuildMesh(GraphicMesh mesh)
    {
        mesh.Texture = MainTexture;
        mesh.AddQuad(RectTransform.Rect, new(0, 0, 1, 1), Color.Packed);
    }

    /// <summary>The material with which the canvas draws this.</summary>
    protected virtual Material? ChooseMaterial(Material? material) => material;

    internal Material? DrawnMaterial => ChooseMaterial(Material);

    /// <summary>Characters look best on whole pixels.</summary>
    internal virtual bool SnapsToPixels => false;

    internal void RebuildMesh()
    {
        MeshDirty = false;
        MeshSize = RectTransform.Rect.Size;
        Mesh.Clear();
        BuildMesh(Mesh);
        IReadOnlyList<Component> components = SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is IMeshEffect effect && components[i].IsRunning)
                effect.Change(Mesh);
        }
    }

    private protected void SetSize(Vector2 size)
    {
        RectTransform.AnchorMax = RectTransform.AnchorMin;
        RectTransform.SizeDelta = size;
        MarkDirty();
    }

    private protected override void OnRunningChanged(bool running)
    {
        CanvasTree.MarkChanged();
        if (running)
            MarkMeshDirty();
        CanvasLayout.MarkDirty(RectTransform);
    }
}
