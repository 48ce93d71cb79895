namespace CSCommon.WildMonster;

// Groups that a unit has summoned.
public partial class WildMonsterProxy
{
    /// <summary>The camp of pets whose summoner belongs to no group.</summary>
    private const int StrayCamp = 1;

    private readonly Dictionary<uint, SummonInfo> _summonInfoMap = [];

    /// <param name="LifeTime">Seconds; 0 or less for no end.</param>
    /// <param name="GuardRadius">How far from the summoner the pets go.</param>
    public sealed record SummonInfo(RoleData Summoner, fix LifeTime, fix GuardRadius);

    /// <summary>A group whose main leader takes after its summoner.</summary>
    /// <param name="hpInherit">Share of the summoner's hit points; the damage likewise.</param>
    public MonsterGroupData? AddPetGroup(
        MonsterGroupConfig? config, fix3 position, RoleData? summoner, fix lifeTime, fix guardRadius, fix hpInherit, fix damageInherit)
    {
        if (config == null || summoner == null)
            return null;
        int camp = summoner.Group?.Camp ?? StrayCamp;
        MonsterGroupData group = Manager.AddMonsterGroup(_stageProxy.AllocMemoryId(), camp, config.Clone(), position);
        AddMonsterToGroup(group, true, config.Leaders, null, fix.Zero, fix.Zero);
        if (group.MainLeader is { } leader)
            Inherit(leader, summoner, hpInherit, damageInherit);
        _summonInfoMap[group.Id] = new SummonInfo(summoner, lifeTime, guardRadius);
        _groupAI.AddAI(group);
        _summonHandle.AddSummon(summoner.Id, group);
        _groupAdapterProxy.AddGroup(group);
        return group;
    }

    private void Inherit(RoleData leader, RoleData summoner, fix hpInherit, fix damageInherit)
    {
        fix speed = leader.Speed;
        leader.IsSummoned = true;
        leader.SummonerId = summoner.Id;
        fix maxHp = leader.Attribute.MaxHp;
        bool hasOwnHp = leader is MonsterData monster && monster.FixAtkAndHp != fix2.zero;
        leader.BaseAttribute.Copy(summoner.BaseAttribute);
        leader.Attribute.Copy(summoner.BaseAttribute);
        _rogueProxy.ForgetChanges(leader, key => !hasOwnHp || key != Properties.Property.MaxHp);
        if (hasOwnHp)
        {
            leader.Attribute.MaxHp = maxHp;
        }
        else
        {
            leader.Attribute.MaxHp = summoner.MaxHp * hpInherit;
            leader.Hp = leader.Attribute.MaxHp;
        }
        leader.Attribute.Damage = summoner.Attribute.Damage * damageInherit;
        leader.Speed = speed;
    }

    /// <param name="followSummoner">No pets follow.</param>
    public bool TryGetSummonInfo(uint petGroupId, out RoleData? summoner, out fix lifeTime, out bool followSummoner, out fix guardRadius)
    {
        followSummoner = false;
        bool isFound = _summonInfoMap.TryGetValue(petGroupId, out SummonInfo? info);
        summoner = info?.Summoner;
        lifeTime = info?.LifeTime ?? fix.Zero;
        guardRadius = info?.GuardRadius ?? fix.Zero;
        return isFound;
    }

    /// <summary>The leaders of the groups that a unit has summoned from one row.</summary>
    public List<RoleData> GetAllSummonLeaderById(uint summonerId, int serialNumber)
    {
        List<RoleData> leaders = [];
        foreach (MonsterGroupData group in _summonHandle.GetSummons(summonerId) ?? [])
        {
            if (group.GroupConfigId == serialNumber && group.MainLeader is { } leader)
                leaders.Add(leader);
        }
        return leaders;
    }

    public void RemovePetGroup(MonsterGroupData petGroup)
    {
        if (!_summonInfoMap.Remove(petGroup.Id))
            return;
        _summonHandle.RemoveSummon(petGroup.Id);
        RemoveMonsterGroup(petGroup);
    }

    /// <summary>Kills what is left of a summoned group; bosses live on.</summary>
    public void RemoveMonsterGroupByDie(MonsterGroupData group)
    {
        for (int i = group.Leaders.Count - 1; i >= 0; i--)
        {
            // Each death takes monsters out of the lists.
            if (i >= group.Leaders.Count)
                continue;
            if (!group.Leaders[i].IsSummoned)
                return;
            Kill(group.Leaders[i]);
        }
        // Nobody asks what the followers are: also a wild group that has lost its leaders falls at the next death.
        for (int i = group.Followers.Count - 1; i >= 0; i--)
        {
            if (i < group.Followers.Count)
                Kill(group.Followers[i]);
        }
    }

    private void Kill(RoleData monster)
    {
        if (monster is MonsterData { Category: MonsterData.MonsterEnum.Boss })
            return;
        _fightProxy.Calculator.TakeDamage(
            monster, fix.MaxValue, null, FightCalculator.DamageType.Skill, true, true, OtherDamageType.None, 0, null, false);
    }
}
