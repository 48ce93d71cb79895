namespace ClientOnly.HUD;

/// <summary>Pictures of one texture, found by name or by the first character of their names.</summary>
public sealed class CustomAtlasData
{
    public SpriteSheet? Sheet;

    private readonly HashSet<string> _missing = [];
    private Dictionary<char, Sprite>? _spritesByChar;

    public Texture? Atlas => Sheet?.Texture;

    /// <summary>The first picture whose name begins so.</summary>
    public Sprite? GetSprite(char character)
    {
        if (_spritesByChar == null)
        {
            _spritesByChar = [];
            foreach (Sprite sprite in Sheet?.Sprites.Values ?? [])
                _spritesByChar.TryAdd(sprite.Name[0], sprite);
        }
        return Known(_spritesByChar.GetValueOrDefault(character), character.ToString());
    }

    public Sprite? GetSprite(string name) => Known(Sheet?.Find(name), name);

    private Sprite? Known(Sprite? sprite, string name)
    {
        if (sprite == null && _missing.Add(name))
            Log.Error("指定的Sprite不存在： " + name);
        return sprite;
    }
}
