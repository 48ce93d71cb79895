using Protocol;

namespace CSCommon.Buff;

// The frame step. Nothing ends while the buffs are walked.
public partial class BuffProxy
{
    private const int Room = 512;

    private static readonly Comparison<BuffInfo> ByRole = (a, b) => a.Role.CompareTo(b.Role);

    // Roomy, so that the frame with the most of them doesn't have to make room.
    private readonly List<BuffData> _lifeTimeEndList = new(Room);
    private readonly List<BuffData> _triggeredBuff = new(Room);
    private readonly List<BuffData> _tempLifeTimeEndList = new(Room);
    private readonly ObjectPool<BuffInfo> _tmpBuffList = new();

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;
        _triggeredBuff.Clear();
        _lifeTimeEndList.Clear();
        SortOwners();
        for (int i = 0; i < _tmpBuffList.Count; i++)
        {
            List<BuffData> buffs = _tmpBuffList[i].List;
            for (int k = 0; k < buffs.Count; k++)
                Age(buffs[k], deltaTime);
        }
        for (int i = 0; i < _triggeredBuff.Count; i++)
        {
            if (Manager.IsHeld(_triggeredBuff[i]))
                Tick(_triggeredBuff[i]);
        }
        EndBuffs();
        _buffHandler.Update(deltaTime);
        Manager.FreeEnded();
    }

    private void SortOwners()
    {
        _tmpBuffList.Clear();
        foreach ((uint ownerId, List<BuffData> buffs) in Manager.BuffDic)
        {
            if (buffs.Count == 0)
                continue;
            BuffInfo info = _tmpBuffList.Add();
            info.Role = ownerId;
            info.List = buffs;
        }
        _tmpBuffList.Sort(ByRole);
    }

    private void Age(BuffData buff, fix deltaTime)
    {
        buff.LifeTime -= deltaTime;
        if (buff.LifeTime <= fix.Zero)
        {
            _lifeTimeEndList.Add(buff);
            return;
        }
        if (buff.Interval == fix.Zero)
            return;
        buff.Elapse += deltaTime;
        if (buff.Elapse < buff.Interval)
            return;
        if (buff.EffectPlayEffect != 0 && _stageProxy.IsNight)
            _effectProxy.AddEffect(buff.OwnerRole, buff.EffectPlayEffect);
        buff.Elapse -= buff.Interval;
        _triggeredBuff.Add(buff);
    }

    private void Tick(BuffData buff)
    {
        _buffHandler.HandleHp(buff);
        _buffHandler.HandleRecoveryAnger(buff);
        if (_buffHandler.SuckSoldier(buff) && buff.Duration - buff.LifeTime > MathUtils.Two)
            _lifeTimeEndList.Add(buff);
        _buffHandler.SuckGold(buff);
        if (!_stageProxy.IsTowerDefence || buff.OwnerRole is not { } role)
            return;
        // In the tower defence a buff adds its attributes again at every tick.
        _propertyHandler.ChangeRoleProperty(true, role, buff, buff.PropertyInfos);
        _propertyHandler.ChangeRolePropertyPercentage(role, buff, true);
        if (role.IsHero)
            role.OnAddBuffToTarget?.Invoke(role, role, buff);
    }

    private void EndBuffs()
    {
        _tempLifeTimeEndList.Clear();
        _tempLifeTimeEndList.AddRange(_lifeTimeEndList);
        _lifeTimeEndList.Clear();
        for (int i = _tempLifeTimeEndList.Count - 1; i >= 0; i--)
        {
            BuffData ended = _tempLifeTimeEndList[i];
            if (!Manager.IsHeld(ended))
                continue;
            _passiveImpact.TestTrigger(ended, PassiveImpactData.TriggerEnum.BuffTimeEnd, null);
            RemoveBuff(ended, false);
        }
    }

    public class BuffInfo
    {
        /// <summary>Id of the owner.</summary>
        public uint Role;

        public List<BuffData> List = null!;
    }
}
