using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A sprite, or plain colour without one.</summary>
public class Image : Graphic, ILayoutElement
{
    [Stored]
    public Sprite? Sprite
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkDirty();
        }
    }

    /// <summary>Shown in place of <see cref="Sprite"/> as long as it is set.</summary>
    public Sprite? OverrideSprite
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkDirty();
        }
    }

    [Stored] public ImageMode Mode { get; set => Change(ref field, value); }

    /// <summary>Sliced and tiled images draw what lies inside the border too.</summary>
    [Stored] public bool FillCenter { get; set => Change(ref field, value); } = true;

    [Stored] public FillMethod FillMethod { get; set => Change(ref field, value); } = FillMethod.Radial360;

    /// <summary>0 to 1.</summary>
    [Stored] public float FillAmount { get; set => Change(ref field, Math.Clamp(value, 0f, 1f)); } = 1f;

    [Stored] public bool FillClockwise { get; set => Change(ref field, value); } = true;

    /// <summary>
    /// Horizontal: left, right. Vertical: bottom, top. Radial90: bottom left, top left, top right, bottom right. Radial180:
    /// bottom, left, top, right. Radial360: bottom, right, top, left.
    /// </summary>
    [Stored] public int FillOrigin { get; set => Change(ref field, value); }

    public Sprite? ShownSprite => OverrideSprite ?? Sprite;

    public bool HasBorder => ShownSprite is { } sprite && sprite.Border != Vector4.Zero;

    public override Texture? MainTexture => ShownSprite?.Texture;

    /// <summary>Design units for one pixel of the sprite.</summary>
    public float UnitsPerPixel => ShownSprite is { } sprite ? Sprite.DefaultPixelsPerUnit / sprite.PixelsPerUnit : 1f;

    public int LayoutPriority => 0;

    public override void SetNativeSize()
    {
        if (ShownSprite is { } sprite)
            SetSize(sprite.Pixels.Size * UnitsPerPixel);
    }

    public virtual LayoutSize SizeOn(int axis) =>
        new(0f, ShownSprite is { } sprite && Mode is ImageMode.Simple or ImageMode.Filled ? sprite.Pixels.Size[axis] * UnitsPerPixel : 0f, -1f);

    protected override void BuildMesh(GraphicMesh mesh)
    {
        Rect area = RectTransform.Rect;
        if (ShownSprite is not { } sprite)
        {
            if (Mode == ImageMode.Filled)
                FilledMesh.Add(mesh, area, new(0, 0, 1, 1), this);
            else
                base.BuildMesh(mesh);
            return;
        }
        mesh.Texture = sprite.Texture;
        switch (Mode)
        {
            case ImageMode.Sliced when HasBorder: SlicedMesh.Add(mesh, area, sprite, this, tiled: false); break;
            case ImageMode.Tiled: SlicedMesh.Add(mesh, area, sprite, this, tiled: true); break;
            case ImageMode.Filled: FilledMesh.Add(mesh, area, sprite.Uv, this); break;
            default: mesh.AddQuad(area, sprite.Uv, Color.Packed); break;
        }
    }

    /// <summary>The border in design units: left, bottom, right, top; smaller where the rectangle has no room for both sides.</summary>
    public Vector4 FitBorder(Vector4 border, Rect area)
    {
        for (int axis = 0; axis < 2; axis++)
        {
            float both = border[axis] + border[axis + 2];
            if (both <= area.Size[axis] || both == 0f)
                continue;
            float ratio = area.Size[axis] / both;
            border[axis] *= ratio;
            border[axis + 2] *= ratio;
        }
        return border;
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkMeshDirty();
    }
}
