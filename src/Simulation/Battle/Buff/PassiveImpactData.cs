namespace CSCommon.PassiveImpact.Data;

public class PassiveImpactData
{
    public enum TriggerEnum
    {
        Skill = 2,
        AllSoldierDead = 6,
        AngerFull = 34,
    }
}
