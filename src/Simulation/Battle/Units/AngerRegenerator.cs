/*
 * Keeps a clock for each living troop and, when it reaches a second, adds anger to the heroes of
 * that troop. Troops are visited by ascending id. Update finds the troops that are due, and
 * RecoverAnger skips heroes that can't use a gain, adds the rest in two steps and reports a bar
 * that has just filled.
 */
namespace CSCommon.Role;

/// <summary>Gives heroes anger once a second by their attributes.</summary>
public class AngerRegenerator
{
    private static readonly fix Interval = fix.One;

    private readonly SortedList<uint, TroopInfo> _troops = [];
    private readonly PassiveImpactProxy _passiveImpact;

    public AngerRegenerator(RoleProxy roleProxy) => _passiveImpact = roleProxy.RetrieveProxy<PassiveImpactProxy>();

    public void AddTroop(TroopData troop) => _troops[troop.Id] = new TroopInfo(troop);

    public void RemoveTroop(TroopData troop) => _troops.Remove(troop.Id);

    public void Update(fix deltaTime)
    {
        for (int i = 0; i < _troops.Count; i++)
        {
            TroopInfo info = _troops.GetValueAtIndex(i);
            if (info.Troop.IsDead)
                continue;
            info.Elapse += deltaTime;
            if (info.Elapse < Interval)
                continue;
            // The remainder is kept, so no time is lost; a long frame still pays out only once,
            // and the rest follows in later updates.
            info.Elapse -= Interval;
            RecoverAnger(info.Troop);
        }
    }

    public void Clear() => _troops.Clear();

    private void RecoverAnger(TroopData troop)
    {
        for (int i = 0; i < troop.Heroes.Count; i++)
        {
            HeroData hero = troop.Heroes[i];
            if (hero.IsGuidingSkill || hero.SkillData == null || hero.Anger >= hero.SkillData.CostAnger || hero.DisableAttack)
                continue;
            RecoverAnger(hero);
        }
    }

    private void RecoverAnger(HeroData hero)
    {
        fix before = hero.Anger;
        Gain(hero, hero.Attribute.RecoverAnger);
        // The second gain is a share of the maximum. The Anger setter scales both: with a maximum
        // of 100, a flat 5, a share of 0.02 and AngerInc 0.5, the hero gets 7.5 + 3 = 10.5.
        Gain(hero, hero.MaxAnger * hero.Attribute[Properties.Property.RecoverAngerPersent]);
        // Compares with the value before both gains, so the trigger fires on crossing the maximum
        // and not while anger stays above it.
        if (before < hero.MaxAnger && hero.Anger >= hero.MaxAnger)
            _passiveImpact.TestTrigger(hero.Group, hero, null, PassiveImpactData.TriggerEnum.AngerFull);
    }

    private static void Gain(HeroData hero, fix amount)
    {
        if (amount == fix.Zero)
            return;
        hero.Anger += amount;
        HostLuaBridge.UpdateAnger(hero, false);
    }

    private sealed class TroopInfo(TroopData troop)
    {
        public readonly TroopData Troop = troop;
        public fix Elapse;
    }
}
