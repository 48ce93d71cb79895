using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Draws the graphic on its object a second time behind itself, in one colour.</summary>
public class Shadow : Component, IMeshEffect
{
    [Stored]
    public Color EffectColor
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    } = Color.Black.WithAlpha(0.5f);

    [Stored]
    public Vector2 EffectDistance
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    } = new(1, -1);

    /// <summary>Where the graphic is transparent, its shadow is too.</summary>
    [Stored] public bool UsesGraphicAlpha { get; set; } = true;

    public virtual void Change(GraphicMesh mesh) => mesh.AddBehind([EffectDistance], EffectColor, UsesGraphicAlpha);

    private void MarkChanged()
    {
        if (IsRunning)
            GetComponent<Graphic>()?.MarkMeshDirty();
    }

    private protected override void OnRunningChanged(bool running) => GetComponent<Graphic>()?.MarkMeshDirty();
}
