using Protocol;

namespace CSCommon.Buff;

// The frame step. Nothing ends while the buffs are walked.
public partial class BuffProxy
{
    private const int Room = 512;

    private static readonly Comparison<BuffInfo> ByRole = (a, b) => a.Role.CompareTo(b.Role);

    // Roomy, so that the frame with the most of them doesn't have to make room.
    private readonly List<BuffLife> _lifeTimeEndList = new(Room);
    private readonly List<BuffLife> _triggeredBuff = new(Room);
    private readonly List<BuffLife> _tempLifeTimeEndList = new(Room);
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
            if (IsLive(_triggeredBuff[i]))
                Tick(_triggeredBuff[i].Buff);
        }
        EndBuffs();
        _buffHandler.Update(deltaTime);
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
            _lifeTimeEndList.Add(new BuffLife(buff));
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
        _triggeredBuff.Add(new BuffLife(buff));
    }

    private void Tick(BuffData buff)
    {
        _buffHandler.HandleHp(buff);
        _buffHandler.HandleRecoveryAnger(buff);
        if (_buffHandler.SuckSoldier(buff) && buff.Duration - buff.LifeTime > MathUtils.Two)
            _lifeTimeEndList.Add(new BuffLife(buff));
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
            BuffLife ended = _tempLifeTimeEndList[i];
            if (!IsLive(ended))
                continue;
            _passiveImpact.TestTrigger(ended.Buff, PassiveImpactData.TriggerEnum.BuffTimeEnd, null);
            if (ended.IsSame)
                RemoveBuff(ended.Buff, false);
        }
    }

    private bool IsLive(BuffLife life) => life.IsSame && Manager.IsHeld(life.Buff);

    public class BuffInfo
    {
        /// <summary>Id of the owner.</summary>
        public uint Role;

        public List<BuffData> List = null!;
    }
}
