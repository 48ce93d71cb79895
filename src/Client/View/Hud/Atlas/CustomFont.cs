using System.Numerics;

namespace ClientOnly.HUD;

/// <summary>One line of text whose characters are pictures.</summary>
public sealed class CustomFont : Graphic
{
    public enum VerticalAlignment { Top, Middle, Bottom }

    public enum HorizontalAlignment { Left, Center, Right }

    private Dictionary<char, char>? _atlasMap;
    private string _text = "";

    [Stored] public CustomAtlasData? atlasData { get; set; }

    [Stored] public HorizontalAlignment alignmentHorizontal { get; set; }

    [Stored] public VerticalAlignment alignmentVertical { get; set; } = VerticalAlignment.Bottom;

    /// <summary>Between the edges of neighbours.</summary>
    [Stored] public float charSpacing { get; set; }

    /// <summary>From one character to the next, whatever their widths; 0 doesn't count.</summary>
    [Stored] public float customPerCharSpacing { get; set; }

    /// <summary>These are drawn with the pictures of the characters at the same places of the second list.</summary>
    [Stored] private string _atlasMapSource = "";

    [Stored] private string _atlasMapTarget = "";

    [Stored]
    public string text
    {
        get => _text;
        set
        {
            if (_text == value)
                return;
            _text = value;
            Refresh();
        }
    }

    public override Texture? MainTexture => atlasData?.Atlas;

    /// <summary>Shows changed spacings and alignments too.</summary>
    public void Refresh() => MarkDirty();

    protected override void OnCreated()
    {
        if (_atlasMapSource.Length != _atlasMapTarget.Length)
            return;
        _atlasMap = [];
        for (int i = 0; i < _atlasMapSource.Length; i++)
            _atlasMap[_atlasMapSource[i]] = _atlasMapTarget[i];
    }

    private Sprite? GetSprite(char character) =>
        atlasData!.GetSprite(_atlasMap != null && _atlasMap.TryGetValue(character, out char target) ? target : character);

    /// <summary>The width of all characters, and the size of the first one.</summary>
    private float CalculateWidthAndHeight(out float firstWidth, out float height)
    {
        float total = firstWidth = height = 0f;
        foreach (char character in _text)
        {
            if (GetSprite(character) is not { } sprite)
                continue;
            if (firstWidth == 0f)
                (firstWidth, height) = (sprite.Pixels.Width, sprite.Pixels.Height);
            total += sprite.Pixels.Width;
        }
        return total;
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (atlasData == null)
            return;
        float total = CalculateWidthAndHeight(out float firstWidth, out float height) + charSpacing * (_text.Length - 1);
        var place = new Vector2(
            alignmentHorizontal switch
            {
                HorizontalAlignment.Left => firstWidth / 2f,
                HorizontalAlignment.Center => (firstWidth - total) / 2f,
                _ => (firstWidth - charSpacing) / 2f - total,
            },
            alignmentVertical switch
            {
                VerticalAlignment.Top => -height / 2f,
                VerticalAlignment.Middle => 0f,
                _ => height / 2f,
            });
        mesh.Texture = MainTexture;
        Sprite? previous = null;
        foreach (char character in _text)
        {
            if (GetSprite(character) is not { } sprite)
                continue;
            if (previous != null)
                place.X += customPerCharSpacing != 0f ? customPerCharSpacing : charSpacing + (previous.Pixels.Width + sprite.Pixels.Width) / 2f;
            Vector2 size = sprite.Pixels.Size;
            mesh.AddQuad(new(place - size * sprite.Pivot, size), sprite.Uv, Color.Packed);
            previous = sprite;
        }
    }
}
