namespace Ombrel.Engine;

/// <summary>Children stand side by side, from the left.</summary>
public sealed class HorizontalLayout() : LineLayout(0);
