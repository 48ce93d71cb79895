namespace Ombrel.Engine;

/// <summary>The bones that a corner of a mesh follows, by their numbers. The second has a share from 0 to 1, the first the rest.</summary>
public readonly record struct BoneWeight(int First, int Second = 0, float Share = 0f)
{
    /// <summary>The corner stays as it was modelled.</summary>
    public static BoneWeight None => new(-1);

    /// <summary>The same bones where others stand before them.</summary>
    internal BoneWeight After(int bones) => First < 0 ? this : new(First + bones, Second + bones, Share);
}
