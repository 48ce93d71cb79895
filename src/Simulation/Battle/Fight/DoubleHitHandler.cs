namespace CSCommon.Fight;

/// <summary>Repeats fights a little later: double hits, and extra casts of normal attacks.</summary>
public class DoubleHitHandler(Proxy proxy)
{
    private readonly ObjectPool<DoubleHitData> _doubleHitList = new(() => new DoubleHitData());
    private readonly List<DoubleHitData> _tempList = [];
    private readonly FightProxy _fightProxy = proxy.RetrieveProxy<FightProxy>();
    private bool _isRemove;

    /// <param name="interval">None for the interval of the skill.</param>
    public void AddDoubleHit(RoleData role, SkillData skill, int remainingCount, fix? interval)
    {
        DoubleHitData entry = _doubleHitList.Add();
        entry.Role = role;
        entry.Skill = skill;
        entry.Elapse = fix.Zero;
        entry.RemainingCount = remainingCount;
        entry.Interval = interval;
    }

    /// <summary>
    /// When a fight that starts here takes entries away, the pass begins anew, and those already visited age twice.
    /// </summary>
    public void Update(fix deltaTime)
    {
        _tempList.Clear();
        _isRemove = false;
        for (int i = _doubleHitList.Count - 1; i >= 0; i--)
        {
            if (_isRemove)
            {
                RemoveDone();
                Update(deltaTime);
                return;
            }
            DoubleHitData entry = _doubleHitList[i];
            entry.Elapse += deltaTime;
            if (entry.Elapse < (entry.Interval ?? entry.Skill.DoubleHitInterval))
                continue;
            _fightProxy.StartFight(entry.Role, entry.Skill, true, null);
            if (--entry.RemainingCount <= 0)
                _tempList.Add(entry);
        }
        RemoveDone();
    }

    /// <summary>Forgets what the unit was to repeat, or everything.</summary>
    public void Stop(RoleData? role)
    {
        if (role == null)
        {
            Clear();
            return;
        }
        for (int i = _doubleHitList.Count - 1; i >= 0; i--)
        {
            if (_doubleHitList[i].Role != role)
                continue;
            _doubleHitList.Remove(i);
            _isRemove = true;
        }
    }

    public void Clear()
    {
        _isRemove = true;
        _doubleHitList.Reset();
        _tempList.Clear();
    }

    private void RemoveDone()
    {
        for (int i = 0; i < _tempList.Count; i++)
            _doubleHitList.Remove(_tempList[i]);
    }

    private class DoubleHitData
    {
        public RoleData Role = null!;
        public SkillData Skill = null!;
        public fix Elapse;
        public int RemainingCount = 1;
        public fix? Interval;
    }
}
