using Protocol;

namespace CSCommon.Troops;

// Who steers a troop: the player, or the AI in the player's place.
public partial class TroopsProxy
{
    private const int SwitchTroopEffect = 1615;

    /// <summary>What each player steers: his own troop, or in tower defence that of a hero whom he placed.</summary>
    private readonly Dictionary<uint, TroopData> _controlTroops = [];

    /// <summary>The troop that the local player controls.</summary>
    public TroopData? ControlTroop => ControlTroopOf(GameState.Manager.Uin);

    public TroopData? ControlTroopOf(uint uin) => _controlTroops.GetValueOrDefault(uin);

    /// <summary>The main hero of a player's own troop.</summary>
    public HeroData? HeroOf(uint uin) => _manager.GetTroopData(uin)?.MainLeader as HeroData;

    /// <summary>
    /// The main heroes of all human participants, in the server's order. What holds for the local player's hero must hold for
    /// theirs: each of them sits at a client that computes the same battle.
    /// </summary>
    public IEnumerable<HeroData> PeoplesHeroes()
    {
        foreach (CsPworldPlayer player in _stageProxy.CsPlayers ?? [])
        {
            if (player.State != PworldPlayerState.PpsRobot && HeroOf(player.Uin) is { } hero)
                yield return hero;
        }
    }

    /// <summary>The player steers this troop from now on.</summary>
    public void SetControlTroop(uint uin, TroopData troop)
    {
        if (ControlTroopOf(uin) == troop)
            return;
        _controlTroops[uin] = troop;
        if (troop.MainLeader is { } leader)
        {
            leader.IgnoreMapLimit = false;
            leader.IgnoreCollision = false;
        }
        if (uin != GameState.Manager.Uin)
            return;
        if (troop.MainLeader is HeroData hero)
            HostLuaBridge.SwitchTroop(hero.SerialNumber);
        SetObservedTroop(troop);
    }

    public void SetObservedTroop(TroopData? troop)
    {
        if (troop == null)
            return;
        _manager.SetObservedTroop(troop);
        DispatchEvent(MEventType.SetObservedTroop, troop);
    }

    /// <summary>The player takes over the one of his heroes that has the skill slot (tower defence).</summary>
    public void SwithTroop(uint uin, int slotIndex)
    {
        for (int i = 0; i < _tmpTroops.Count; i++)
        {
            TroopData troop = _tmpTroops[i];
            if (troop.OwnerUin != uin || troop.MainLeader is not HeroData { IsSummoned: false } hero || hero.SkillSlotIndex != slotIndex)
                continue;
            var old = ControlTroopOf(uin)?.MainLeader as HeroData;
            if (old == hero)
                continue;
            if (old != null && uin == GameState.Manager.Uin)
            {
                MEventType.SwithTroopParam.OriRole = old;
                MEventType.SwithTroopParam.TarRole = hero;
                DispatchEvent(MEventType.SwithTroop, MEventType.SwithTroopParam);
            }
            SetControlTroop(uin, troop);
            if (!_stageProxy.Mode.IsAutoSkillOf(uin))
            {
                _towerDefenceAIProxy.RemoveHeroAI(hero);
                if (!hero.IsStatic)
                    _roleProxy.StopMove(hero, false);
            }
            _effectProxy.AddEffect(hero, SwitchTroopEffect);
        }
        _stageProxy.Mode.SetAutoSkill(uin, _stageProxy.Mode.IsAutoSkillOf(uin));
    }

    public void SwitchAutoState(TroopData troop)
    {
        SetAutoState(troop, !troop.IsAutomatic);
        if (_stageProxy.TroopInfos.TryGetValue(troop.Id, out StageProxy.TroopInfo? info))
            info.IsAutomatic = troop.IsAutomatic;
    }

    public void SetAutoState(TroopData troop, bool active)
    {
        if (active == troop.IsAutomatic)
            return;
        troop.IsAutomatic = active;
        if (active)
        {
            _troopsAI.Manager.UnselectTarget(troop, troop.Target);
            StopChasing(troop);
            ExitFightState(troop);
            StopMove(troop);
            EnableAIForPlayer(troop);
        }
        else
        {
            _troopsAI.RemoveAI(troop);
            ExitFightState(troop);
            StopMove(troop);
        }
        HostLuaBridge.SwitchAutoState(troop.Id, active);
    }

    /// <summary>The AI is that of the battle kind's robots, one of theirs by chance.</summary>
    public void EnableAIForPlayer(TroopData troop)
    {
        if (_stageProxy.AutoFight || _stageProxy.Current is not { RobotId: not 0 } stage || troop.IsControlByAI)
            return;
        TroopRobotData? config = _troopsAI.Manager.GetRobotConfig(stage.RobotId);
        int[]? list = _stageProxy.MobaLike ? config?.CrystalAI : config?.AI;
        if (list is { Length: > 0 })
            _troopsAI.AddAI(troop, list[Random.NextInt(0, list.Length)]);
    }

    /// <summary>A player who left is stood in for, and finds the troop steered as before when coming back.</summary>
    public void UpdateOnlineState(TroopData troop, PworldPlayerState state)
    {
        if (state == troop.OnlineState)
            return;
        switch (troop.OnlineState, state)
        {
            case (PworldPlayerState.PpsOffline, PworldPlayerState.PpsOnline):
                SetAutoState(troop, _stageProxy.TroopInfos.TryGetValue(troop.Id, out StageProxy.TroopInfo? info) && info.IsAutomatic);
                HostLuaBridge.UpdatePlayerOnlineState(troop.Id, true);
                break;
            case (PworldPlayerState.PpsOnline, PworldPlayerState.PpsOffline):
                SetAutoState(troop, true);
                HostLuaBridge.UpdatePlayerOnlineState(troop.Id, false);
                break;
            default:
                Log.Error($"未知的在线状态： {troop.OnlineState} : {state}");
                break;
        }
        troop.OnlineState = state;
    }
}
