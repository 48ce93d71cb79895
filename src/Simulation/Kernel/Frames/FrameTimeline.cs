using Protocol;

namespace Frame;

/// <summary>
/// The short form of a battle's frames: only those with input, rising by index. Every index that is left out stands for
/// a frame without input.
/// </summary>
public static class FrameTimeline
{
    /// <summary>More than a day of battle is no battle.</summary>
    private const int LongestBattle = 1_000_000;

    /// <summary>Lays the frames out without gaps. Refuses a list that doesn't rise, which would never end.</summary>
    public static bool TryExpand(IReadOnlyList<CsFrame> frames, out List<CsFrame> expanded)
    {
        expanded = [];
        foreach (CsFrame frame in frames)
        {
            if (frame.Index < expanded.Count || frame.Index > LongestBattle)
            {
                Log.Error($"The frames of a battle must rise: {frame.Index} follows {expanded.Count - 1}");
                expanded = [];
                return false;
            }
            while (expanded.Count < frame.Index)
                expanded.Add(new() { Index = expanded.Count });
            expanded.Add(frame);
        }
        return true;
    }
}
