using Protocol;

namespace CSCommon.Rogue;

// What the local player owns in a room of the tower defence, and the marks over the units that an ability would reach.
public partial class RogueProxy
{
    private const string FreeRecruit = "PlannedEconomy";

    private RogueAbilityDef? _showingDef;
    private bool _showingPreview;

    private CsPworldRoomOne? MyRoom => _towerDefenceRoomProxy.GetRoomOne(GameState.Manager.Uin);

    /// <summary>What a player has built stands: the player's heroes get the room's buffs and abilities.</summary>
    public void OnEnterRoom(CsPworldRoomOne roomOne, int currentDay)
    {
        foreach (TroopData troop in _troopsProxy.Manager.Troops)
        {
            if (troop.Id == roomOne.Uin && troop.MainLeader is HeroData hero)
                GiveRoom(hero, roomOne, currentDay);
        }
    }

    public int GetRogueCoin() => (int)CountOf(MyRoom?.Items, TowerDefenceItemIdDef.RogueCoinId);

    /// <summary>Build coins spent so far.</summary>
    public long GetCostCoin() => GetCostCoin(GameState.Manager.Uin);

    public long GetCostCoin(uint uin) => CountOf(_towerDefenceRoomProxy.GetRoomOne(uin)?.UseItems, TowerDefenceItemIdDef.BuildCoinId);

    /// <summary>How many units the player may still recruit for nothing.</summary>
    public int HaveFreeRecruit()
    {
        foreach (CsPworldRoomSkill skill in MyRoom?.Skills ?? [])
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

    /// <summary>For scripts, which hand over the units' views as well.</summary>
    public void SetPreviewEnable(object views, List<RoleData> targets, bool enable) => SetPreviewEnable(targets, enable);

    /// <summary>The marks can be drawn now: those asked for meanwhile appear.</summary>
    public void LoadDoneCallback()
    {
        if (_showingPreview && _showingDef != null)
            SetAbilityTargetPreview(_showingDef, true);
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

    private static long CountOf(RepeatedField<CsItemShow>? items, int id)
    {
        foreach (CsItemShow item in items ?? [])
        {
            if (item.DefId == id)
                return item.Num;
        }
        return 0;
    }
}
