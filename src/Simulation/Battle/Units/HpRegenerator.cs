/*
 * Heals troops in intervals once they have gone unhurt for a set delay. The delay, the interval
 * and the percentage come from one settings row. Update advances a clock shared by the troops, and
 * Reset notes on it when a troop was hurt. Healing goes through the fight calculator, so
 * FightProxy must be retrievable when this is constructed.
 */
namespace CSCommon.Role;

/// <summary>Heals the heroes of every troop that has not been hurt for a while.</summary>
public class HpRegenerator
{
    private const int MiscRow = 15;

    private static readonly fix Percent = (fix)1 / 100;

    private readonly SortedList<uint, TroopInfo> _troops = [];
    private readonly FightProxy _fight;
    private readonly fix _delay;
    private readonly fix _interval;
    private readonly fix _hpFactor;
    private fix _timestamp;

    public HpRegenerator(RoleProxy roleProxy)
    {
        _fight = roleProxy.RetrieveProxy<FightProxy>();
        MiscConfig.Get(MiscRow, 0, out _delay);
        MiscConfig.Get(MiscRow, 1, out _interval);
        MiscConfig.Get(MiscRow, 2, out fix percent);
        _hpFactor = percent * Percent;
    }

    /// <summary>
    /// A new entry counts as hurt at clock time zero, so a troop added later than the delay only
    /// waits for the interval. Adding a troop again discards its progress.
    /// </summary>
    public void AddTroop(TroopData troop) => _troops[troop.Id] = new TroopInfo(troop);

    public void RemoveTroop(TroopData troop) => _troops.Remove(troop.Id);

    /// <summary>The troop was hurt: it waits anew.</summary>
    public void Reset(TroopData troop)
    {
        if (!_troops.TryGetValue(troop.Id, out TroopInfo? info))
            return;
        info.Elapse = fix.Zero;
        info.Timestamp = _timestamp;
    }

    public void Update(fix deltaTime)
    {
        _timestamp += deltaTime;
        for (int i = 0; i < _troops.Count; i++)
        {
            TroopInfo info = _troops.GetValueAtIndex(i);
            // With a delay of 5 and an interval of 2, a troop hurt at 10 starts gathering time at
            // 15 and is healed at about 17.
            if (info.Troop.IsDead || _timestamp - info.Timestamp < _delay)
                continue;
            info.Elapse += deltaTime;
            if (info.Elapse < _interval)
                continue;
            info.Elapse -= _interval;
            RecoverHp(info.Troop);
        }
    }

    public void Clear()
    {
        // The clock and the entries go together, because the entries hold times of this clock.
        _timestamp = fix.Zero;
        _troops.Clear();
    }

    private void RecoverHp(TroopData troop)
    {
        for (int i = 0; i < troop.Heroes.Count; i++)
        {
            HeroData hero = troop.Heroes[i];
            if (hero.Hp == hero.MaxHp)
                continue;
            // With 1000 maximum hit points, a setting of 2 percent and HpRecovery 0.01, the heal
            // is 30; EnhanceHeal 0.5 makes it 45. A negative EnhanceHeal is ignored here.
            fix heal = hero.MaxHp * (_hpFactor + hero.HpRecovery);
            if (hero.Attribute.EnhanceHeal > fix.Zero)
                heal *= fix.One + hero.Attribute.EnhanceHeal;
            _fight.Calculator.TakeHeal(hero, heal, null, false);
        }
    }

    private sealed class TroopInfo(TroopData troop)
    {
        public readonly TroopData Troop = troop;

        /// <summary>Time towards the next healing.</summary>
        public fix Elapse;

        /// <summary>When the troop was hurt last, by this class's own clock.</summary>
        public fix Timestamp;
    }
}
