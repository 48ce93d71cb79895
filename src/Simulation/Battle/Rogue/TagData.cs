namespace CSCommon.Rogue;

/// <summary>A set of tags from 1 to 128 that marks what kind a unit, a buff or an item is.</summary>
public struct TagData : IEquatable<TagData>
{
    private const byte AllTags = 255;

    /// <summary>Tags 1 to 64, lowest bit first.</summary>
    public ulong Tag64;

    /// <summary>Tags 65 to 128.</summary>
    public ulong Tag128;

    public TagData(IReadOnlyList<byte>? tags)
    {
        for (int i = 0; tags != null && i < tags.Count; i++)
            Add(ref this, tags[i]);
    }

    public static void Add(ref TagData set, byte tag)
    {
        if (tag == AllTags)
        {
            set.Tag64 = ulong.MaxValue;
            set.Tag128 = ulong.MaxValue;
            return;
        }
        Add(ref set, Single(tag));
    }

    public static void Add(ref TagData set, TagData other)
    {
        set.Tag64 |= other.Tag64;
        set.Tag128 |= other.Tag128;
    }

    public static void Remove(ref TagData set, TagData other)
    {
        set.Tag64 &= ~other.Tag64;
        set.Tag128 &= ~other.Tag128;
    }

    public static void Remove(ref TagData set, byte tag) => Remove(ref set, Single(tag));

    public static bool Contains(in TagData set, byte tag) => Contains(set, Single(tag));

    /// <summary>Whether the two sets share a tag.</summary>
    public static bool Contains(in TagData first, in TagData second) =>
        ((first.Tag64 & second.Tag64) | (first.Tag128 & second.Tag128)) != 0;

    public static bool IsEmpty(in TagData set) => (set.Tag64 | set.Tag128) == 0;

    public readonly bool Equals(TagData other) => Tag64 == other.Tag64 && Tag128 == other.Tag128;

    public override readonly bool Equals(object? obj) => obj is TagData other && Equals(other);

    public override readonly int GetHashCode() => Tag64.GetHashCode() * 31 + Tag128.GetHashCode();

    // Numbers that are no tag give the empty set.
    private static TagData Single(byte tag) => tag switch
    {
        >= 1 and <= 64 => new TagData { Tag64 = 1UL << (tag - 1) },
        >= 65 and <= 128 => new TagData { Tag128 = 1UL << (tag - 65) },
        _ => default,
    };
}
