namespace CSCommon.Fight;

public class FightCalculator
{
    public void TakeHeal(RoleData target, fix hp, RoleData? attacker, bool forceShowText)
    {
    }
}
