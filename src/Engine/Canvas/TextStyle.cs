namespace Ombrel.Engine;

/// <summary>How a text is laid out. A width of 0 or less never wraps.</summary>
public readonly record struct TextStyle(TextRasterizer Font, float FontSize, float LineSpacing, bool RichText, float WrapWidth);
