using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// Something that cameras see. Drawn by sorting layer, sorting order, distance along the camera's axis (farthest
/// first), then age.
/// </summary>
public abstract class Renderer : Component
{
    private Dictionary<string, Vector4>? _values;
    private Material? _material, _ownMaterial;

    internal int PainterSlot = -1;

    [Stored] public int SortingOrder { get; set; }

    /// <summary>One of <see cref="SortingLayers"/>.</summary>
    public int SortingLayer { get; set; }

    [Stored]
    public string SortingLayerName
    {
        get => SortingLayers.NameOf(SortingLayer);
        set => SortingLayer = SortingLayers.NumberOf(value);
    }

    /// <summary>Shared with whoever else uses it; null is the built-in one.</summary>
    [Stored]
    public Material? SharedMaterial
    {
        get => _ownMaterial ?? _material;
        set
        {
            _material = value;
            _ownMaterial = null;
            if (_values == null)
                return;
            foreach ((string name, Vector4 own) in _values)
                Apply(name, own);
        }
    }

    /// <summary>A copy of its own, made at the first call; each costs a batch when drawn.</summary>
    public Material OwnMaterial => _ownMaterial ??= _material == null ? new() : new(_material);

    /// <summary>The box around it in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Adds its quads; only called when its bounds are in the camera's view.</summary>
    public abstract void Draw(WorldPainter painter);

    /// <summary>
    /// Values that differ from object to object. "_Alpha", "_Grey" and "_HitEffectBlend" (blend to white) travel with the
    /// corners and cost nothing; any other name goes to a material of its own.
    /// </summary>
    public void SetFloat(string name, float value) => SetVector(name, new(value, 0, 0, 0));

    public void SetColor(string name, Color value) => SetVector(name, new(value.R, value.G, value.B, value.A));

    public void SetVector(string name, Vector4 value)
    {
        switch (name)
        {
            case "_Alpha": Alpha = value.X; break;
            case "_Grey": Effect = Effect with { X = value.X }; break;
            case "_HitEffectBlend" or "_Flash": Effect = Effect with { Y = value.X }; break;
            default:
                (_values ??= [])[name] = value;
                Apply(name, value);
                break;
        }
    }

    private void Apply(string name, Vector4 value)
    {
        if (SharedMaterial?.Has(name) == true)
            OwnMaterial.SetVector(name, value);
    }

    public Vector4 GetVector(string name) => name switch
    {
        "_Alpha" => new(Alpha, 0, 0, 0),
        "_Grey" => new(Effect.X, 0, 0, 0),
        "_HitEffectBlend" or "_Flash" => new(Effect.Y, 0, 0, 0),
        _ => _values != null && _values.TryGetValue(name, out Vector4 value) ? value : SharedMaterial?.GetVector(name) ?? default,
    };

    /// <summary>Multiplies the alpha of everything this draws.</summary>
    public float Alpha { get; set; } = 1f;

    /// <summary>For the shader: grey, blend to white and additive drawing from 0 to 1, unless the material reads it otherwise.</summary>
    public Vector3 Effect { get; set; }

    /// <summary>What the distance along the camera's axis is measured to.</summary>
    public virtual Vector3 SortPoint => Transform.Position;

    private protected override void OnRunningChanged(bool running)
    {
        if (running)
            WorldPainter.Add(this);
        else
            WorldPainter.Remove(this);
    }
}
