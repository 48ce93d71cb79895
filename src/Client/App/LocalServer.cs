using System.Text.Json;
using Google.Protobuf;
using Ombrel.Kernal;
using Protocol;

using Content = Ombrel.Kernal.Content;

namespace ClientOnly.App;

/// <summary>Stands in for the game server where there is none: it answers the scripts with the sample battles.</summary>
public static class LocalServer
{
    /// <summary>The user id of whoever plays here.</summary>
    private const uint Player = 100001;

    /// <summary>Whoever comes back hears nothing more of his last visit.</summary>
    private static int _visit;

    private static string _battle = "";
    private static Left? _left;

    /// <summary>A battle is what it began with and its frames: so it can be gone on with, also by a game that was made anew.</summary>
    private sealed record Left(CsPworldType Kind, bool IsReplay, bool IsHalted, int FrameCount, CsFrameRes Frames);

    /// <summary>The battles by name, in the order of the alphabet: the program's own and those of an update.</summary>
    public static string[] Battles
    {
        get
        {
            string[] own = Directory.GetFiles(Path.Combine(AppPaths.Content, "Battles"), "*.json");
            IEnumerable<string>? updated = ContentOverlay.Current?.Addresses.Where(static address => address.StartsWith(Content.AddressRoot + "Battles/", StringComparison.Ordinal));
            return [.. own.Concat(updated ?? []).Select(static file => Path.GetFileNameWithoutExtension(file)).Distinct().Order(StringComparer.Ordinal)];
        }
    }

    /// <summary>What the last battle has reported.</summary>
    public static CsPworldLeaveReq Result => Stage.DungeonResult;

    /// <summary>Whether it can be watched again.</summary>
    public static bool IsRecorded => HostLuaBridge.Facade!.GameRecorder.Has(Result.Pt);

    /// <summary>What there is for the player's hand to do in the battle; each has a text of its own.</summary>
    public static string Hand => HostLuaBridge.Facade!.LogicFrame.IsReplay ? "recording"
        : Stage.AutoFight || HostLuaBridge.Facade!.LogicFrame.IsAudience ? "watch"
        : Stage.NoShowJoystic ? "skills"
        : "lead";

    /// <summary>Whether the entered battle stands; it doesn't when the tables lack what it needs.</summary>
    public static bool IsReady => Stage.IsReady;

    private static StageProxy Stage => HostLuaBridge.Facade!.RetrieveProxy<StageProxy>();

    /// <summary>The battle that the player has left and can go on with.</summary>
    public static string? LeftBattle => _left == null ? null : _battle;

    /// <summary>Answers the wish to fight a battle; the scripts then enter its stage.</summary>
    public static void Enter(string battle)
    {
        _battle = battle;
        _left = null;
        Stage.MsgPWorldEnterRes(BattleDriver.Sample(battle));
    }

    /// <summary>Keeps the running battle for a player who looks at something else. False where others wouldn't wait for him.</summary>
    public static bool Keep()
    {
        GameFacade facade = HostLuaBridge.Facade!;
        LogicFrame frames = facade.LogicFrame;
        // Who leaves again before he is back has still the same to come back to.
        if (_left != null)
            return true;
        if (!frames.IsLocalMode && !frames.IsReplay)
            return false;
        CsFrameRes played = frames is { IsReplay: false, Current: { } last } ? facade.FakeServer.PlayedFrames(last) : new();
        _left = new(Stage.DungeonType, frames.IsReplay, frames.IsStart && facade.Pause, frames.FrameIndex, played);
        return true;
    }

    /// <summary>Prepares the battle that was left; as with a recording, the scripts hear Replay and enter its stage.</summary>
    public static void Return()
    {
        if (_left!.IsReplay)
        {
            HostLuaBridge.Facade!.GameRecorder.ReadyPlayer(_left.Kind);
            return;
        }
        CsPworldEnterRes answer = BattleDriver.Sample(_battle);
        Stage.MsgPWorldEnterRes(answer);
        HostLuaBridge.Replay(answer.ToByteArray());
    }

    /// <summary>Brings the battle, once it has started, to where it was left. The answer is whether it was halted there.</summary>
    public static bool CatchUp()
    {
        GameFacade facade = HostLuaBridge.Facade!;
        if (_left is not { } left)
            return false;
        _left = null;
        if (left.IsReplay)
            facade.GameRecorder.CatchUp(left.FrameCount);
        else
            facade.FakeServer.CatchUp(left.Frames, left.FrameCount);
        facade.Pause = left.IsHalted;
        return left.IsHalted;
    }

    /// <summary>Tells what happens on a map outside battles: the first news at once, the others at their time.</summary>
    public static void Tell(string news)
    {
        GameFacade facade = HostLuaBridge.Facade!;
        facade.RetrieveProxy<GameStateProxy>().Manager.Uin = Player;
        int visit = ++_visit;
        // What comes at one time comes in the order of the file.
        SortedDictionary<float, Action> times = [];
        using JsonDocument file = JsonDocument.Parse(
            Content.ReadText($"{Content.AddressRoot}Answers/{news}.json") ?? throw new FileNotFoundException("There are no answers " + news));
        foreach (JsonElement piece in file.RootElement.EnumerateArray())
        {
            Action tell;
            if (piece.TryGetProperty("league", out JsonElement answer))
            {
                CsClanWarRes message = JsonParser.Default.Parse<CsClanWarRes>(answer.GetRawText());
                tell = () => facade.RetrieveProxy<GuildLeagueProxy>().MsgClanWarRes(message);
            }
            else
            {
                CsSandboxRes message = JsonParser.Default.Parse<CsSandboxRes>(piece.GetProperty("sandTable").GetRawText());
                tell = () => facade.RetrieveProxy<SandTableProxy>().MsgSandboxRes(message);
            }
            float seconds = piece.GetProperty("seconds").GetSingle();
            times[seconds] = times.GetValueOrDefault(seconds) + tell;
        }
        foreach ((float seconds, Action tell) in times)
        {
            if (seconds == 0f)
            {
                tell();
                continue;
            }
            Scheduler.NeverPause.DelayCall(seconds, _ =>
            {
                if (visit == _visit)
                    tell();
            });
        }
    }
}
