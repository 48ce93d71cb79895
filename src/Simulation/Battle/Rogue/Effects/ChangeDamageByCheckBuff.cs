/*
 * Raises IncDamage of a fight when its victim carries a buff from the id list. AddDamage runs from
 * the OnAfterPrepareDamage hook between OnAttach and OnDetach, and does not ask whether the
 * attacker is the attached unit.
 */
namespace CSCommon.Rogue.Effects;

/// <summary>Fights deal more damage to a victim that has one of the buffs.</summary>
public sealed class ChangeDamageByCheckBuff : IRogueEffect
{
    private BuffProxy _buffProxy = null!;
    private fix _damageIncAdd;
    private int[] _matchIds = [];
    private int[] _matchSkillIds = [];

    public void Config(string args)
    {
        var values = new EffectArgs(args);
        _damageIncAdd = values.Thousandths(0);
        _matchIds = values.Ints(1);
        _matchSkillIds = values.Ints(2);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _buffProxy = rogueAbility.Container.RetrieveProxy<BuffProxy>();
        rogueAbility.Hooks.OnAfterPrepareDamage += AddDamage;
    }

    public void OnDetach(RogueHooks hooks) => hooks.OnAfterPrepareDamage -= AddDamage;

    private void AddDamage(MEventType.BeforeFightStartClass record)
    {
        // The skill list filters only fights that come from a skill; those without SkillData go on
        // to the buff check.
        if (record.SkillData != null && !RogueUtils.MatchId(_matchSkillIds, record.SkillData.Id))
            return;
        if (record.RoleData?.Target is not { } victim || _buffProxy.Manager.GetBuff(victim.Id) is not { } buffs)
            return;
        foreach (BuffData buff in buffs)
        {
            if (!RogueUtils.MatchId(_matchIds, buff.Id))
                continue;
            record.FightBase!.IncDamage += _damageIncAdd;
            // One match is enough: with 0.2 configured, a victim with two matching buffs still
            // adds 0.2, not 0.4.
            return;
        }
    }
}
