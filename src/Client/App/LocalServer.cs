using System.Text.Json;
using Google.Protobuf;
using Ombrel.Kernal;
using Protocol;

namespace ClientOnly.App;

/// <summary>Stands in for the game server where there is none: it answers the scripts with the sample battles.</summary>
public static class LocalServer
{
    /// <summary>The user id of whoever plays here.</summary>
    private const uint Player = 100001;

    /// <summary>Whoever comes back hears nothing more of his last visit.</summary>
    private static int _visit;

    private static string Folder => Path.Combine(AppPaths.Content, "Battles");

    /// <summary>The battles by name, in the order of the alphabet.</summary>
    public static string[] Battles
    {
        get
        {
            string[] names = Array.ConvertAll(Directory.GetFiles(Folder, "*.json"), static file => Path.GetFileNameWithoutExtension(file));
            Array.Sort(names, StringComparer.Ordinal);
            return names;
        }
    }

    /// <summary>What the last battle has reported.</summary>
    public static CsPworldLeaveReq Result => Stage.DungeonResult;

    /// <summary>What there is for the player's hand to do in the battle; each has a text of its own.</summary>
    public static string Hand => HostLuaBridge.Facade!.LogicFrame.IsReplay ? "recording"
        : Stage.AutoFight ? "watch"
        : Stage.NoShowJoystic ? "skills"
        : "lead";

    private static StageProxy Stage => HostLuaBridge.Facade!.RetrieveProxy<StageProxy>();

    /// <summary>Answers the wish to fight a battle; the scripts then enter its stage.</summary>
    public static void Enter(string battle) => Stage.MsgPWorldEnterRes(BattleDriver.Sample(battle));

    /// <summary>Tells what happens on a map outside battles: the first news at once, the others at their time.</summary>
    public static void Tell(string news)
    {
        GameFacade facade = HostLuaBridge.Facade!;
        facade.RetrieveProxy<GameStateProxy>().Manager.Uin = Player;
        int visit = ++_visit;
        // What comes at one time comes in the order of the file.
        SortedDictionary<float, Action> times = [];
        using JsonDocument file = JsonDocument.Parse(File.ReadAllText(Path.Combine(AppPaths.Content, "Answers", news + ".json")));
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
