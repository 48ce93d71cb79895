using CSCommon.Stage;
using Protocol;

namespace ClientOnly.App;

/// <summary>Stands in for the game server where there is none: it answers the scripts with the sample battles.</summary>
public static class LocalServer
{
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

    private static StageProxy Stage => HostLuaBridge.Facade!.RetrieveProxy<StageProxy>();

    /// <summary>Answers the wish to fight a battle; the scripts then enter its stage.</summary>
    public static void Enter(string battle) => Stage.MsgPWorldEnterRes(BattleDriver.Sample(battle));
}
