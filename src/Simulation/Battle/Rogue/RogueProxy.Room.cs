using Protocol;

namespace CSCommon.Rogue;

// What the local player owns in a room of the tower defence, and the marks over the units that an ability would reach.
public partial class RogueProxy
{
    private const string FreeRecruit = "PlannedEconomy";

    private CsPworldRoomOne? _myRoom;
    private RogueAbilityDef? _showingDef;
    private bool _showingPreview;

    public void OnPworldRoomInfo(CsPworldRoomInfo roomInfo)
    {
        foreach (CsPworldRoomOne room in roomInfo.Rooms)
            TakeIfMine(room);
    }

    public void OnMyRoomOneChanged(CsPworldRoomOne room) => _myRoom = room;

    /// <summary>What a player has built stands: the player's heroes get the room's buffs and abilities.</summary>
    public void OnEnterRoom(CsPworldRoomOne roomOne, int currentDay)
    {
        TakeIfMine(roomOne);
        foreach (TroopData troop in _troopsProxy.Manager.Troops)
        {
            if (troop.Id == roomOne.Uin && troop.MainLeader is HeroData hero)
                GiveRoom(hero, roomOne, currentDay);
        }
    }

    public int GetRogueCoin() => _myRoom == null ? 0 : (int)CountOf(_myRoom.Items, TowerDefenceItemIdDef.RogueCoinId);

    /// <summary>Build coins spent so far.</summary>
    public long GetCostCoin() => _myRoom == null ? 0 : CountOf(_myRoom.UseItems, TowerDefenceItemIdDef.BuildCoinId);

    /// <summary>How many units the player may still recruit for nothing.</summary>
    public int HaveFreeRecruit()
    {
        foreach (CsPworldRoomSkill skill in _myRoom?.Skills ?? [])
        {
            foreach (int id in GetAbility(skill.SkillId)?.CustomAbility ?? [])
            {
                if (GetCustomAbility(id) is { Type: FreeRecruit })
                    return skill.Effect;
            }
        }
        return 0;
    }

    /// <summary>Marks the units that an ability would reach.</summary>
    public void SetAbilityTargetPreview(RogueAbilityDef definition, bool enable)
    {
        _showingDef = definition;
        _showingPreview = enable;
        if (MyHero is not { } hero)
            return;
        // Only asked for its targets, never learnt.
        var ability = new RogueAbility(hero.RogueAbilityContainer, definition);
        List<RoleData> targets = [];
        ability.GetTargets(targets, true);
        SetPreviewEnable(targets, enable);
    }

    public void SetPreviewEnable(List<RoleData> targets, bool enable) => Presentation.ShowTargetMarks(targets, enable);

    /// <summary>The marks can be drawn now: those asked for meanwhile appear.</summary>
    public void LoadDoneCallback()
    {
        if (_showingPreview && _showingDef != null)
            SetAbilityTargetPreview(_showingDef, true);
    }

    private void TakeIfMine(CsPworldRoomOne room)
    {
        if (_troopsProxy.Manager.MyTroop?.OwnerUin == room.Uin)
            OnMyRoomOneChanged(room);
    }

    private void GiveRoom(HeroData hero, CsPworldRoomOne room, int currentDay)
    {
        foreach (CsPworldRoomBuff buff in room.Buffs)
        {
            var property = (Properties.Property)buff.BuffId;
            if (Properties.IsValid(property))
                hero.Attribute[property] += buff.Val / Properties.Scale;
        }
        foreach (CsPworldRoomSkill skill in room.Skills)
        {
            if (skill.Effect >= 1 && GetAbility(skill.SkillId) is { } ability)
                hero.RogueAbilityContainer.AddAbility(ability, skill.Count, currentDay - skill.Day, false);
        }
    }

    private static long CountOf(IEnumerable<CsItemShow> items, int id)
    {
        foreach (CsItemShow item in items)
        {
            if (item.DefId == id)
                return item.Num;
        }
        return 0;
    }
}
