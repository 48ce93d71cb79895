using Protocol;

namespace Frame;

/// <summary>
/// The short form of a battle's frames: only those with input, rising by index. Every index that is left out stands for
/// a frame without input.
/// </summary>
public static class FrameTimeline
{
    /// <summary>More than a day of battle is no battle.</summary>
    public const int LongestBattle = 1_000_000;

    /// <summary>Whether a list from outside can be laid out: every index above the one before it, from <paramref name="start"/> on.</summary>
    public static bool Rises(IReadOnlyList<CsFrame> frames, int start = 0)
    {
        int next = start;
        for (int i = 0; i < frames.Count; i++)
        {
            int index = frames[i].Index;
            if (index < next || index - start > LongestBattle)
            {
                Log.Error($"The frames of a battle must rise: {index} follows {next - 1}");
                return false;
            }
            next = index + 1;
        }
        return true;
    }

    /// <summary>Lays the frames out without gaps. Refuses a list that doesn't rise, which would never end.</summary>
    public static bool TryExpand(IReadOnlyList<CsFrame> frames, out List<CsFrame> expanded)
    {
        expanded = [];
        if (!Rises(frames))
            return false;
        foreach (CsFrame frame in frames)
        {
            while (expanded.Count < frame.Index)
                expanded.Add(new() { Index = expanded.Count });
            expanded.Add(frame);
        }
        return true;
    }
}
