/*
 * Keeps a timer for each hero with a random buff and, when it fires, draws leaders and followers
 * from the troop that the hero's group is attacking. AddBuff with a skill only makes the entry;
 * the casting is left to Update and the private AddBuff. Entries stay until RemoveBuff or Clear
 * drops them.
 */
namespace CSCommon.PassiveSkill;

/// <summary>Buffs for units drawn from the troop that the hero's troop is fighting.</summary>
internal sealed class PassiveRandomBuffHandler(BuffProxy buffProxy)
{
    private readonly List<BuffInfo> _buffList = [];
    private readonly List<RoleData> _tmpList = [];

    public void AddBuff(HeroData hero, PassiveSkillData skill)
    {
        if (skill.RandomBuff != null)
            _buffList.Add(new BuffInfo(hero, skill.RandomBuff));
    }

    /// <summary>Time runs only while the hero's group fights somebody.</summary>
    public void Update(fix deltaTime)
    {
        for (int i = _buffList.Count - 1; i >= 0; i--)
        {
            // A buff may have killed a hero with several of them.
            if (i >= _buffList.Count)
                continue;
            BuffInfo info = _buffList[i];
            // The order matters: the timer is stepped only after the group is known to attack a
            // target, but before the target's type is tested, so a target that is no troop uses up
            // time without getting a buff.
            if (info.Hero.Group is not { IsAttacking: true, Target: { } target }
                || !PassiveTimer.Step(ref info.Elapse, deltaTime, info.Buff.Interval)
                || target is not TroopData troop)
            {
                continue;
            }
            AddBuff(troop.Leaders, info.Buff.HeroCount, info);
            AddBuff(troop.Followers, info.Buff.SoldierCount, info);
        }
    }

    public void RemoveBuff(HeroData hero) => _buffList.RemoveAll(info => info.Hero == hero);

    public void Clear() => _buffList.Clear();

    private void AddBuff(List<RoleData> units, int count, BuffInfo info)
    {
        if (count <= 0 || units.Count == 0)
            return;
        // Drawing from a copy leaves the troop's own list alone, and removing the drawn unit keeps
        // it from being picked twice. With a count of 3 and two units, both get the buff once and
        // the loop ends.
        _tmpList.Clear();
        _tmpList.AddRange(units);
        for (; count > 0 && _tmpList.Count > 0; count--)
        {
            int index = buffProxy.Random.NextInt(0, _tmpList.Count);
            buffProxy.AddBuff(info.Hero, _tmpList[index], BuffData.TargetEnum.Target, info.Buff.Id, info.Buff.Level, 0);
            _tmpList.RemoveAt(index);
        }
    }

    private sealed class BuffInfo(HeroData hero, PassiveSkillData.RandomBuffInfo buff)
    {
        public readonly HeroData Hero = hero;
        public readonly PassiveSkillData.RandomBuffInfo Buff = buff;
        public fix Elapse;
    }
}
