namespace Ombrel.Engine;

/// <summary>Children stand below one another, from the top.</summary>
public sealed class VerticalLayout() : LineLayout(1);
