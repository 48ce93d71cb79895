/*
 * Keeps a timed entry for each buff of a hero's skill: AddBuff casts it straight away, and Update
 * casts it again whenever its timer fires. Entries stay until RemoveBuff or Clear drops them.
 */
namespace CSCommon.PassiveSkill;

/// <summary>Buffs that a hero casts at once and then at every interval.</summary>
internal sealed class PassiveBuffHandler(BuffProxy buffProxy)
{
    private readonly List<BuffInfo> _buffList = [];

    public void AddBuff(HeroData hero, PassiveSkillData skill)
    {
        if (skill.Buff == null)
            return;
        foreach (PassiveSkillData.BuffInfo buff in skill.Buff)
        {
            // Entered before the cast, so that a removal set off by the cast finds it.
            _buffList.Add(new BuffInfo(hero, buff));
            Cast(hero, buff);
        }
    }

    public void Update(fix deltaTime)
    {
        // If the cast at index 4 of five entries removes indexes 3 and 4, Count falls to 3, so
        // index 3 is skipped and the loop goes on at 2.
        for (int i = _buffList.Count - 1; i >= 0; i--)
        {
            // A buff may have killed a hero with several of them.
            if (i >= _buffList.Count)
                continue;
            BuffInfo info = _buffList[i];
            if (PassiveTimer.Step(ref info.Elapse, deltaTime, info.Buff.Interval))
                Cast(info.Hero, info.Buff);
        }
    }

    public void RemoveBuff(HeroData hero) => _buffList.RemoveAll(info => info.Hero == hero);

    public void Clear() => _buffList.Clear();

    private void Cast(HeroData hero, PassiveSkillData.BuffInfo buff) =>
        buffProxy.AddBuff(hero, hero, buff.Target, buff.Id, buff.Level, 0);

    private sealed class BuffInfo(HeroData hero, PassiveSkillData.BuffInfo buff)
    {
        public readonly HeroData Hero = hero;
        public readonly PassiveSkillData.BuffInfo Buff = buff;
        public fix Elapse;
    }
}
