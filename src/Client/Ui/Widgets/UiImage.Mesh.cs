using System.Numerics;

namespace ClientOnly.UI;

// A bar with a border that is cut off where its filling ends, instead of being squeezed.
public sealed partial class UiImage
{
    [Stored] public bool m_SlicedClipMode { get; set; }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (Mode == ImageMode.Filled && m_SlicedClipMode && HasBorder && FillMethod is FillMethod.Horizontal or FillMethod.Vertical)
            GenerateSlicedSprite(mesh, ShownSprite!, FillMethod == FillMethod.Horizontal ? 0 : 1);
        else
            base.BuildMesh(mesh);
    }

    private void GenerateSlicedSprite(GraphicMesh mesh, Sprite sprite, int axis)
    {
        Rect area = RectTransform.Rect;
        if (area.Width <= 0f || area.Height <= 0f)
            return;
        Vector4 border = FitBorder(sprite.Border * UnitsPerPixel, area);
        var texture = new Vector2(sprite.Texture.Width, sprite.Texture.Height);
        Span<Vector2> place = [area.Min, area.Min + new Vector2(border.X, border.Y), area.Max - new Vector2(border.Z, border.W), area.Max];
        Span<Vector2> uv =
        [
            sprite.Uv.Min, sprite.Uv.Min + new Vector2(sprite.Border.X, sprite.Border.Y) / texture,
            sprite.Uv.Max - new Vector2(sprite.Border.Z, sprite.Border.W) / texture, sprite.Uv.Max,
        ];
        int filled = Cut(place, uv, axis);
        mesh.Texture = sprite.Texture;
        uint color = Color.Packed;
        for (int column = 0; column < (axis == 0 ? filled : 3); column++)
        {
            for (int row = 0; row < (axis == 1 ? filled : 3); row++)
            {
                if (column == 1 && row == 1 && !FillCenter)
                    continue;
                Vector2 min = new(place[column].X, place[row].Y), max = new(place[column + 1].X, place[row + 1].Y);
                Vector2 uvMin = new(uv[column].X, uv[row].Y), uvMax = new(uv[column + 1].X, uv[row + 1].Y);
                mesh.AddQuad(new(min, max - min), new(uvMin, uvMax - uvMin), color);
            }
        }
    }

    /// <summary>Moves the line where the filling ends; the answer is how many of the three parts are seen.</summary>
    private int Cut(Span<Vector2> place, Span<Vector2> uv, int axis)
    {
        float end = place[0][axis] + (place[3][axis] - place[0][axis]) * FillAmount;
        int part = end >= place[2][axis] ? 2 : end >= place[1][axis] ? 1 : 0;
        float length = place[part + 1][axis] - place[part][axis];
        float seen = length > 0f ? (end - place[part][axis]) / length : 1f;
        place[part + 1][axis] = end;
        // The middle is one colour as a rule and may be squeezed.
        if (part != 1)
            uv[part + 1][axis] = float.Lerp(uv[part][axis], uv[part + 1][axis], seen);
        return part + 1;
    }
}
