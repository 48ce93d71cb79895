/*
 * Builds named sprites from a JSON description of one texture and resolves sprite addresses to
 * them. Read loads the texture, cuts the grid cells first and then the single rectangles, each
 * through SheetFile.Cut, which turns the file's downward y into the texture's upward one.
 * ReadSprite goes the other way: it splits an address at its last '#', loads the sheet and looks
 * the name up.
 */
using System.Numerics;
using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>
/// A texture cut into named sprites. Its file names the texture and a rectangle for each sprite, in pixels from the upper
/// left as drawing programs count:
/// <code>{ "texture": "Bow.png", "pixelsPerUnit": 100, "pivot": [0.5, 0], "sprites": { "idle0": [0, 0, 64, 64] } }</code>
/// "grid" cuts equal cells, row by row: <code>"grid": { "size": [64, 64], "names": ["idle0", "idle1"] }</code>
/// </summary>
public sealed class SpriteSheet
{
    private readonly Dictionary<string, Sprite> _sprites = [];

    public SpriteSheet(string name, Texture texture) => (Name, Texture) = (name, texture);

    public string Name { get; }

    public Texture Texture { get; }

    public IReadOnlyDictionary<string, Sprite> Sprites => _sprites;

    public Sprite? Find(string name) => _sprites.GetValueOrDefault(name);

    /// <summary>
    /// A sprite with a name already taken replaces the earlier one.
    /// </summary>
    public void Add(Sprite sprite) => _sprites[sprite.Name] = sprite;

    /// <summary>"Units/Bow.sheet#idle0" is a sprite of a sheet, a picture's address the whole picture.</summary>
    internal static Sprite? ReadSprite(string address)
    {
        int mark = address.LastIndexOf('#');
        if (mark < 0)
        {
            // A picture that does not exist throws, while one that exists but loads as null gives
            // null.
            if (!Content.Exists(address))
                throw new FileNotFoundException(address);
            return Content.Load<Texture>(address) is { } texture ? new Sprite(texture) : null;
        }
        SpriteSheet? sheet = Content.Load<SpriteSheet>(address[..mark]);
        if (sheet == null)
            return null;
        Sprite? sprite = sheet.Find(address[(mark + 1)..]);
        if (sprite == null)
            Log.Error($"{address}: the sheet has no such sprite");
        return sprite;
    }

    internal static SpriteSheet? Read(string address, JsonElement json)
    {
        SheetFile file = StoredReader.ReadRecord<SheetFile>(address, json);
        // A bare file name is looked for beside the sheet: "Units/Bow.sheet" with "Bow.png" gives
        // "Units/Bow.png". Without a slash LastIndexOf returns -1, so the prefix is empty.
        string picture = Content.IsAddress(file.Texture) ? file.Texture : address[..(address.LastIndexOf('/') + 1)] + file.Texture;
        if (Content.Load<Texture>(picture) is not { } texture)
            return null;

        var sheet = new SpriteSheet(address, texture);
        if (file.Grid is { } grid)
        {
            // Only whole cells count, and at least one column keeps the remainder and division
            // below from dividing by zero.
            int columns = Math.Max(1, (int)(texture.Width / grid.Size.X));
            for (int i = 0; i < grid.Names.Length; i++)
            {
                // With 4 columns of 64 by 64, name 5 lands in column 1, row 1, so its corner is
                // (64, 64) from the upper left.
                Vector2 corner = new Vector2(i % columns, i / columns) * grid.Size;
                sheet.Add(file.Cut(grid.Names[i], texture, new() { Rect = new(corner, grid.Size.X, grid.Size.Y) }));
            }
        }
        // Comes after the grid, so a rectangle of the same name wins over a cell.
        foreach ((string name, Piece piece) in file.Sprites)
            sheet.Add(file.Cut(name, texture, piece));
        return sheet;
    }

    private sealed class SheetFile
    {
        public string Texture = "";
        public float PixelsPerUnit = Sprite.DefaultPixelsPerUnit;
        public Vector2 Pivot = new(0.5f);
        public GridPart? Grid;
        public Dictionary<string, Piece> Sprites = [];

        public Sprite Cut(string name, Texture texture, Piece piece)
        {
            (float left, float top, Vector2 size) = (piece.Rect.X, piece.Rect.Y, new Vector2(piece.Rect.Z, piece.Rect.W));
            // Only reported; the sprite is still made with the rectangle as given.
            if (left < 0f || top < 0f || left + size.X > texture.Width || top + size.Y > texture.Height)
                Log.Error($"{texture.Name}: the sprite {name} reaches beyond the picture");
            // Measures from the bottom instead: in a texture 256 high, a piece with top 64 and
            // height 64 starts at 256 - 64 - 64 = 128.
            return new(name, texture, new(new(left, texture.Height - top - size.Y), size), piece.Pivot ?? Pivot, PixelsPerUnit, piece.Border);
        }
    }

    private sealed class GridPart
    {
        public Vector2 Size = new(64);
        public string[] Names = [];
    }

    private sealed class Piece
    {
        public Vector4 Rect;
        public Vector2? Pivot;
        public Vector4 Border;
    }
}
