/*
 * Listens to OnAddSkillBullet and gives the configured passive effects to bullets of the attached
 * unit whose SerialNumber fits the id list.
 */
namespace CSCommon.Rogue.Effects;

/// <summary>The unit's bullets carry more passive effects.</summary>
public sealed class ChangeBulletPassiveImpact : IRogueEffect
{
    private int[] _passiveImpactIds = [];
    private int[] _matchIds = [];
    private RoleData _attached = null!;
    private BulletProxy _bulletProxy = null!;

    public void Config(string args)
    {
        var values = new EffectArgs(args);
        _passiveImpactIds = values.Ints(0);
        _matchIds = values.Ints(1);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _attached = roleData;
        _bulletProxy = rogueAbility.Container.RetrieveProxy<BulletProxy>();
        rogueAbility.Hooks.OnAddSkillBullet += OnInitSkillBullet;
    }

    /// <summary>
    /// Without this the hook would go on calling the handler and keep the effect and its unit in
    /// memory.
    /// </summary>
    public void OnDetach(RogueHooks hooks) => hooks.OnAddSkillBullet -= OnInitSkillBullet;

    private void OnInitSkillBullet(BulletBase bullet)
    {
        // The hook also reports bullets of other units, so the owner has to be compared.
        if (bullet.Data.Owner == _attached && RogueUtils.MatchId(_matchIds, bullet.Data.SerialNumber))
            _bulletProxy.AddBulletPassiveImpact(bullet.Data, _passiveImpactIds);
    }
}
