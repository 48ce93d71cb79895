using ClientOnly.SandTable;

namespace ClientOnly.Scripting;

// The two strategic maps.
internal sealed partial class HostFunctions
{
    private void AddMaps()
    {
        Do("EnterGuildLeague", _ => Get<GuildLeagueProxy>().EnterGuildLeague());
        Do("LeaveGuildLeague", _ => Get<GuildLeagueProxy>().LeaveGuildLeague());
        Do("SetPlayerInfoGuildLeague", lua =>
        {
            GuildLeagueProxy league = Get<GuildLeagueProxy>();
            league.MyGuildId = lua.Integer(1);
            league.MyPlayerId = lua.Unsigned(2);
        });
        Do("LookToMeGuildLeague", _ => Get<GuildLeagueProxy>().LookToMe());
        Answer("GetTileDataByIdGuildLeague", lua => ScriptValue.Host(Get<GuildLeagueProxy>().GetTileDataById(lua.Integer(1))));
        Do("EnterSandTable", _ => Get<SandTableProxy>().EnterStage());
        Do("ExitSandTable", _ => Get<SandTableProxy>().ExitStage());
        Do("SandTableFocus", lua => View<SandTableMediator>().Focus(lua.Integer(1), true));
    }
}
