namespace CSCommon.Building.Category;

/// <summary>Slows and hurts who stands in it, except troops that can't be harmed by snow.</summary>
public class BuildingSnowstorm : HazardBuilding
{
    private readonly GroupClocks _groups = new();

    public override int ParamCount => 3;

    protected override int DropPlace => 3;

    /// <summary>Added to the speed scale.</summary>
    private fix SpeedChange => Data.Params[0];

    private fix DamageInterval => Data.Params[1];

    /// <summary>A share of the hit points.</summary>
    private fix Damage => Data.Params[2];

    public override void Clear()
    {
        base.Clear();
        _groups.Clear();
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        for (int i = NearbyGroup.Count - 1; i >= 0; i--)
        {
            GroupData group = NearbyGroup[i];
            if (IsImmune(group))
            {
                GroupExit(group);
                NearbyGroup.RemoveAt(i);
            }
            else if (_groups.IsDue(group, deltaTime, DamageInterval))
            {
                TakeDamage(group, Damage, FightCalculator.DamageType.Skill);
            }
        }
        return false;
    }

    private static bool IsImmune(GroupData group) => group is TroopData { InvincibleInSnowstorm: true };

    protected override bool PrepareGroupEnter(GroupData group) => !IsImmune(group);

    protected override void GroupEnter(GroupData group)
    {
        base.GroupEnter(group);
        group.IsStaySnowstorm = true;
        _groups.Start(group);
        group.ChangeSpeed(SpeedChange);
    }

    protected override void GroupExit(GroupData group)
    {
        base.GroupExit(group);
        group.IsStaySnowstorm = false;
        _groups.Stop(group);
        group.ChangeSpeed(-SpeedChange);
    }
}
