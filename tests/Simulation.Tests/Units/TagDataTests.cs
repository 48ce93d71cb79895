/*
 * Pins down the edge cases of tag sets, of id lists with negative entries and of the conversion
 * from float to fixed point.
 */
using CSCommon.Rogue;

namespace Ombrel.Simulation.Tests.Units;

public class TagDataTests
{
    [Fact]
    public void OnlyTagsFrom1To128CountAnd255MeansAll()
    {
        var tags = new TagData([0, 64, 65, 129]);
        // Tag n is bit n - 1: 64 fills the top bit of Tag64, 65 the lowest of Tag128, and 0 and
        // 129 are dropped.
        Assert.Equal((1UL << 63, 1UL), (tags.Tag64, tags.Tag128));

        TagData.Add(ref tags, 255);
        // Adding 255 has set tags 1 and 128 as well; removing 255 does not clear them.
        TagData.Remove(ref tags, 255);
        Assert.Equal([false, true, true, false, false], new byte[] { 0, 1, 128, 129, 255 }.Select(tag => TagData.Contains(tags, tag)));
    }

    [Fact]
    public void TwoSetsMatchWhenTheyShareATag()
    {
        var three = new TagData([3]);

        Assert.True(TagData.Contains(three, new TagData([3, 70])));
        Assert.False(TagData.Contains(three, new TagData([4])));
        Assert.False(TagData.Contains(default, three));
    }

    /// <summary>
    /// One matching entry is enough: for id 5, the entry -3 admits what -5 shuts out. An empty list
    /// matches too.
    /// </summary>
    [Theory]
    [InlineData(new int[0], 8, true)]
    [InlineData(new[] { 5 }, 5, true)]
    [InlineData(new[] { 5 }, 8, false)]
    [InlineData(new[] { -5 }, 5, false)]
    [InlineData(new[] { -5 }, 8, true)]
    [InlineData(new[] { -3, -5 }, 5, true)]
    [InlineData(new[] { 7, -3 }, 3, false)]
    public void NegativeEntriesMatchAllButTheirId(int[] entries, int id, bool expected) =>
        Assert.Equal(expected, RogueUtils.MatchId(entries, id));

    /// <summary>
    /// Raw values count steps of 2^-32. Digits past the third are cut, so 0.0015 becomes 0.001 *
    /// 2^32, rounded to 4294967.
    /// </summary>
    [Theory]
    [InlineData(0.1f, 429496730)]
    [InlineData(-0.1f, -429496730)]
    [InlineData(0.0015f, 4294967)]
    [InlineData(1.0005f, 4294967296)]
    [InlineData(0.0004f, 0)]
    [InlineData(float.NaN, 0)]
    public void DecimalsKeepThreePlaces(float value, long raw) => Assert.Equal(raw, RogueUtils.ToFix(value).RawValue);
}
