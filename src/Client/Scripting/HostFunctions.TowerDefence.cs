using System.Globalization;
using System.Numerics;
using CSCommon.Map;
using Protocol;

namespace ClientOnly.Scripting;

// A room of tower defence: the scripts know from the server what is built, and these bring it into the battle. Slot 0 is
// the player's own troop.
internal sealed partial class HostFunctions
{
    private TowerDefenceProxy TowerDefence => Get<StageProxy>().TowerDefenceProxy;

    private void AddTowerDefence()
    {
        Change("UpgradeBuild", lua => UpgradeBuild(lua.Unsigned(1), lua.Integer(2), lua.Boolean(3), lua.Boolean(4)));
        Change("UpdateBuildHp", lua => UpdateBuildHp(lua.Unsigned(1), lua.Integer(2)));
        Change("SellBuild", lua =>
        {
            Get<BuildingProxy>().RemoveSlotStand(lua.Unsigned(1), lua.Integer(2));
            _facade.DispatchEvent(MEventType.UpdateSlotActive);
        });
        Do("TDStartBattle", _ => { });
        Change("EnterNextRound", _ =>
        {
            if (Get<StageProxy>().IsNight)
                TowerDefence.TestPassWin();
        });
        Change("ReviveResetRound", _ => TowerDefence.ReviveResetRound());
        Do("PrepareGameData", lua => TowerDefence.PrepareGameData(lua.Unsigned(1), lua.Integer(2)));
        Change("EmBattleHeroPointData", lua => SetHeroPoints(lua.Text(1)));
        Answer("GetBuildingSlotViewPos", lua => ScriptValue.Host(FindSlotUnit(lua.Integer(1))));
        Do("PlayEventEffect", lua => PlayEventEffect(lua.Unsigned(1), lua.Text(2)));
        Do("ClearEventEffect", _ => _facade.DispatchEvent(MEventType.ClearTDEventEffect));
        Change("ChangeBuildSolider", lua => ChangeSoldiers(lua.Integer(1), lua.Integer(2)));
        Answer("GetTDDamageStatistics", _ => ScriptValue.Host(GetDamage()));
    }

    private static bool IsHero(InteractType type) => type is InteractType.MeleeHeroSlot or InteractType.RangedHeroSlot;

    /// <summary>Puts what the server knows of a slot in the place of what stands there.</summary>
    private void UpgradeBuild(uint uin, int slotId, bool skipTween, bool createSoldiers)
    {
        if (slotId == 0 || Get<TowerDefenceRoomProxy>().GetBuildInfo(uin, slotId) is not { } build)
            return;
        if (TowerDefence.Manager.GetTowerDefenceItemDef(build.CheckId) is not { } item)
        {
            Log.Error("UpgradeBuild select id error " + build.CheckId);
            return;
        }
        bool isReplaced = Get<BuildingProxy>().RemoveSlotStand(uin, slotId);
        uint unitId = IsHero(item.InteractType)
            ? Get<StageProxy>().CreateHeroTroop(uin, build, createSoldiers)?.MainLeader?.Id ?? 0
            : Get<StageProxy>().CreateMonsterBuilding(uin, build)?.Id ?? 0;
        _facade.DispatchEvent(MEventType.UpdateSlotActive);
        if (!skipTween)
        {
            MEventType.TowerDefenceShowBuildTweenClass tween = MEventType.TowerDefenceShowBuildTweenParam;
            (tween.ItemId, tween.SlotId, tween.InteractType) = (build.CheckId, slotId, item.InteractType);
            _facade.DispatchEvent(MEventType.ShowBuildEndTween, tween);
        }
        if (build.Level > 1 && unitId != 0 && isReplaced)
            _facade.DispatchEvent(MEventType.ShowBuildUpgradeEffect, unitId);
    }

    private void UpdateBuildHp(uint uin, int slotId)
    {
        if (Get<TowerDefenceRoomProxy>().GetBuildInfo(uin, slotId) is not { } build)
            return;
        if (slotId == 0)
        {
            SetHp(Get<TroopsProxy>().Manager.GetTroopData(uin) ?? throw new ArgumentException("no troop of player " + uin), build);
            return;
        }
        if (TowerDefence.Manager.GetTowerDefenceItemDef(build.CheckId) == null)
        {
            Log.Error("UpdateBuildHp select id error " + build.CheckId);
            return;
        }
        if (Get<BuildingProxy>().GetBuildingSlotBySlotId(slotId) is not { OccupyUnitId: not 0 } slot)
            return;
        if (IsHero(slot.InteractType))
        {
            if (Get<TroopsProxy>().Manager.GetTroopData(slot.OccupyUnitId) is { } troop)
                SetHp(troop, build);
        }
        else if (Get<RoleProxy>().Manager.GetRole(slot.OccupyUnitId) is { } unit)
        {
            SetHp(unit, build);
            if (unit.Group is { } group)
                Get<GroupAdapterProxy>().UpdateGroupPower(group, false);
            TowerDefence.RoleHurt(unit);
        }
    }

    private void SetHp(TroopData troop, CsPworldBuildOne build)
    {
        if (troop.MainLeader is not { } leader)
            return;
        SetHp(leader, build);
        Get<GroupAdapterProxy>().UpdateGroupPower(troop, false);
    }

    private static void SetHp(RoleData unit, CsPworldBuildOne build)
    {
        unit.MaxHp = build.MaxHp;
        unit.Hp = build.Hp;
    }

    /// <summary>Pairs of whole numbers, all in one row.</summary>
    private void SetHeroPoints(string text)
    {
        StageProxy stage = Get<StageProxy>();
        string[] parts = text.Split(',');
        if (!stage.IsTowerDefence || stage.DungeonType != CsPworldType.PworldtypeNewPve || parts.Length % 2 != 0)
            return;
        int[] numbers = Array.ConvertAll(parts, static part => int.Parse(part, CultureInfo.InvariantCulture));
        var points = new List<fix2>();
        for (int i = 0; i < numbers.Length; i += 2)
            points.Add(new(numbers[i], numbers[i + 1]));
        TowerDefence.SetEmBattleHeroPointData(points);
    }

    private BuildingSlot.SlotData FindSlotUnit(int slotId)
    {
        uint unitId = slotId == 0
            ? Get<TroopsProxy>().Manager.MyTroop?.MainLeader?.Id ?? 0
            : Get<BuildingProxy>().GetBuildingSlotBySlotId(slotId)?.TriggerId ?? 0;
        Role? unit = View<RoleMediator>().GetRole(unitId);
        Vector3 bar = GameGlobalSetting.MainCamera!.WorldToViewportPoint(unit?.HudWorldPoint ?? default);
        return new(unitId, slotId, unit?.Transform.Position ?? default, bar);
    }

    /// <summary>Shows effects on a player's slots, given as pairs of a built thing and its effect.</summary>
    private void PlayEventEffect(uint uin, string text)
    {
        if (Get<TowerDefenceRoomProxy>().GetRoomOne(uin) is not { Builds.Count: > 0 } member || !StringUtils.ParseFix2Arr(text, out fix2[] effects))
            return;
        foreach (CsPworldBuildOne build in member.Builds)
        {
            int index = Array.FindIndex(effects, effect => fix.FloorToInt(effect.x) == build.CheckId);
            if (index < 0 || Get<BuildingProxy>().GetBuildingSlotBySlotId(build.SlotId) is not { } slot)
                continue;
            MEventType.RoleEffectParamClass effect = MEventType.RoleEffectParam;
            (effect.RoleId, effect.EffectId) = (slot.TriggerId, fix.FloorToInt(effects[index].y));
            _facade.DispatchEvent(MEventType.CreateTDEventEffect, effect);
        }
    }

    private void ChangeSoldiers(int slotId, int change)
    {
        TroopsProxy troops = Get<TroopsProxy>();
        TroopData? troop = slotId == 0 ? troops.Manager.MyTroop : null;
        if (troop == null && Get<BuildingProxy>().GetBuildingSlotBySlotId(slotId) is { } slot)
            troop = troops.Manager.GetTroopData(slot.OccupyUnitId);
        if (troop?.MainLeader is not HeroData hero)
            return;
        if (change > 0)
            troops.AddSoldierForTowerDefence(troop, hero, change);
        else if (change < 0)
            troops.RemoveSoldierForTowerDefence(troop, -change);
    }

    /// <summary>What each of the player's slots has dealt in the running night.</summary>
    private Dictionary<int, long> GetDamage()
    {
        var damage = new Dictionary<int, long>();
        if (!Get<StageProxy>().IsTowerDefence || !Get<StageProxy>().IsNight)
            return damage;
        foreach (CsPworldBuildOne build in Get<TowerDefenceRoomProxy>().GetAllBuildInfo(Account.Uin))
        {
            if (TowerDefence.Statistics.TryGetValue(build.SlotId, out long dealt))
                damage[build.SlotId] = dealt;
        }
        return damage;
    }
}
