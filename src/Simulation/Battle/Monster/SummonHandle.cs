namespace CSCommon.WildMonster;

/// <summary>Who has summoned which groups, and how long these live.</summary>
public class SummonHandle(WildMonsterProxy wildMonsterProxy)
{
    private readonly SlotMap<uint, List<MonsterGroupData>> _summonerToSummons = new();

    // Only groups whose life has an end.
    private readonly SlotMap<uint, SummonData> _summonLifeTimes = new();
    private readonly List<uint> _ended = [];

    private sealed class SummonData(fix lifeTime)
    {
        public readonly fix LifeTime = lifeTime;
        public fix ElapsedTime;
    }

    public void AddSummon(uint summonerId, MonsterGroupData? summon)
    {
        if (summonerId == 0 || summon == null)
            return;
        if (!_summonerToSummons.TryGetValue(summonerId, out List<MonsterGroupData>? summons))
            _summonerToSummons.Add(summonerId, summons = []);
        summons.Add(summon);
        if (wildMonsterProxy.TryGetSummonInfo(summon.Id, out _, out fix lifeTime, out _, out _) && lifeTime > fix.Zero)
            _summonLifeTimes[summon.Id] = new SummonData(lifeTime);
    }

    public List<MonsterGroupData>? GetSummons(uint summonerId) =>
        _summonerToSummons.TryGetValue(summonerId, out List<MonsterGroupData>? summons) ? summons : null;

    /// <summary>Forgets a summoned group and kills it.</summary>
    public void RemoveSummon(uint summonId)
    {
        _summonLifeTimes.Remove(summonId);
        foreach (List<MonsterGroupData> summons in _summonerToSummons.Values)
            Forget(summons, summonId);
        if (FindLiving(summonId) is { } group)
            wildMonsterProxy.RemoveMonsterGroupByDie(group);
    }

    /// <summary>A summoned group dies as a whole.</summary>
    public void RemoveSummonFormDie(MonsterData monsterData)
    {
        if (monsterData.Group != null)
            RemoveSummon(monsterData.Group.Id);
    }

    /// <summary>Takes the groups off the field; nobody dies.</summary>
    public void RemoveAllSummonsBySummoner(uint summonerId)
    {
        if (!_summonerToSummons.TryGetValue(summonerId, out List<MonsterGroupData>? summons))
            return;
        foreach (MonsterGroupData summon in summons)
        {
            _summonLifeTimes.Remove(summon.Id);
            wildMonsterProxy.RemoveMonsterGroup(summon);
        }
        _summonerToSummons.Remove(summonerId);
    }

    public void Update(fix deltaTime)
    {
        if (_summonLifeTimes.Count == 0)
            return;
        foreach (uint id in _summonLifeTimes.Keys)
        {
            SummonData summon = _summonLifeTimes[id];
            summon.ElapsedTime += deltaTime;
            if (summon.ElapsedTime >= summon.LifeTime)
                _ended.Add(id);
        }
        RemoveEnded();
    }

    /// <summary>At dawn the summons go whose life has an end.</summary>
    public void OnGameStageChanged(TowerDefenceLogic.GameStage stage)
    {
        if (stage != TowerDefenceLogic.GameStage.Prepare)
            return;
        foreach (uint id in _summonLifeTimes.Keys)
            _ended.Add(id);
        RemoveEnded();
    }

    public void Clear()
    {
        _summonerToSummons.Clear();
        _summonLifeTimes.Clear();
        _ended.Clear();
    }

    // One death may have taken others along.
    private void RemoveEnded()
    {
        for (int i = 0; i < _ended.Count; i++)
        {
            if (_summonLifeTimes.ContainsKey(_ended[i]))
                RemoveSummon(_ended[i]);
        }
        _ended.Clear();
    }

    private static void Forget(List<MonsterGroupData> summons, uint id)
    {
        for (int i = summons.Count - 1; i >= 0; i--)
        {
            if (summons[i].Id == id)
                summons.RemoveAt(i);
        }
    }

    private MonsterGroupData? FindLiving(uint id)
    {
        foreach (MonsterGroupData group in wildMonsterProxy.Manager.Groups)
        {
            if (group.Id == id)
                return group;
        }
        return null;
    }
}
