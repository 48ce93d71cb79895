using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.Bullet;

/// <summary>The passive effects that ride on bullets. They fire by what happens to their own bullet only.</summary>
public class BulletEffectHandle(Proxy proxy)
{
    private readonly Dictionary<BulletData, SortedList<TriggerEnum, List<PassiveImpactData>>> _passiveImpactDic = [];
    private readonly Stack<SortedList<TriggerEnum, List<PassiveImpactData>>> _freeMaps = [];
    private readonly ListPool<PassiveImpactData> _listPool = new();
    private readonly ListPool<PassiveImpactData> _impactListPool = new();
    private readonly PassiveImpactProxy _passiveImpactProxy = proxy.RetrieveProxy<PassiveImpactProxy>();
    private readonly StageProxy _stageProxy = proxy.RetrieveProxy<StageProxy>();

    public void AddEffect(BulletData bulletData, int[]? passiveImpactArray)
    {
        if (passiveImpactArray is not { Length: > 0 })
            return;
        if (!_passiveImpactDic.TryGetValue(bulletData, out SortedList<TriggerEnum, List<PassiveImpactData>>? triggers))
            _passiveImpactDic.Add(bulletData, triggers = _freeMaps.TryPop(out SortedList<TriggerEnum, List<PassiveImpactData>>? free) ? free : []);
        foreach (int id in passiveImpactArray)
        {
            if (_passiveImpactProxy.Manager.CreatePassiveImpactData(id) is not { } impact)
                continue;
            _stageProxy.RogueHooks.OnPassiveImpactDataCreated?.Invoke(bulletData.Owner, impact);
            impact.Owner = bulletData.Owner;
            impact.Buff = null;
            impact.Bullet = bulletData;
            if (!triggers.TryGetValue(impact.Trigger, out List<PassiveImpactData>? impacts))
                triggers.Add(impact.Trigger, impacts = _listPool.Create());
            impacts.Add(impact);
        }
        TestTrigger(bulletData, TriggerEnum.OnAddTrigger, null);
    }

    /// <param name="targets">
    /// None for the bullet's own target. What fired for one of them acts on each that follows, too.
    /// </param>
    public void TestTrigger(BulletData bulletData, TriggerEnum trigger, List<RoleData>? targets)
    {
        List<PassiveImpactData> fired = _impactListPool.Create();
        if (targets == null)
            TestTrigger(bulletData, bulletData.Target, trigger, fired);
        for (int i = 0; i < targets?.Count; i++)
            TestTrigger(bulletData, targets[i], trigger, fired);
        _impactListPool.Release(fired);
    }

    public void RemovePassiveImpact(BulletData bulletData)
    {
        if (!_passiveImpactDic.Remove(bulletData, out SortedList<TriggerEnum, List<PassiveImpactData>>? triggers))
            return;
        for (int i = 0; i < triggers.Count; i++)
        {
            List<PassiveImpactData> impacts = triggers.GetValueAtIndex(i);
            for (int k = impacts.Count - 1; k >= 0; k--)
                _passiveImpactProxy.Manager.Collect(impacts[k]);
            _listPool.Release(impacts);
        }
        triggers.Clear();
        _freeMaps.Push(triggers);
    }

    public void Clear()
    {
        _passiveImpactDic.Clear();
        _freeMaps.Clear();
        _listPool.Reset();
    }

    private void TestTrigger(BulletData bulletData, RoleData? target, TriggerEnum trigger, List<PassiveImpactData> fired)
    {
        if (!_passiveImpactDic.TryGetValue(bulletData, out SortedList<TriggerEnum, List<PassiveImpactData>>? triggers)
            || !triggers.TryGetValue(trigger, out List<PassiveImpactData>? impacts))
        {
            return;
        }
        for (int i = 0; i < impacts.Count; i++)
        {
            PassiveImpactData impact = impacts[i];
            if (!CheckCooldown(bulletData, impact) || !CheckCondition(bulletData, target, impact)
                || !_passiveImpactProxy.Random.TestProbability(impact.Probability))
            {
                continue;
            }
            impact.TriggerRole = impact.Owner;
            fired.Add(impact);
        }
        for (int i = 0; i < fired.Count; i++)
            _passiveImpactProxy.DoImpact(bulletData.Owner.Group, fired[i].TriggerRole, target, null, bulletData, fired[i]);
    }

    // By head, the times stand under the ids of units, and are asked for by that of the bullet.
    private bool CheckCooldown(BulletData bulletData, PassiveImpactData impact)
    {
        if (impact.Cooldown is not { } cooldown)
            return true;
        fix last;
        if (cooldown.ByHeadCount)
        {
            if (impact.LastTriggerTime <= fix.Zero || impact.LastTriggerTimeDic == null
                || !impact.LastTriggerTimeDic.TryGetValue((uint)bulletData.Id, out last))
            {
                return true;
            }
        }
        else if (!bulletData.Owner.PassiveImpactTriggerTimeDic.TryGetValue(impact.Id, out last))
        {
            return true;
        }
        return _stageProxy.Time - last >= cooldown.Time;
    }

    private bool CheckCondition(BulletData bulletData, RoleData? target, PassiveImpactData impact)
    {
        if (impact.Condition == null)
            return true;
        foreach (PassiveImpactData.ConditionInfo condition in impact.Condition)
        {
            if (!_passiveImpactProxy.CheckCondition(bulletData.Owner.Group, bulletData.Owner, target, null, impact, condition))
                return false;
        }
        return true;
    }
}
