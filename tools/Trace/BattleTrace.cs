using CSCommon.Stage;
using Ombrel.Kernal;
using Protocol;

namespace Ombrel.Trace;

/// <summary>
/// What changed in a battle from frame to frame. Two runs of one battle must have the same trace; where they part, the first
/// difference is named.
/// </summary>
public sealed class BattleTrace
{
    private const int MostWords = 10;

    private readonly List<string> _frames = [];
    private BattleState? _state;

    /// <summary>For the same battle on the clients of different players.</summary>
    public bool WithoutModes { get; init; }

    public int LastFrame { get; private set; } = -1;

    /// <summary>Plays a battle to its end.</summary>
    public static BattleTrace Play(GameFacade facade, CsPworldEnterRes response, int frames = 4000, int every = 1)
    {
        var driver = new BattleDriver(facade);
        driver.Enter(response);
        BattleTrace trace = Follow(facade, driver, frames, every);
        driver.Leave();
        return trace;
    }

    public static BattleTrace Follow(GameFacade facade, BattleDriver driver, int frames = 4000, int every = 1)
    {
        var trace = new BattleTrace();
        for (int i = 0; i < frames && !driver.IsFinished; i += every)
        {
            if (driver.Play(every) > 0)
                trace.Take(facade);
        }
        return trace;
    }

    public void Take(GameFacade facade)
    {
        LastFrame = facade.LogicFrame.Current!.Index;
        _state ??= new(facade) { WithoutModes = WithoutModes };
        _frames.Add($"frame {LastFrame}{_state.Changes()}");
    }

    /// <summary>The first place where the other run parts from this one; none when both are the same.</summary>
    public string? DifferenceTo(BattleTrace other)
    {
        for (int i = 0; i < int.Max(_frames.Count, other._frames.Count); i++)
        {
            if (i >= _frames.Count || i >= other._frames.Count)
                return $"one run has {_frames.Count} frames, the other {other._frames.Count}";
            if (_frames[i] != other._frames[i])
                return Difference(_frames[i].Split('\n'), other._frames[i].Split('\n'));
        }
        return null;
    }

    public void Save(string path) => File.WriteAllText(path, string.Join("\n\n", _frames));

    public static BattleTrace Load(string path)
    {
        var trace = new BattleTrace();
        trace._frames.AddRange(File.ReadAllText(path).Split("\n\n"));
        return trace;
    }

    private static string Difference(string[] lines, string[] others)
    {
        int line = Common(lines, others);
        string[] words = (lines.ElementAtOrDefault(line) ?? "nothing").Split(' ');
        string[] otherWords = (others.ElementAtOrDefault(line) ?? "nothing").Split(' ');
        int word = Common(words, otherWords);
        return $"{lines[0]}: {From(words, word)}\nbecame {From(otherWords, word)}";
    }

    // The thing, and its values from the one that differs.
    private static string From(string[] words, int word) =>
        words[0] + ' ' + string.Join(' ', words.Skip(int.Max(word - 1, 1)).Take(MostWords));

    private static int Common(string[] one, string[] other) => one.Zip(other).TakeWhile(pair => pair.First == pair.Second).Count();
}
