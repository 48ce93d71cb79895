namespace ClientOnly.Tools;

/// <summary>Offers a public static function to developers, on the panel of its category.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CheatTipAttribute : Attribute
{
    /// <summary>Without one, the function's own name is shown.</summary>
    public string? Name { get; init; }

    public string Category { get; init; } = "";
}
