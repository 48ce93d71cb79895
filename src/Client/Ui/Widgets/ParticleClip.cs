using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Keeps an effect inside the mask around it, such as that of a list, by telling its material where the mask is.</summary>
public sealed class ParticleClip : Component
{
    /// <summary>For materials that have no shader of their own.</summary>
    private const string ClipShader = "Assets/Res/Material/ParticleClip.shader";

    private Material? _mt;
    private RectTransform? _maskRT;
    private ScrollRect? _mScrollRect;

    /// <summary>It has to look in every frame, as no list tells it of moves.</summary>
    private bool _enableUpdate;

    public enum RenderType
    {
        ParticleSystem = 1,
        SpriteRenderer,
        MaskableGraphic,
        MeshRenderer,
    }

    /// <summary>What has the material.</summary>
    [Stored] public RenderType renderType { get; set; } = RenderType.ParticleSystem;

    public void SetRenderType(int type)
    {
        renderType = (RenderType)type;
        if (!IsRunning)
            return;
        OnDisabled();
        OnEnabled();
        SetClip(default);
    }

    /// <param name="shaderName">Its address.</param>
    public void SetShader(string shaderName)
    {
        if (_mt != null)
            _mt.Shader = Content.Load<Shader>(shaderName);
        SetClip(default);
    }

    /// <param name="position">Makes no difference; lists give it.</param>
    public void SetClip(Vector2 position)
    {
        if (_mt == null)
            return;
        if (!_maskRT.Alive())
            _maskRT = SceneObject.GetComponentInParent<Mask>()?.RectTransform ?? SceneObject.GetComponentInParent<RectMask>()?.RectTransform;
        _mt.SetFloat("_ParticleClip", _maskRT == null ? 0f : 1f);
        if (_maskRT == null)
            return;
        Span<Vector3> corners = stackalloc Vector3[4];
        _maskRT.GetWorldCorners(corners);
        _mt.SetFloat("_MinX", corners[0].X);
        _mt.SetFloat("_MinY", corners[0].Y);
        _mt.SetFloat("_MaxX", corners[2].X);
        _mt.SetFloat("_MaxY", corners[2].Y);
        Camera? camera = _maskRT.SceneObject.GetComponentInParent<Canvas>()?.EventCamera;
        Vector2 from = RectGeometry.WorldToScreen(camera, corners[0]), to = RectGeometry.WorldToScreen(camera, corners[2]);
        _mt.SetVector("_ClipPixels", new(from, to.X, to.Y));
    }

    protected override void OnEnabled()
    {
        _mt = FindMaterial() ?? _mt;
        if (_mt != null)
            _mt.Shader ??= Content.Load<Shader>(ClipShader);
        _mScrollRect = SceneObject.GetComponentInParent<ScrollRect>();
        _enableUpdate = _mScrollRect == null;
        if (_mScrollRect == null)
            return;
        _mScrollRect.Changed += SetClip;
        SetClip(default);
    }

    protected override void OnLateFrame()
    {
        if (_enableUpdate)
            SetClip(default);
    }

    protected override void OnDisabled()
    {
        if (_mScrollRect != null)
            _mScrollRect.Changed -= SetClip;
        _maskRT = null;
    }

    private Material? FindMaterial()
    {
        switch (renderType)
        {
            case RenderType.ParticleSystem:
                return GetComponent<ParticleSystem>()?.OwnMaterial;
            case RenderType.SpriteRenderer:
                return GetComponent<SpriteRenderer>()?.OwnMaterial;
            case RenderType.MeshRenderer:
                return GetComponent<MeshRenderer>()?.OwnMaterial;
            case RenderType.MaskableGraphic when GetComponent<Graphic>() is { } graphic:
                return graphic.Material = graphic.Material == null ? new() : new(graphic.Material);
            default:
                return null;
        }
    }
}
