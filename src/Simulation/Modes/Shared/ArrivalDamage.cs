namespace CSCommon.Stage;

/// <summary>What a group of monsters does to the main city when it gets there.</summary>
public abstract class ArrivalDamage
{
    /// <summary>The value is a share of the main city's greatest hit points.</summary>
    public bool IsPercentage { get; private init; }

    public fix Value { get; private init; }

    /// <summary>From the two numbers of a cell; an empty one does no damage.</summary>
    protected static T Read<T>(fix[]? numbers) where T : ArrivalDamage, new()
    {
        if (numbers == null)
            return new();
        if (numbers.Length < 2)
            throw new FormatException("damage takes two numbers");
        return new() { IsPercentage = numbers[0] > fix.Zero, Value = numbers[1] };
    }

    /// <summary>Takes it from the main city's leader, whose death is the caller's matter.</summary>
    public void Hit(Proxy proxy, RoleData leader)
    {
        fix amount = IsPercentage ? leader.MaxHp * Value : Value;
        leader.Hp -= amount;
        if (amount >= fix.One)
        {
            MEventType.DamageParamClass hurt = MEventType.HpChangeParam;
            hurt.Clear();
            hurt.DamageType = MEventType.DamageType.Skill;
            hurt.Target = leader;
            hurt.Hp = -fix.FloorToInt(amount);
            proxy.DispatchEvent(MEventType.ShowRoleHpChange, hurt);
        }
        proxy.DispatchEvent(MEventType.UpdateHp, leader);
    }
}
