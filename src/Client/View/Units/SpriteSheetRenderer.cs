namespace ClientOnly.Role;

/// <summary>Draws units from sheets of pictures.</summary>
public sealed class SpriteSheetRenderer : Component
{
    /// <summary>The display layer of all units.</summary>
    public static int Layer { get; set; }

    /// <summary>No unit is drawn.</summary>
    public static bool Pause { get; set; }

    /// <summary>Forgets what was put together for drawing.</summary>
    public static void Clear()
    {
    }
}
