using Protocol;
using TrajectoryEnum = CSCommon.Bullet.Data.BulletData.TrajectoryEnum;
using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.Bullet;

/// <summary>The bullets in flight. One that is over stays until the next frame begins.</summary>
public class BulletProxy(GameFacade facade) : Proxy(facade)
{
    /// <summary>Far more than fights need. A table that asks for more would make a frame that never ends.</summary>
    private const int MostBullets = 10_000;

    private static readonly Comparison<BulletBase> ById = (a, b) => a.Data.Id.CompareTo(b.Data.Id);

    // In no order: every walk goes through the sorted list.
    private readonly HashSet<BulletBase> _bullets = [];
    private readonly List<BulletBase> _tmpList = [];
    private readonly List<BulletBase> _deadBulletList = [];
    private readonly List<BulletBase> _splitList = [];
    private readonly RecordPool<TrajectoryEnum, BulletBase> _bulletPool = new(bullet => bullet.Data.Trajectory);
    private FightProxy _fightProxy = null!;
    private PassiveSkillProxy _passiveSkillProxy = null!;
    private EffectProxy _effectProxy = null!;
    private PassiveImpactProxy _passiveImpactProxy = null!;
    private BulletEffectHandle _bulletEffectHandle = null!;

    public BulletManager Manager { get; } = new();

    public override void Start()
    {
        _fightProxy = RetrieveProxy<FightProxy>();
        _passiveSkillProxy = RetrieveProxy<PassiveSkillProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
        _passiveImpactProxy = RetrieveProxy<PassiveImpactProxy>();
        _bulletEffectHandle ??= new BulletEffectHandle(this);
    }

    /// <summary>Nobody is told of the bullets that were in flight.</summary>
    public override void Clear()
    {
        Manager.Clear();
        _bulletPool.Clear();
        _bullets.Clear();
        _tmpList.Clear();
        _deadBulletList.Clear();
        _splitList.Clear();
        _bulletEffectHandle.Clear();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        for (int i = 0; i < _deadBulletList.Count; i++)
        {
            RemoveBullet(_deadBulletList[i]);
            FreeEnded(); // at once: what this one leaves behind may take its place
        }
        _deadBulletList.Clear();
        // Also those that were stopped since the last step. Before this one, they may still have stood in that list.
        FreeEnded();
        _splitList.Clear();
        SortBullets();
        // A hit may end the battle, and with it this walk.
        for (int i = 0; i < _tmpList.Count; i++)
            Step(_tmpList[i], deltaTime);
        _tmpList.Clear();
        AddSplitBullet(_splitList);
    }

    /// <param name="targetPoint">Counts for skills that aim at a point.</param>
    /// <param name="bulletId">0 for the bullet of the skill's emission.</param>
    /// <param name="fightDamage">The numbers of the fight that shoots; none for the bullet's own alone.</param>
    /// <returns>None for a bullet that the table lacks.</returns>
    public BulletBase? AddBullet(
        RoleData role, SkillData skill, RoleData? target, fix3 attackPoint, fix rotation, fix3 targetPoint, int bulletId, FightDamage? fightDamage)
    {
        if (bulletId == 0)
            bulletId = skill.Emission?.Bullet ?? 0;
        if (_bullets.Count >= MostBullets)
            throw new InvalidOperationException($"No more than {MostBullets} bullets fly at once; the next would be of the skill {skill.Id}");
        if (Manager.AddBullet(bulletId) is not { } data)
            return null;
        data.Position = attackPoint;
        data.Rotation = rotation;
        data.Skill = skill;
        data.Owner = role;
        if (skill.CircleTarget)
            data.TargetPosition = targetPoint;
        else
            target ??= _fightProxy.Calculator.FindNearestTarget(role, skill);
        data.Target = skill.Emission?.Type == BulletEmission.EmissionType.Random ? null : target;

        BulletBase bullet = GetFreeBullet(data.Trajectory);
        bullet.Clear();
        bullet.Init(data, this);
        DispatchEvent(MEventType.AfterInitSkillBullet, data, bullet);
        RogueHooks.OnAfterInitSkillBullet?.Invoke(bullet);
        _bulletEffectHandle.AddEffect(data, data.PassiveImpacts);
        _fightProxy.Calculator.PrepareFightDamage(role, skill, bullet, true);
        if (fightDamage != null)
            bullet.CopyOther(fightDamage);

        _bullets.Add(bullet);
        DispatchEvent(MEventType.AddSkillBullet, data, bullet);
        RogueHooks.OnAddSkillBullet?.Invoke(bullet);
        if (bullet.RadiusIncMul != fix.Zero)
            DispatchEvent(MEventType.UpdatekillBulletView, bullet);
        return bullet;
    }

    public void RemoveBullet(BulletBase bullet)
    {
        if (!_bullets.Remove(bullet))
            return;
        BulletData data = bullet.Data;
        _bulletEffectHandle.TestTrigger(data, TriggerEnum.BulletDestroy, null);
        Manager.RemoveBullet(data);
        _bulletPool.End(bullet);
        _bulletEffectHandle.RemovePassiveImpact(data);
        DispatchEvent(MEventType.RemoveSkillBullet, data);
    }

    public void AddBulletPassiveImpact(BulletData data, int[] passiveImpacts) => _bulletEffectHandle.AddEffect(data, passiveImpacts);

    /// <summary>Lets the bullet's own passive effects fire.</summary>
    public void TestTiggerImpact(BulletBase? bullet, PassiveImpactData.TriggerEnum trigger)
    {
        if (bullet != null)
            _bulletEffectHandle.TestTrigger(bullet.Data, trigger, null);
    }

    /// <summary>Removes all bullets.</summary>
    public void StopFight()
    {
        _splitList.Clear();
        SortBullets();
        for (int i = 0; i < _tmpList.Count; i++)
            RemoveBullet(_tmpList[i]);
        _tmpList.Clear();
    }

    private void FreeEnded()
    {
        Manager.FreeEnded();
        _bulletPool.FreeEnded();
    }

    private void SortBullets()
    {
        _tmpList.Clear();
        _tmpList.AddRange(_bullets);
        BattleSort.Sort(_tmpList, ById);
    }

    private void Step(BulletBase bullet, fix deltaTime)
    {
        bool isDying = bullet.EnterFrame(deltaTime);
        if (!GameState.IsFinished && bullet.CanAttack)
            isDying = Attack(bullet, isDying);
        if (!isDying)
            return;
        bullet.Data.IsDie = true;
        _deadBulletList.Add(bullet);
    }

    /// <returns>Whether the bullet is over.</returns>
    private bool Attack(BulletBase bullet, bool isFinished)
    {
        BulletData data = bullet.Data;
        int hitsBefore = bullet.HitCount;
        bullet.ResetAttackInterval();
        bool isHit = HitHandler(bullet);
        if (isHit && ShouldSplitBullet(data) != null)
            _splitList.Add(bullet);
        if (hitsBefore == 0 && bullet.HitCount > 0)
        {
            _bulletEffectHandle.TestTrigger(data, TriggerEnum.BulletFirstHit, null);
            _passiveImpactProxy.TestTrigger(data.Owner.Group, data.Owner, data.Target, TriggerEnum.SkillBulletHit, data.Skill.Id);
        }
        _bulletEffectHandle.TestTrigger(data, TriggerEnum.BulletHit, bullet.HitTargets);

        bool isDying = isFinished || (isHit && data is { IsPiercing: false, FinishByLifeTime: false, IsSplit: false });
        ShowHit(data, isHit, isDying);
        return isDying;
    }

    private bool HitHandler(BulletBase bullet) => _fightProxy.Calculator.HitRole(
        bullet, bullet.Data.Owner, bullet.Data.Skill, bullet.Data.Position, bullet.Radius, bullet);

    // Without an effect on those it hits, a bullet shows its end wherever it hits nobody.
    private void ShowHit(BulletData data, bool isHit, bool isDying)
    {
        if (data.HitEffect != 0 ? isDying : !isHit && !data.FinishByLifeTime)
            _effectProxy.AddEffect(data.Owner, data.DeadEffect, data.Position.ToFloatVec(), 0f);
        if (isHit)
            DispatchEvent(MEventType.BulletHitPlaySound, data);
    }

    /// <summary>Only the bullets of a hero's normal attack split, and none twice.</summary>
    private PassiveSkillData.SplitBulletInfo? ShouldSplitBullet(BulletData data) =>
        !data.IsSplit && data.Owner is HeroData hero && data.Skill == hero.AttackData ? _passiveSkillProxy.Manager.GetSplitBullet(hero) : null;

    private void AddSplitBullet(List<BulletBase> list)
    {
        for (int i = 0; i < list.Count; i++)
        {
            BulletBase parent = list[i];
            BulletData data = parent.Data;
            if (_passiveSkillProxy.Manager.GetSplitBullet(data.Owner) is not { Count: > 0 } split)
                continue;
            fix step = fix.PiTimes2 / split.Count;
            for (int k = 0; k < split.Count; k++)
            {
                if (AddBullet(data.Owner, data.Skill, null, data.Position, step * k, fix3.zero, 0, parent) is not { } bullet)
                    break;
                bullet.Data.IsSplit = true;
                bullet.Data.Reduction = split.Reduction;
            }
        }
    }

    private BulletBase GetFreeBullet(TrajectoryEnum trajectory) =>
        _bulletPool.Take(trajectory, out BulletBase? predecessor) ?? trajectory switch
        {
            TrajectoryEnum.StraightLine => new BulletStraightLine(),
            TrajectoryEnum.Follow => new BulletFollow(),
            TrajectoryEnum.Transfer => new BulletTransfer(predecessor as BulletTransfer),
            TrajectoryEnum.ParabolaLine => new BulletParabolaLine(),
            _ => new BulletBase(),
        };
}
