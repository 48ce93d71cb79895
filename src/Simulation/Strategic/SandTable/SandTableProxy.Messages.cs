using ClientOnly.SandTable.Data;
using Protocol;
using SyncState = Protocol.CsSandboxSync.Types.SandboxSyncState;

namespace CSCommon.SandTable;

// The game server's answers and broadcasts about players.
public partial class SandTableProxy
{
    /// <summary>Whose players are still to be asked for, from this page of the first one on.</summary>
    private readonly Queue<CsSandboxLeague> _leagues = [];

    private int _page;

    public void MsgSandboxRes(IMessage message)
    {
        if (!IsEnabled || message is not CsSandboxRes response)
            return;
        switch (response.Req?.Op)
        {
            case CsSandboxReq.Types.SandboxReqOp.Enter:
                MsgSandTableScene(true, response.Enter?.Scene);
                break;
            case CsSandboxReq.Types.SandboxReqOp.Move or CsSandboxReq.Types.SandboxReqOp.Boost:
                SyncActorState(Manager.MyActor, response.Sync);
                break;
            case CsSandboxReq.Types.SandboxReqOp.Suicide:
                SyncActorState(Manager.MyActor, response.Sync);
                if (Manager.MyActor != null && response.Sync != null)
                    DispatchEvent(MEventType.FocusMyActor);
                break;
            case CsSandboxReq.Types.SandboxReqOp.ViewLeague:
                AddOrUpdateActor(response.League);
                break;
            case CsSandboxReq.Types.SandboxReqOp.Broadcast when response.Broadcast is { } broadcast:
                if (broadcast.Event == CsSandboxBroadcast.Types.SandboxBroadcastEvent.Sync)
                    MsgSandTableScene(false, broadcast.Scene);
                else if (broadcast.Event == CsSandboxBroadcast.Types.SandboxBroadcastEvent.Battle)
                    MsgSandTableBattle(broadcast.Battle);
                break;
        }
    }

    private void MsgSandTableScene(bool isEnter, CsSandboxScene? scene)
    {
        if (scene == null)
            return;
        UpdateBuildingState(isEnter, scene.Builds);
        if (isEnter)
        {
            QueryLeaguesPlayer(scene.Leagues);
            return;
        }
        foreach (CsSandboxLeague league in scene.Leagues)
            AddOrUpdateActor(league);
    }

    /// <summary>Asks for all players: the first page at once, then one at the end of each drawn frame.</summary>
    private void QueryLeaguesPlayer(RepeatedField<CsSandboxLeague> leagues)
    {
        foreach (CsSandboxLeague league in leagues)
            _leagues.Enqueue(league);
        Scheduler.NeverPause.CancelCallback(AskNextPage);
        Scheduler.NeverPause.RepeatCall(0f, AskNextPage);
        AskNextPage(0f);
    }

    private void AskNextPage(float elapsed)
    {
        CsSandboxLeague? league;
        while (_leagues.TryPeek(out league) && _page >= league.Pages)
        {
            _leagues.Dequeue();
            _page = 0;
        }
        if (league == null)
        {
            Scheduler.NeverPause.CancelCallback(AskNextPage);
        }
        else
        {
            SendMessage(MNetwork.NetChannel.Game, CsMsgType.MsgSandboxReq, new CsSandboxReq
            {
                Op = CsSandboxReq.Types.SandboxReqOp.ViewLeague, TargetLeagueId = league.Id, Page = _page++,
            });
        }
    }

    private void AddOrUpdateActor(CsSandboxLeague? league)
    {
        if (league == null)
            return;
        uint mine = GameState.Manager.Uin;
        foreach (CsSandboxPlayer player in league.Players)
        {
            if (!ShouldAddOrUpdateActor(player, mine))
                continue;
            ActorData actor = Manager.AddOrGetActor(player.Uin, mine, out bool existed);
            actor.Name = player.Name;
            actor.LeagueId = league.Id;
            actor.Avatar = player.Avatar;
            string? headIcon = actor.HeadIcon;
            actor.HeadIcon = _roleProxy.Manager.GetHeroConfig(player.HeroId)?.Model.AssetName;
            DispatchEvent(MEventType.AddActor, actor);
            if (actor.HeadIcon != headIcon)
                DispatchEvent(MEventType.UpdateActorIcon, actor);
            SyncActorState(actor, player.Sync);
            if (!existed && actor.IsMine)
                DispatchEvent(MEventType.FocusMyActor);
        }
    }

    /// <summary>Those who stand about in their cities aren't shown before they do something.</summary>
    private bool ShouldAddOrUpdateActor(CsSandboxPlayer player, uint mine) =>
        player.Sync?.State is SyncState.Move or SyncState.Battle || player.Uin == mine || Manager.GetActor(player.Uin) != null;

    private void SyncActorState(ActorData? actor, CsSandboxSync? sync)
    {
        if (actor == null || sync == null)
            return;
        if (actor.Power != sync.CurrentFighting)
        {
            actor.Power = sync.CurrentFighting;
            DispatchEvent(MEventType.UpdateActorPower, actor);
        }
        switch (sync.State)
        {
            case SyncState.Idle:
                Stand(actor, sync.TargetGrid);
                JoinFight(actor, Manager.GetBuilding(sync.TargetGrid));
                break;
            case SyncState.Move when sync.Seconds == 0:
                Stand(actor, sync.TargetGrid);
                break;
            case SyncState.Move:
                Set(actor, ActorData.StateEnum.Moving, sync.StartGrid);
                MEventType.MoveActorParam.Actor = actor;
                MEventType.MoveActorParam.Elapsed = sync.MoveSeconds - sync.Seconds;
                MEventType.MoveActorParam.Duration = sync.MoveSeconds;
                MEventType.MoveActorParam.TargetBuilding = sync.TargetGrid;
                DispatchEvent(MEventType.MoveActor, MEventType.MoveActorParam);
                MEventType.MoveActorParam.Clear();
                break;
            case SyncState.Battle:
                if (!FightsAt(actor, sync.TargetGrid, sync.IsAtk) || IsFirst(actor, Manager.GetBuilding(sync.TargetGrid)))
                    Fight(actor, sync.TargetGrid, sync.IsAtk);
                break;
            case SyncState.Revive:
                Set(actor, ActorData.StateEnum.Die, sync.TargetGrid);
                DispatchEvent(MEventType.ActorDie, actor);
                break;
        }
    }

    private static void Set(ActorData actor, ActorData.StateEnum state, int building)
    {
        actor.State = state;
        actor.CurrentBuilding = building;
    }

    private void Stand(ActorData actor, int building)
    {
        Set(actor, ActorData.StateEnum.Idle, building);
        DispatchEvent(MEventType.SetActorPosition, actor);
    }

    private void Fight(ActorData actor, int building, bool isAttacker)
    {
        Set(actor, ActorData.StateEnum.Fighting, building);
        actor.IsAttacker = isAttacker;
        DispatchEvent(MEventType.ActorFight, actor);
    }

    /// <summary>Where and for whom matters: what came between may be lost with the connection.</summary>
    private static bool FightsAt(ActorData actor, int building, bool isAttacker) =>
        actor.State == ActorData.StateEnum.Fighting && actor.CurrentBuilding == building && actor.IsAttacker == isAttacker;

    /// <summary>Who stands in a city that is fought over may wait for his turn there.</summary>
    private void JoinFight(ActorData actor, BuildingData city)
    {
        if (city.State is not (BuildState.Pvp or BuildState.Pvn))
            return;
        if (city.Attackers.Contains(actor.Id))
            Fight(actor, city.Id, true);
        else if (city.Defenders.Contains(actor.Id))
            Fight(actor, city.Id, false);
    }

    private static bool IsFirst(ActorData actor, BuildingData city) =>
        city.Attackers.Count > 0 && city.Attackers[0] == actor.Id || city.Defenders.Count > 0 && city.Defenders[0] == actor.Id;
}
