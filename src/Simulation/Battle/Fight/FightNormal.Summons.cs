namespace CSCommon.Fight;

// Units that a skill brings into the battle.
public sealed partial class FightNormal
{
    private const int PetGroups = 1;
    private const int SummonedHeroes = 2;

    private void CallMonster()
    {
        if (Skill.CallMonster is not { } call || Attacker.Group is not MonsterGroupData group)
            return;
        if (!_stageProxy.IsTowerDefence)
        {
            WildMonsters.SpawnMonster(group, call.Monster, call.Count);
            return;
        }
        List<MonsterGroupConfig>? configs = WildMonsters.Manager.GetMonsterGroupConfig(call.Monster);
        for (int i = 0; i < call.Count; i++)
        {
            for (int j = 0; j < configs?.Count; j++)
                CallMonsterGroup(group, configs[j], call.Radius);
        }
    }

    private void CallMonsterGroup(MonsterGroupData caller, MonsterGroupConfig config, fix radius)
    {
        fix3 point = caller.Position;
        point.x += radius * fix.Cos(_fightProxy.Random.NextFix(fix.Zero, fix.PiTimes2));
        point.z += radius * fix.Sin(_fightProxy.Random.NextFix(fix.Zero, fix.PiTimes2));
        (fix hpFactor, fix damageFactor) = _stageProxy.Mode.CalledMonsters;
        MonsterGroupData? called = WildMonsters.AddMonsterGroup(config, point, hpFactor, damageFactor);
        if (called == null)
            return;
        called.DamageExt = new();
        _effectProxy.AddEffect(called.MainLeader, Config.EffectSpawnOtherDefeatedSoldier);
    }

    private void SummonPet(fix3 point)
    {
        if (Skill.SummonPet is not { } summon)
            return;
        fix radius = Attacker.Group?.Radius ?? fix.One;
        fix count = summon.Count + Skill.IncSummonCount;
        for (int i = 0; i < count; i++)
        {
            if (summon.SpawnType == PetGroups)
            {
                if (!SummonPetGroups(summon, ref point, radius))
                    return;
            }
            else if (summon.SpawnType == SummonedHeroes && Attacker is HeroData hero)
            {
                point = _mapProxy.GetRandomPoint(point, fix.Zero, radius, fix.Zero);
                SummonHero(summon, hero, point);
            }
        }
    }

    // Each group stands around the place of the one before. One that can't come ends the summons.
    private bool SummonPetGroups(SkillData.SummonPetInfo summon, ref fix3 point, fix radius)
    {
        List<MonsterGroupConfig>? configs = WildMonsters.Manager.GetMonsterGroupConfig(summon.PetId);
        if (configs == null)
            return false;
        for (int i = 0; i < configs.Count; i++)
        {
            point = _mapProxy.GetRandomPoint(point, fix.Zero, radius, fix.Zero);
            GroupData? pets = WildMonsters.AddPetGroup(
                configs[i], point, Attacker, summon.LifeTime + Skill.IncSummonTime, summon.GuardRadius,
                summon.HpInherit + Skill.IncHpInherit, summon.DamageInherit + Skill.IncDamageInherit);
            if (pets == null)
                return false;
            if (pets.MainLeader is { } leader)
                _effectProxy.AddEffect(leader, Config.EffectSpawnOtherDefeatedSoldier);
        }
        return true;
    }

    private void SummonHero(SkillData.SummonPetInfo summon, HeroData summoner, fix3 point) =>
        _roleProxy.summonedHeroManager.Summon(new SummonedHeroManager.PendingSummon(point, summoner, summon.PetId)
        {
            InheritDamage = summon.DamageInherit + Skill.IncDamageInherit,
            InheritHp = summon.HpInherit + Skill.IncHpInherit,
            LifeTime = summon.LifeTime + Skill.IncSummonTime,
            GuardRadius = summon.GuardRadius,
            InheritSummonerAttributes = true,
        });
}
