using Protocol;

namespace CSCommon.TowerDefence;

// How a night ends, what the server hears of it, and the morning after.
public partial class TowerDefenceProxy
{
    private const int DawnEffectsMisc = 515;

    private const int Lost = 0;
    private const int Won = 1;
    private const int WonLastRound = 2;

    /// <summary>Seconds after dawn at which a hero glows, vanishes and appears again.</summary>
    private static readonly fix[] DawnSteps = [(fix)5 / 10, (fix)7 / 10, (fix)9 / 10];

    private readonly List<DawnReturn> _returns = [];

    /// <summary>What the server hears of the battle; every round that ends adds to it.</summary>
    private CsPworldLeaveRoom _leaveReq = new();

    private void ClearRounds()
    {
        _leaveReq = new();
        _returns.Clear();
    }

    public override void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (attacker?.Group is not { } killer || _current == null)
            return;
        HostLuaBridge.UpdateTroopScore(killer.Id, (monster.Group as MonsterGroupData)?.Score ?? 0);
        HostLuaBridge.KillMonster(killer.Id, monster.SerialNumber);
        if (_mainCity != null && monster == _mainCity.MainLeader)
            DispatchEvent(MEventType.MoveCameraToCrystal, monster);
    }

    /// <summary>A death that opens a story wins no round.</summary>
    public override void MonsterGroupDie(RoleData? attacker, MonsterData monster)
    {
        if (_current == null || _towerDefenceLogic is not { InFighting: true } logic || monster.Group is not MonsterGroupData group)
            return;
        logic.RemoveGroup(group);
        if (monster.InteractType == InteractType.MainBuild && _allBuilds.TryGetValue(monster.Id, out int slotId))
            DispatchEvent(MEventType.AddTowerDieEffect, slotId);
        if (!logic.IsAllMonsterDead())
        {
            if (group == _mainCity)
                RoundGameOver(false);
        }
        else if (monster.LeaveStoryGroupId == 0)
        {
            RoundGameOver(true);
        }
    }

    /// <summary>Ends the round as won when all its monsters are dead.</summary>
    public void CheckGameOver()
    {
        if (_towerDefenceLogic is { InFighting: true } logic && logic.IsAllMonsterDead())
            RoundGameOver(true);
    }

    /// <summary>Ends the round as won.</summary>
    public void TestPassWin() => RoundGameOver(true);

    public void RoundGameOver(bool win)
    {
        if (_current == null || _towerDefenceLogic is not { } logic)
            return;
        Log.Info("RoundGameOver");
        logic.CurrentRoundEnd();
        _stageProxy.SetDayAndNight(false);
        _towerDefenceRoomProxy.EndNight();
        int state = !win ? Lost : logic.IsPassGame() ? WonLastRound : Won;
        if (state == Won)
            _fightProxy.StopFight(null);
        GameOver(win, isPassAll: state != WonLastRound);
        if (state == Won)
            EnterNextRound();
        HostLuaBridge.SetTDResultState(state);

        MEventType.EventCommonDataParam1.SlotId = -1;
        MEventType.EventCommonDataParam1.Active = false;
        DispatchEvent(MEventType.UpdateSlotSelect, MEventType.EventCommonDataParam1);
        SetCameraSize(_current.CameraSize);
        foreach (HeroData hero in _troopsProxy.PeoplesHeroes())
            _rogueProxy.RemoveHeroDataDayRogueAbility(hero);
    }

    /// <param name="isPassAll">The battle goes on after this result.</param>
    private void GameOver(bool win, bool isPassAll)
    {
        _towerDefenceLogic!.PauseTime(fix.MaxValue);
        _leaveReq.Win = win;
        SetReqInfo(_leaveReq);
        _stageProxy.GameOver(_leaveReq, isPassAll);
    }

    private void EnterNextRound()
    {
        _stageProxy.SetDayAndNight(false);
        _towerDefenceLogic!.EnterNextRound();
        NightEndTween();
    }

    /// <summary>Back to the day after a lost night: the player plays on.</summary>
    public void ReviveResetRound()
    {
        _stageProxy.SetDayAndNight(false);
        if (RoomInfo is not { } room)
        {
            Log.Error("csPworldRoomInfo is null");
            return;
        }
        _towerDefenceLogic?.ResetCurrentRound(room.Day);
        NightEndTween();
    }

    /// <summary>At dawn each player has his own hero again, and everybody's returns to where it began.</summary>
    private void NightEndTween()
    {
        foreach (HeroData hero in _troopsProxy.PeoplesHeroes())
        {
            var troop = (TroopData)hero.Group!;
            if (hero.SkillData is { } skill)
                _troopsProxy.SwithTroop(troop.Id, skill.SlotIndex);
            _troopsProxy.StopMove(troop);
        }
        FollowMyTroop();
        for (int i = 0; i < (RoomInfo?.Rooms.Count ?? 0); i++)
            _returns.Add(new() { Uin = RoomInfo!.Rooms[i].Uin, Place = i });
        // The scripts may place heroes at once, and these need their owner.
        ReturnHeroes(fix.Zero);
    }

    /// <summary>By day the camera is with the own troop, wherever the night has left it.</summary>
    private void FollowMyTroop()
    {
        if (MyTroop is { } mine)
        {
            MEventType.CameraFollowStateParam.EnableFollow = true;
            MEventType.CameraFollowStateParam.EnableZoom = true;
            MEventType.CameraFollowStateParam.Target = mine;
            DispatchEvent(MEventType.SetCameraFollowState, MEventType.CameraFollowStateParam);
        }
        if (_current != null)
            SetCameraSize(_current.CameraSize);
    }

    private void ReturnHeroes(fix deltaTime)
    {
        for (int i = _returns.Count - 1; i >= 0; i--)
        {
            DawnReturn way = _returns[i];
            way.Elapse += deltaTime;
            if (_troopsProxy.HeroOf(way.Uin) == null)
                BringBack(way.Uin);
            if (way.Elapse < DawnSteps[way.Step])
                continue;
            if (_troopsProxy.Manager.GetTroopData(way.Uin) is not { MainLeader: HeroData hero } troop || !ReturnHero(way, troop, hero))
                _returns.RemoveAt(i);
        }
    }

    /// <summary>Whoever's own hero fell by night has him again: without him he could neither walk nor place others.</summary>
    private void BringBack(uint uin)
    {
        if (_towerDefenceRoomProxy.GetRoomOne(uin) is not { } member
            || _stageProxy.TroopInfos.GetValueOrDefault(uin) is not { PlayerData: { } player } info)
        {
            return;
        }
        if (_troopsProxy.Manager.GetTroopData(uin) is { } fallen)
            _troopsProxy.RemoveTroop(fallen);
        _roleProxy.ForgetFallen(uin);
        TroopData troop = AddPlayer(player, info.Position, info.Camp, 0, true);
        troop.ChildTroopData.AddRange(_troopsProxy.Manager.Troops.FindAll(each => each.HeroSingleTroop && each.OwnerUin == uin));
        AddSoldiers(uin, _towerDefenceRoomProxy.GetBuildInfo(uin, OwnTroopSlot)?.SoldierNum ?? 0);
        _rogueProxy.OnEnterRoom(member, RoomInfo!.Day);
        _rogueProxy.RemoveHeroDataDayRogueAbility(troop.MainLeader as HeroData);
        if (troop.IsMine)
            FollowMyTroop();
    }

    /// <summary>The hero vanishes and appears at its spawn point. False when it is there.</summary>
    private bool ReturnHero(DawnReturn way, TroopData troop, HeroData hero)
    {
        switch (way.Step++)
        {
            case 0:
                if (hero.ShadowEffectId != 0)
                {
                    AddRoleEffect(hero, hero.ShadowEffectId);
                    DispatchEvent(MEventType.CreateTroopDone, troop);
                }
                AddDawnEffect(hero, 0);
                return true;
            case 1:
                DispatchEvent(MEventType.HideRole, hero);
                return true;
            default:
                DispatchEvent(MEventType.ShowRole, hero);
                MapData map = _mapProxy.Manager.Current;
                if ((_stageProxy.IsPVPTowerDefence ? map.SpawnPointForTeam : map.SpawnPoint) is { Length: > 0 } points)
                    hero.Position = points[way.Place % points.Length];
                hero.Rotation = fix.Zero;
                DispatchEvent(MEventType.SyncRolePositionAndRotation, hero);
                AddDawnEffect(hero, 1);
                if (_stageProxy.IsPVPTowerDefence && way.Uin == GameState.Manager.Uin)
                    _towerDefenceRoomProxy.UpdateSyncPosState();
                return false;
        }
    }

    private void AddDawnEffect(HeroData hero, int index)
    {
        MiscConfig.Get(DawnEffectsMisc, index, out int effect);
        AddRoleEffect(hero, effect);
    }

    private void AddRoleEffect(HeroData hero, int effectId)
    {
        MEventType.RoleEffectParam.RoleId = hero.Id;
        MEventType.RoleEffectParam.EffectId = effectId;
        DispatchEvent(MEventType.AddRoleEffect, MEventType.RoleEffectParam);
    }

    /// <summary>A player's hero on its way back to where it began.</summary>
    private sealed class DawnReturn
    {
        public uint Uin;

        /// <summary>In the room.</summary>
        public int Place;
        public fix Elapse;
        public int Step;
    }

    /// <summary>Fills the result; whether the round was won stands there already.</summary>
    protected virtual void SetReqInfo(CsPworldLeaveRoom result)
    {
        if (result.Win)
            SetLeaveReqData(result);
        SetMonsterIds(result);
    }

    /// <summary>What the player has built, and the coins he picked up.</summary>
    protected void SetLeaveReqData(CsPworldLeaveRoom result)
    {
        if (RoomInfo == null)
        {
            Log.Error("csPworldRoomInfo is null");
            return;
        }
        foreach (CsPworldBuildOne build in _towerDefenceRoomProxy.GetRoomOne(GameState.Manager.Uin)?.Builds ?? [])
        {
            result.Builds.Add(new CsPworldRoomBuildReqInfo
            {
                SlotId = build.SlotId,
                HurtVal = _statistics.GetValueOrDefault(build.SlotId),
                Hp = HpOf(build),
            });
        }
        foreach ((int id, int count) in _dropCoinDict)
            result.Items.Add(new CsItemShow { DefId = id, Num = count });
        _dropCoinDict.Clear();
    }

    /// <summary>-1 for what is no more. The main building is never gone for good.</summary>
    private long HpOf(CsPworldBuildOne build)
    {
        if (build.SlotId == OwnTroopSlot)
            return WholeHp(_troopsProxy.Manager.GetTroopData(GameState.Manager.Uin)?.MainLeader);
        if (_buildingProxy.GetBuildingSlotBySlotId(build.SlotId) is not { } slot
            || Manager.GetTowerDefenceItemDef(build.CheckId) is not { } item || item.InteractType == InteractType.None)
        {
            return -1;
        }
        long hp = WholeHp(item.IsHero
            ? _troopsProxy.Manager.GetTroopData(slot.OccupyUnitId)?.MainLeader
            : _roleProxy.Manager.GetRole(slot.OccupyUnitId));
        return hp == 0 && item.InteractType == InteractType.MainBuild ? 1 : hp;
    }

    private static long WholeHp(RoleData? role) => role == null ? -1 : fix.FloorToInt(role.Hp);

    /// <summary>The leaders that the night brought.</summary>
    private void SetMonsterIds(CsPworldLeaveRoom result)
    {
        foreach (int groupId in Manager.GetMonsterGroupIdsByChapterIdAndDay(_current!.ID, _towerDefenceLogic!.RoundIdx + 1))
        {
            if (_wildMonsterProxy.Manager.GetMonsterGroupConfig(groupId) is [{ Leaders: [{ } leader, ..] }, ..])
                result.MonsterIds.Add(leader.Id);
        }
    }
}
