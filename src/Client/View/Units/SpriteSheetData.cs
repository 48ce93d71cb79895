using System.Runtime.CompilerServices;

namespace ClientOnly.RoleModule;

/// <summary>
/// One animation of a sheet: its frames for each direction. A sheet's sprites bear the animation, the direction and the
/// frame in their names, as "run.forward.0"; sheets with one direction may leave it out.
/// </summary>
public sealed class SpriteSheetData(string name, bool loop)
{
    private static readonly ConditionalWeakTable<SpriteSheet, List<SpriteSheetData>> Known = [];

    private readonly Sprite[][] _frames = new Sprite[5][];

    public string Name { get; } = name;
    public bool Loop { get; } = loop;

    /// <summary>The frames from the back where the direction has none.</summary>
    public Sprite[] GetFrames(SpriteSheetRenderer.DirectionEnum direction) =>
        _frames[(int)direction] is { Length: > 0 } frames ? frames : _frames[(int)SpriteSheetRenderer.DirectionEnum.Back] ?? [];

    public bool Has(SpriteSheetRenderer.DirectionEnum direction) => _frames[(int)direction] is { Length: > 0 };

    /// <summary>All animations of a sheet, read once for everybody who uses it.</summary>
    public static List<SpriteSheetData> Of(SpriteSheet sheet) => Known.GetValue(sheet, Read);

    private static List<SpriteSheetData> Read(SpriteSheet sheet)
    {
        var animations = new List<SpriteSheetData>();
        var frames = new Dictionary<(SpriteSheetData, SpriteSheetRenderer.DirectionEnum), SortedList<int, Sprite>>();
        foreach ((string spriteName, Sprite sprite) in sheet.Sprites)
        {
            string[] parts = spriteName.Split('.');
            SpriteSheetRenderer.DirectionEnum direction = SpriteSheetRenderer.DirectionEnum.Right;
            if (parts.Length is < 2 or > 3 || !int.TryParse(parts[^1], out int frame)
                || (parts.Length == 3 && !Enum.TryParse(parts[1], ignoreCase: true, out direction)))
            {
                Log.Error($"{sheet.Name}: the sprite {spriteName} names no animation, direction and frame");
                continue;
            }
            SpriteSheetData? animation = animations.Find(known => known.Name == parts[0]);
            if (animation == null)
                animations.Add(animation = new(parts[0], RoleActionDefine.IsLoop(parts[0])));
            if (!frames.TryGetValue((animation, direction), out SortedList<int, Sprite>? list))
                frames.Add((animation, direction), list = []);
            list[frame] = sprite;
        }
        foreach (((SpriteSheetData? animation, SpriteSheetRenderer.DirectionEnum direction), SortedList<int, Sprite>? list) in frames)
            animation._frames[(int)direction] = [.. list.Values];
        return animations;
    }
}
