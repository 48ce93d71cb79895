namespace CSCommon.PassiveImpact.Data;

public class PassiveImpactData
{
    public enum TriggerEnum
    {
        AllSoldierDead = 6,
    }
}
