namespace Ombrel.Engine;

/// <summary>How large something wants to be along one axis; below 0 it has no opinion.</summary>
/// <param name="Flexible">Its share of what is left over.</param>
public readonly record struct LayoutSize(float Min, float Preferred, float Flexible)
{
    public static LayoutSize None => new(-1f, -1f, -1f);
}
