using CSCommon.GuildLeague.Data;
using Protocol;

namespace CSCommon.GuildLeague;

// Guilds, their players and their builds.
public partial class GuildLeagueProxy
{
    private void UpdateGuildLeagueWar(CsClanWarScene? scene)
    {
        if (scene == null)
            return;
        // Before the players, whose badges have them.
        if (_guildIndexDic.Count == 0)
            ReadColors(scene);
        foreach (CsClanWarClan guild in scene.Clans)
        {
            if (guild.Players.Count == 0)
                _guildDic.TryAdd(guild.Id, guild);
            foreach (CsClanWarPlayer player in guild.Players)
                UpdatePlayer(guild.Id, player);
        }
        UpdateBuilds(scene);
    }

    /// <summary>A guild has the colour of its home.</summary>
    private void ReadColors(CsClanWarScene scene)
    {
        foreach (CsClanWarSceneBuild build in scene.Builds)
        {
            if (build.InitialClanId > 0 && !_guildIndexDic.TryAdd(build.InitialClanId, build.Id % 1000))
                Log.Error("Two builds are the home of the guild " + build.InitialClanId);
        }
    }

    private void UpdateBuilds(CsClanWarScene scene)
    {
        _tempBuilds.Clear();
        foreach (CsClanWarSceneBuild build in scene.Builds)
        {
            if (UpdateBuild(build))
                _tempBuilds.Add(build);
        }
        // The map draws the first ones by itself.
        if (_isEntered)
            DispatchEvent(MEventType.UpdateBuildGuildLeague, _tempBuilds);
    }

    /// <returns>Whether the build is new, or somebody else's now.</returns>
    private bool UpdateBuild(CsClanWarSceneBuild build)
    {
        if (build.ClanId == MyGuildId)
            _myBuildsDic.TryAdd(build.Id, build);
        else
            _myBuildsDic.Remove(build.Id);
        bool isNew = !_buildsDic.TryGetValue(build.Id, out CsClanWarSceneBuild? last) || last.ClanId != build.ClanId;
        if (isNew && last != null)
            _guildBuildDic.GetValueOrDefault(last.ClanId)?.Remove(build.Id);
        if (!_guildBuildDic.TryGetValue(build.ClanId, out List<int>? builds))
            _guildBuildDic.Add(build.ClanId, builds = []);
        if (!builds.Contains(build.Id))
            builds.Add(build.Id);
        _buildsDic[build.Id] = build;
        return isNew;
    }

    private void UpdatePlayer(int guildId, uint playerId, CsClanWarSync? sync)
    {
        if (sync == null || !_guildPlayers.TryGetValue(guildId, out Dictionary<uint, GuildPlayer>? players))
            return;
        if (!players.TryGetValue(playerId, out GuildPlayer? player))
        {
            Log.Error("没有找到玩家 uid：" + playerId);
            return;
        }
        player.ClanWarPlayer.Sync = sync;
        DispatchEvent(MEventType.UpdatePlayerGuildLeague, player);
    }

    private void UpdatePlayer(int guildId, CsClanWarPlayer record)
    {
        if (!_guildPlayers.TryGetValue(guildId, out Dictionary<uint, GuildPlayer>? players))
            _guildPlayers.Add(guildId, players = []);
        if (players.TryGetValue(record.Uin, out GuildPlayer? player))
        {
            player.ClanWarPlayer.Sync = record.Sync ?? player.ClanWarPlayer.Sync;
            player.ClanWarPlayer.Player = record.Player ?? player.ClanWarPlayer.Player;
        }
        else
        {
            bool isSameGuild = guildId == MyGuildId;
            player = new GuildPlayer(guildId, record, isSameGuild, isSameGuild && record.Uin == MyPlayerId);
            players.Add(record.Uin, player);
        }
        DispatchEvent(MEventType.UpdatePlayerGuildLeague, player);
    }

    /// <summary>All players of a guild, who may be many: some at once, the others in the next frames.</summary>
    private void UpdateGuildPlayers(CsClanWarClan? guild)
    {
        if (!_isEntered || guild == null)
            return;
        bool isWaiting = _waitingPlayers.Count > 0;
        foreach (CsClanWarPlayer player in guild.Players)
            _waitingPlayers.Enqueue((guild.Id, player));
        if (isWaiting)
            return;
        ShowPlayers(0f);
        if (_waitingPlayers.Count > 0)
            Scheduler.NeverPause.RepeatCall(0f, ShowPlayers);
    }

    private void ShowPlayers(float elapsed)
    {
        for (int i = 0; i < PlayersInAFrame && _waitingPlayers.TryDequeue(out (int GuildId, CsClanWarPlayer Player) next); i++)
            UpdatePlayer(next.GuildId, next.Player);
        if (_waitingPlayers.Count == 0)
            Scheduler.NeverPause.CancelCallback(ShowPlayers);
    }
}
