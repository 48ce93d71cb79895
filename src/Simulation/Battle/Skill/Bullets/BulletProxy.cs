using CSCommon.Bullet.Data;
using CSCommon.Fight;
using CSCommon.PassiveImpact.Data;
using CSCommon.Role.Data;
using CSCommon.Skill.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Bullet;

/// <summary>The bullets in flight.</summary>
// TODO bullets
public class BulletProxy(GameFacade facade) : Proxy(facade, nameof(BulletProxy))
{
    private BulletManager? _manager;

    public BulletManager Manager => _manager ??= new BulletManager();

    /// <param name="bulletId">0 for the bullet of the skill's emission.</param>
    /// <param name="fightDamage">The numbers of the fight that shoots; none for the bullet's own alone.</param>
    /// <returns>None for a bullet that the table lacks.</returns>
    public BulletBase? AddBullet(
        RoleData role, SkillData skill, RoleData? target, fix3 attackPoint, fix rotation, fix3 targetPoint, int bulletId, FightDamage? fightDamage) => null;

    public void RemoveBullet(BulletBase bullet)
    {
    }

    public void AddBulletPassiveImpact(BulletData data, int[] passiveImpacts)
    {
    }

    public void TestTiggerImpact(BulletBase? bullet, PassiveImpactData.TriggerEnum trigger)
    {
    }

    /// <summary>Removes all bullets.</summary>
    public void StopFight()
    {
    }

    public override void Clear()
    {
    }
}
