namespace CSCommon.Buff;

/// <summary>
/// The live buffs of one battle by owner, and whether a new one may lie beside those of its kind. An owner is a unit, or
/// a group for what acts on the troop as a whole.
/// </summary>
public class BuffManager
{
    private readonly BuffFactory _factory = new();
    private readonly Dictionary<uint, List<BuffData>> _buffDic = [];
    private readonly ListPool<BuffData> _listPool = new();

    // Longest life first: damage takes from the end.
    private readonly Dictionary<uint, List<BuffData>> _shieldBuffDic = [];
    private readonly Dictionary<uint, List<BuffData>> _countShieldBuffDic = [];

    private readonly Dictionary<uint, List<BuffData>> _bindShieldBuffDic = [];
    private readonly RecordPool<(int Id, int Level), BuffData> _pool = new(buff => (buff.Id, buff.Level));

    public Dictionary<uint, List<BuffData>> BuffDic => _buffDic;

    /// <summary>Buffs that go with the owner's last shield.</summary>
    public Dictionary<uint, List<BuffData>> BindShieldBuffDic => _bindShieldBuffDic;

    public BuffData? GetBuffConfig(int id, int level) => _factory.GetBuffConfig(id, level);

    public List<BuffData>? GetBuff(uint ownerId) => _buffDic.GetValueOrDefault(ownerId);

    public List<BuffData>? GetShield(uint ownerId) => _shieldBuffDic.GetValueOrDefault(ownerId);

    public List<BuffData>? GetCountShield(uint ownerId) => _countShieldBuffDic.GetValueOrDefault(ownerId);

    public bool IsContainBuff(uint ownerId, int buffId)
    {
        List<BuffData>? buffs = GetBuff(ownerId);
        for (int i = 0; i < buffs?.Count; i++)
        {
            if (buffs[i].Id == buffId)
                return true;
        }
        return false;
    }

    /// <summary>Whether the buff is still one of its owner's.</summary>
    public bool IsHeld(BuffData buff) => GetBuff(buff.Owner)?.Contains(buff) == true;

    /// <param name="updatedBuff">The buff that starts anew instead.</param>
    /// <param name="removeBuff">The buff that the new one replaces. The caller removes it, for its effects must end.</param>
    /// <returns>The new buff, if there is one.</returns>
    public BuffData? AddBuff(uint ownerId, int id, int level, out BuffData? updatedBuff, out BuffData? removeBuff)
    {
        updatedBuff = removeBuff = null;
        List<BuffData> buffs = ListOf(_buffDic, ownerId);
        if (GetBuffConfig(id, level) is not { } config || !MayAdd(buffs, config, ownerId, out updatedBuff, out removeBuff))
            return null;

        BuffData buff = CreateBuff(config);
        buff.Owner = ownerId;
        buff.LifeTime = config.Duration;
        buffs.Add(buff);
        if (buff.ShieldParams != null)
            InsertByLife(ListOf(_shieldBuffDic, ownerId), buff);
        if (buff.CountShield > 0)
            InsertByLife(ListOf(_countShieldBuffDic, ownerId), buff);
        if (buff.BindShield)
            ListOf(_bindShieldBuffDic, ownerId).Add(buff);
        return buff;
    }

    /// <param name="isClearShieldBuff">The owner's last shield has gone.</param>
    public void RemoveBuff(BuffData buff, out bool isClearShieldBuff)
    {
        isClearShieldBuff = false;
        if (!_buffDic.TryGetValue(buff.Owner, out List<BuffData>? buffs))
            return;
        if (buffs.Remove(buff))
            Collect(buff);
        else
            Log.Error("要移除buff，但buff不存在 " + buff.Id);
        if (buffs.Count == 0)
            Release(_buffDic, buff.Owner);
        isClearShieldBuff = RemoveFrom(_shieldBuffDic, buff);
        RemoveFrom(_countShieldBuffDic, buff);
        if (buff.BindShield)
            RemoveFrom(_bindShieldBuffDic, buff);
    }

    public void RemoveBuff(uint ownerId)
    {
        if (!_buffDic.TryGetValue(ownerId, out List<BuffData>? buffs))
            return;
        foreach (BuffData buff in buffs)
            Collect(buff);
        Release(_buffDic, ownerId);
        Release(_shieldBuffDic, ownerId);
        Release(_countShieldBuffDic, ownerId);
        Release(_bindShieldBuffDic, ownerId);
    }

    /// <summary>Counts the buffs of an id and chooses the one to renew or replace: the highest level, then the longest life.</summary>
    public static int FindBuffData(List<BuffData> buffs, int id, out BuffData? chosen)
    {
        chosen = null;
        int count = 0;
        for (int i = 0; i < buffs.Count; i++)
        {
            BuffData buff = buffs[i];
            if (buff.Id != id)
                continue;
            count++;
            if (buff.Overlap <= 1)
            {
                chosen = buff;
                return count;
            }
            if (chosen == null || buff.Level > chosen.Level || (buff.Level == chosen.Level && buff.LifeTime > chosen.LifeTime))
                chosen = buff;
        }
        return count;
    }

    /// <summary>A buff is reset when it is taken, not when it is given back: its effects may still be running then.</summary>
    public BuffData CreateBuff(BuffData config)
    {
        if (_pool.Take((config.Id, config.Level)) is not { } buff)
            return config.Clone();
        buff.Clear();
        return buff;
    }

    public void Collect(BuffData buff) => _pool.End(buff);

    public void FreeEnded() => _pool.FreeEnded();

    public void ReleaseList(List<BuffData> buffs) => _listPool.Release(buffs);

    public void Clear()
    {
        _buffDic.Clear();
        _shieldBuffDic.Clear();
        _countShieldBuffDic.Clear();
        _bindShieldBuffDic.Clear();
        _pool.Clear();
        _listPool.Reset();
    }

    // The caps are met exactly or not at all: with more buffs than the cap, which levels of their own caps can bring about,
    // new ones keep coming.
    private bool MayAdd(List<BuffData> buffs, BuffData config, uint ownerId, out BuffData? updatedBuff, out BuffData? removeBuff)
    {
        updatedBuff = removeBuff = null;
        switch (config.OverlapType)
        {
            case BuffData.OverlapTypeEnum.OverlapTimer:
                return RenewAll(buffs, config, ownerId) != config.Overlap;
            case BuffData.OverlapTypeEnum.Normal:
                if (FindBuffData(buffs, config.Id, out BuffData? renewed) != config.Overlap)
                    return true;
                renewed!.LifeTime = config.Duration;
                SortShields(ownerId, renewed);
                updatedBuff = renewed;
                return false;
            case BuffData.OverlapTypeEnum.Cover:
                FindBuffData(buffs, config.Id, out removeBuff);
                return true;
            case BuffData.OverlapTypeEnum.Single:
                return FindBuffData(buffs, config.Id, out _) != config.Overlap;
            case BuffData.OverlapTypeEnum.None:
                return FindBuffData(buffs, config.Id, out _) == 0;
            default:
                return true;
        }
    }

    private int RenewAll(List<BuffData> buffs, BuffData config, uint ownerId)
    {
        int count = 0;
        for (int i = 0; i < buffs.Count; i++)
        {
            if (buffs[i].Id != config.Id)
                continue;
            buffs[i].LifeTime = buffs[i].Duration;
            count++;
        }
        if (count > 0)
            SortShields(ownerId, config);
        return count;
    }

    private void SortShields(uint ownerId, BuffData renewed)
    {
        if (renewed.ShieldParams != null && GetShield(ownerId) is { } shields)
            SortByLife(shields);
        if (renewed.CountShield > 0 && GetCountShield(ownerId) is { } countShields)
            SortByLife(countShields);
    }

    // Few and nearly in order; equals stay as they were.
    private static void SortByLife(List<BuffData> buffs)
    {
        for (int i = 1; i < buffs.Count; i++)
        {
            BuffData buff = buffs[i];
            int place = i;
            for (; place > 0 && buffs[place - 1].LifeTime < buff.LifeTime; place--)
                buffs[place] = buffs[place - 1];
            buffs[place] = buff;
        }
    }

    private static void InsertByLife(List<BuffData> buffs, BuffData buff)
    {
        int place = buffs.Count;
        while (place > 0 && buffs[place - 1].LifeTime <= buff.LifeTime)
            place--;
        buffs.Insert(place, buff);
    }

    private List<BuffData> ListOf(Dictionary<uint, List<BuffData>> lists, uint ownerId)
    {
        if (!lists.TryGetValue(ownerId, out List<BuffData>? buffs))
            lists.Add(ownerId, buffs = _listPool.Create());
        return buffs;
    }

    private void Release(Dictionary<uint, List<BuffData>> lists, uint ownerId)
    {
        if (lists.Remove(ownerId, out List<BuffData>? buffs))
            _listPool.Release(buffs);
    }

    // True when that was the last one.
    private bool RemoveFrom(Dictionary<uint, List<BuffData>> lists, BuffData buff)
    {
        if (!lists.TryGetValue(buff.Owner, out List<BuffData>? buffs) || !buffs.Remove(buff) || buffs.Count > 0)
            return false;
        Release(lists, buff.Owner);
        return true;
    }
}
