/*
 * Counts matching tags over the buildings in the player's room and calls AddAbility as often as
 * that. OnAttach fetches the proxies and subscribes OnDayToNight, which does the counting with
 * CountTags; OnDetach unsubscribes it.
 */
using Protocol;

namespace CSCommon.Rogue.Effects;

/// <summary>
/// Who hears of nightfall learns an ability once for every tag that its player's buildings carry. So far nobody does: the day's
/// abilities end before.
/// </summary>
public sealed class AddRogueByAllyTag : IRogueEffect
{
    private int[] _tags = [];
    private int _abilityId;
    private RoleData _roleData = null!;
    private HeroData? _owner;
    private RogueProxy _rogueProxy = null!;
    private TowerDefenceRoomProxy _towerDefenceRoomProxy = null!;
    private StageProxy _stageProxy = null!;

    public void Config(string args)
    {
        var values = new EffectArgs(args);
        _tags = values.Ints(0);
        _abilityId = values.Int(1);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _roleData = roleData;
        // Null if the container's owner is no hero; AddAbility then gets null.
        _owner = rogueAbility.Container.Owner as HeroData;
        _rogueProxy = rogueAbility.Container.RogueProxy;
        _towerDefenceRoomProxy = rogueAbility.Container.RetrieveProxy<TowerDefenceRoomProxy>();
        _stageProxy = rogueAbility.Container.RetrieveProxy<StageProxy>();
        rogueAbility.Hooks.OnDayToNight += OnDayToNight;
    }

    public void OnDetach(RogueHooks hooks) => hooks.OnDayToNight -= OnDayToNight;

    private void OnDayToNight()
    {
        if (_roleData.Group is not { } group || _towerDefenceRoomProxy.GetRoomOne(group.OwnerUin) is not { } room)
            return;
        int count = 0;
        foreach (CsPworldBuildOne build in room.Builds)
        {
            // Buildings without a definition count for nothing.
            if (_stageProxy.TowerDefenceProxy.Manager.FindTowerDefenceItemDef(build.CheckId) is { } item)
                count += CountTags(item);
        }
        // The count is complete before the first ability is added, so what is learnt here can't
        // change it or disturb the loop over the buildings.
        for (int i = 0; i < count; i++)
            _rogueProxy.AddAbility(_abilityId, 0, false, _owner);
    }

    private int CountTags(TowerDefenceItemDef item)
    {
        // Each tag asked for counts on its own: for tags 3 and 5, a building with both gives 2 and
        // one with only 5 gives 1, so the ability is added three times.
        int count = 0;
        foreach (int tag in _tags)
        {
            if (TagData.Contains(item.TagData, unchecked((byte)tag)))
                count++;
        }
        return count;
    }
}
