using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Sleeps and erupts by turns. While it erupts it hurts who stands in it, once a second.</summary>
public class BuildingVolcano : HazardBuilding
{
    private fix _interval;
    private fix _duration;
    private fix _damageInterval;
    private bool _isActive;

    public override int ParamCount => 6;

    protected override int DropPlace => 3;

    protected override bool PopsUp => true;

    /// <summary>It erupts.</summary>
    public bool IsActive => _isActive;

    private fix ActiveInterval => Data.Params[0];

    private fix Duration => Data.Params[1];

    /// <summary>A share of the hit points.</summary>
    private fix Damage => Data.Params[2];

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        PrepareForNextActive();
    }

    public override void Clear()
    {
        base.Clear();
        _interval = fix.Zero;
        _duration = fix.Zero;
        _isActive = false;
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        _interval -= deltaTime;
        if (_interval > fix.Zero)
            return false;
        if (!_isActive)
        {
            _isActive = true;
            Fight.DispatchEvent(MEventType.UpdateVolcanoState, this);
        }
        _damageInterval -= deltaTime;
        if (_damageInterval <= fix.Zero)
        {
            _damageInterval = fix.One;
            for (int i = NearbyGroup.Count - 1; i >= 0; i--)
                TakeDamage(NearbyGroup[i], Damage, FightCalculator.DamageType.None);
        }
        _duration -= deltaTime;
        if (_duration <= fix.Zero)
        {
            PrepareForNextActive();
            Fight.DispatchEvent(MEventType.UpdateVolcanoState, this);
        }
        return false;
    }

    private void PrepareForNextActive()
    {
        _interval = ActiveInterval;
        _duration = Duration;
        _damageInterval = fix.Zero;
        _isActive = false;
    }

    protected override bool PrepareGroupEnter(GroupData group) => group is not MonsterGroupData;

    protected override void GroupEnter(GroupData group)
    {
        base.GroupEnter(group);
        group.IsStayVolcano = true;
    }

    protected override void GroupExit(GroupData group)
    {
        base.GroupExit(group);
        group.IsStayVolcano = false;
    }
}
