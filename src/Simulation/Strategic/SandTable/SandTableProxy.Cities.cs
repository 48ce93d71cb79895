using ClientOnly.SandTable.Data;
using Protocol;

namespace CSCommon.SandTable;

// Cities, their garrisons, and who fights for them.
public partial class SandTableProxy
{
    private uint _npcMemoryId;

    private void UpdateBuildingState(bool isEnter, RepeatedField<CsSandboxSceneBuild> builds)
    {
        foreach (CsSandboxSceneBuild build in builds)
        {
            BuildingData city = Manager.GetBuilding(build.Id);
            city.Owner = build.LeagueId;
            bool isHurt = build.Hp < city.Hp;
            city.Hp = build.Hp;
            if (isHurt)
                DispatchEvent(MEventType.SandTableBuildingHurt, city);
            BuildState lastState = city.State;
            if (isEnter)
            {
                // Who fell while the connection was lost isn't told: a garrison comes anew.
                RemoveAllNpcOfBuilding(city);
                lastState = BuildState.Idle;
            }
            city.State = build.State;
            city.AttackerCount = build.AtkNum;
            city.DefenderCount = build.DefNum;
            city.Attackers = build.AtkUins;
            city.Defenders = build.DefUins;
            city.DefenderNpcCount = build.DefNpcs;
            city.NpcPower = build.CurrentFighting;
            Manager.AddLeagueHome(build.InitialLeagueId, build.Id);
            UpdateNpcPower(city);
            DispatchEvent(MEventType.UpdateBuildingState, city);
            UpdateFightState(lastState, city);
            ChangeState(lastState, city);
        }
    }

    /// <summary>The first of each side fight now, and follow their own news.</summary>
    private void UpdateFightState(BuildState lastState, BuildingData city)
    {
        Gather(city.Attackers, true);
        Gather(city.Defenders, false);

        void Gather(RepeatedField<uint> fighters, bool isAttacker)
        {
            for (int i = 1; i < fighters.Count; i++)
            {
                if (Manager.GetActor(fighters[i]) is { } actor && (lastState != city.State || !FightsAt(actor, city.Id, isAttacker)))
                    Fight(actor, city.Id, isAttacker);
            }
        }
    }

    private void ChangeState(BuildState lastState, BuildingData city)
    {
        switch (lastState, city.State)
        {
            case (BuildState.Pvn, BuildState.Pve):
                // The last soldier of the garrison fell, and the attackers turn to the city itself.
                RefreshActorState(city);
                NpcDie(city);
                RemoveAllNpcOfBuilding(city);
                break;
            case (_, BuildState.Pvn):
                // Not all of a large garrison are shown; others take the place of who fell.
                AddNpcToBuilding(city);
                if (city.DefenderNpc == 0)
                    SendNpcToFight(city);
                break;
            case (BuildState.Pvn, _):
                RemoveAllNpcOfBuilding(city);
                break;
            case (BuildState.Pvp, BuildState.Pve):
                RefreshActorState(city);
                break;
        }
    }

    private void RefreshActorState(BuildingData city)
    {
        if (city.Attackers.Count > 0 && Manager.GetActor(city.Attackers[0]) is { State: ActorData.StateEnum.Fighting } actor)
            DispatchEvent(MEventType.ActorFight, actor);
    }

    private void AddNpcToBuilding(BuildingData city)
    {
        while (city.NpcList.Count < int.Min(city.DefenderNpcCount, MaxNpcCount))
        {
            ActorData npc = Manager.AddOrGetActor(++_npcMemoryId, GameState.Manager.Uin, out _);
            npc.IsNpc = true;
            city.NpcList.Add(npc.Id);
            if (city.NpcConfig != null)
            {
                npc.HeadIcon = _roleProxy.Manager.GetHeadIcon(city.NpcConfig.HeadId);
                npc.Name = city.NpcConfig.ShownName;
            }
            DispatchEvent(MEventType.AddActor, npc);
            Fight(npc, city.Id, false);
        }
    }

    private void SendNpcToFight(BuildingData city)
    {
        if (city.DefenderNpcCount == 0 || city.NpcList.Count == 0)
            return;
        city.DefenderNpc = city.NpcList[0];
        DispatchEvent(MEventType.ActorFight, Manager.GetActor(city.DefenderNpc));
        UpdateNpcPower(city);
    }

    private void UpdateNpcPower(BuildingData city)
    {
        if (Manager.GetActor(city.DefenderNpc) is { } npc && npc.Power < city.NpcPower)
            DispatchEvent(MEventType.UpdateActorPower, npc);
    }

    private void NpcDie(BuildingData city)
    {
        if (Manager.GetActor(city.DefenderNpc) is not { } npc)
            return;
        npc.Power = 0;
        city.DefenderNpc = 0;
        city.NpcList.Remove(npc.Id);
        npc.State = ActorData.StateEnum.Die;
        DispatchEvent(MEventType.ActorDie, npc);
        Manager.RemoveActor(npc.Id);
    }

    private void RemoveAllNpcOfBuilding(BuildingData city)
    {
        foreach (uint id in city.NpcList)
        {
            if (Manager.GetActor(id) == null)
                continue;
            DispatchEvent(MEventType.RemoveActor, id);
            Manager.RemoveActor(id);
        }
        city.NpcList.Clear();
        city.DefenderNpc = 0;
    }

    private void MsgSandTableBattle(CsSandboxBattleInfo? battle)
    {
        if (battle is not { Finish: true })
            return;
        BuildingData city = Manager.GetBuilding(battle.Grid);
        if (battle.WinUin != 0)
            DispatchEvent(MEventType.ActorFight, Manager.GetActor(battle.WinUin));
        else if (city.DefenderNpc != 0)
            DispatchEvent(MEventType.ActorFight, Manager.GetActor(city.DefenderNpc));
        if (battle.Npc == 0 || battle.WinUin == 0 || city.DefenderNpc == 0)
            return;
        NpcDie(city);
        SendNpcToFight(city);
    }
}
