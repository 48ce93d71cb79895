/*
 * Holds the proxies shared by the whole class and the handlers for tags, attacks, soldier limit,
 * skins and model size. The constructor fetches the proxies through the given BuffProxy and builds
 * the fear handler, which Update advances and Clear empties. The handlers here mostly work in
 * pairs of calls with isAdded true and then false: numbers are added and subtracted again, while
 * skins and attacks are replaced and put back.
 */
namespace CSCommon.Buff;

/// <summary>
/// Carries out what buffs do. Each handler looks whether the buff has its kind of effect at all; those with a flag apply
/// the effect when it is set and undo it when it isn't, from the same values.
/// </summary>
public partial class BuffHandler
{
    private readonly BuffProxy _buffProxy;
    private readonly EffectProxy _effectProxy;
    private readonly RoleProxy _roleProxy;
    private readonly FightProxy _fightProxy;
    private readonly SkillProxy _skillProxy;
    private readonly GroupAdapterProxy _groupAdapterProxy;
    private readonly UnitsAIProxy _unitsAIProxy;
    private readonly WildMonsterAIProxy _wildMonsterAIProxy;
    private readonly PassiveImpactProxy _passiveImpactProxy;
    private readonly StageProxy _stageProxy;
    private readonly SoldierSpawnerProxy _soldierSpawner;
    private readonly WildMonsterProxy _wildMonsterProxy;
    private readonly FearHandler _fearHandler;
    /// <summary>
    /// HandleFreeze borrows its list here and must give it back before it returns.
    /// </summary>
    private readonly ListPool<BuffData> _listPool = new();

    // What burning does to the monsters that it slows.
    private readonly int _slowDownBuffId;

    public BuffHandler(BuffProxy buffProxy)
    {
        _buffProxy = buffProxy;
        _effectProxy = buffProxy.RetrieveProxy<EffectProxy>();
        _roleProxy = buffProxy.RetrieveProxy<RoleProxy>();
        _fightProxy = buffProxy.RetrieveProxy<FightProxy>();
        _skillProxy = buffProxy.RetrieveProxy<SkillProxy>();
        _groupAdapterProxy = buffProxy.RetrieveProxy<GroupAdapterProxy>();
        _unitsAIProxy = buffProxy.RetrieveProxy<UnitsAIProxy>();
        _wildMonsterAIProxy = buffProxy.RetrieveProxy<WildMonsterAIProxy>();
        _passiveImpactProxy = buffProxy.RetrieveProxy<PassiveImpactProxy>();
        _stageProxy = buffProxy.RetrieveProxy<StageProxy>();
        _soldierSpawner = buffProxy.RetrieveProxy<SoldierSpawnerProxy>();
        _wildMonsterProxy = buffProxy.RetrieveProxy<WildMonsterProxy>();
        // Needs _roleProxy, so it comes after that field has been set.
        _fearHandler = new FearHandler(_roleProxy);
        MiscConfig.Get(511, 0, out _slowDownBuffId);
    }

    public void Update(fix deltaTime) => _fearHandler.Update(deltaTime);

    public void Clear()
    {
        _fearHandler.Clear();
        _listPool.Reset();
    }

    public void ChangeTag(bool isAdded, BuffData buff)
    {
        // A count instead of a flag: with two burns on the unit, the end of one leaves 1 and the
        // unit still counts as burning.
        if (buff is { Tag: BuffData.TagEnum.Burn, OwnerRole: { } role })
            role.BurnBuffCount += isAdded ? 1 : -1;
    }

    public void HandleRogueTags(bool isAdded, BuffData buff)
    {
        if (TagData.IsEmpty(buff.AddRogueTags) || buff.OwnerRole is not ICanSetRogueTags role)
            return;
        // Changed in a local and handed back through SetRogueTags at the end; without that call
        // the unit wouldn't learn of the change.
        TagData tags = role.TagData;
        if (isAdded)
            TagData.Add(ref tags, buff.AddRogueTags);
        else
            TagData.Remove(ref tags, buff.AddRogueTags);
        role.SetRogueTags(tags);
    }

    public void OverrideAttack(bool isAdded, BuffData buff)
    {
        if (buff.OverrideAttack == null || buff.OwnerRole is not { } role)
            return;
        // The buff holds ids, which are looked up as skill configs here. The end sets null instead
        // of the attacks of another buff, which makes the length below 0 and the index 0.
        role.OverrideAttack = isAdded ? Array.ConvertAll(buff.OverrideAttack, _skillProxy.Manager.GetSkillConfig) : null;
        // Other attacks go on where the last ones were, if they have as many.
        if (role.OverrideAttackIndex >= (role.OverrideAttack?.Length ?? 0))
            role.OverrideAttackIndex = 0;
        // Comes last, when the attacks and the index fit together: an index of 2 is kept with
        // three attacks but is 0 with two.
        _unitsAIProxy.UpdateOverrideAttack(role);
    }

    public void HandleSoldierUpLimit(bool isAdded, BuffData buff)
    {
        if (buff.OwnerRole is HeroData hero)
            hero.SoldierUpLimit += isAdded ? buff.SoldierUpLimit : -buff.SoldierUpLimit;
    }

    /// <summary>Monsters with certain tags suffer more from some buffs.</summary>
    public void HandleMonsterTag(bool isAdded, RoleData? role, BuffData buff)
    {
        if (role == null)
            return;
        // The branches exclude each other, and the first that fits wins. A control buff with the
        // burn tag on a monster with both monster tags is treated as a control buff and brings no
        // slowdown.
        if (buff.BuffType == BuffData.BuffTypeEnum.ControlBuff && TagData.Contains(role.TagData, RoleTagDefine.ControlMonster))
        {
            buff.DurationIncMul += fix.One;
            buff.LifeTime *= 2;
        }
        else if (buff.Tag == BuffData.TagEnum.Burn && TagData.Contains(role.TagData, RoleTagDefine.BurnMonster))
        {
            // The monster is both giver and receiver of the slowdown, so this buff doesn't depend
            // on who lit the fire. It is taken off by its id when the burn ends.
            if (isAdded)
                _buffProxy.AddBuff(role, role, BuffData.TargetEnum.Target, _slowDownBuffId, 1, 0);
            else
                _buffProxy.RemoveBuff(role, _slowDownBuffId);
        }
        else if (buff.BuffType == BuffData.BuffTypeEnum.DotBuff && TagData.Contains(role.TagData, RoleTagDefine.DotMonster))
        {
            buff.ValueIncAdd += fix.One;
        }
    }

    // The look before the first of several skins is kept, and comes back with the first that ends.
    public void ChangeSkin(bool isAdded, BuffData buff)
    {
        if (buff.SkinPath.Length == 0 || buff.OwnerRole is not { } role)
            return;
        if (isAdded)
        {
            // Stored only while nothing is stored, or a second skin would save the first one as
            // the original look. A model without a skin name is remembered by its asset path.
            if (string.IsNullOrEmpty(role.OriginalSkinPath))
                role.OriginalSkinPath = role.Model.SkinName ?? role.Model.AssetPath;
            role.Model.SkinName = buff.SkinPath;
        }
        else
        {
            // Null means that an earlier end has already restored the look. With skins A and B on
            // the unit, the end of A restores it and the end of B stops here, without an event.
            if (role.OriginalSkinPath == null)
                return;
            role.Model.SkinName = role.OriginalSkinPath;
            role.OriginalSkinPath = null;
        }
        // The parameter object is shared, so it is filled right before the dispatch.
        MEventType.RoleIdParam.RoleId = role.Id;
        _buffProxy.DispatchEvent(MEventType.ChangeSkin, MEventType.RoleIdParam);
    }

    public void ChangeModelScale(BuffData buff, RoleData? role, bool isAdded)
    {
        if (buff.ModelScale == fix.Zero || role == null)
            return;
        // Scales of several buffs add up and don't multiply: 0.2 and 0.3 are reported below as
        // 1.5. The sum must be changed before the model is scaled and the event sent.
        role.Model.AddScale += isAdded ? buff.ModelScale : -buff.ModelScale;
        role.Model.ScaleModel(fix.One);
        MEventType.SyncScaleClassParam.Target = role;
        MEventType.SyncScaleClassParam.Scale = fix.One + role.Model.AddScale;
        _buffProxy.DispatchEvent(MEventType.SyncRoleScale, MEventType.SyncScaleClassParam);
    }
}
