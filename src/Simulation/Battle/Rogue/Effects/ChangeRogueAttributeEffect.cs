using System.Globalization;

namespace CSCommon.Rogue.Effects;

/// <summary>
/// Adds a value for each stack to one attribute of the unit's emitters, bullets, buffs or skills, or of the unit itself.
/// What is there already gets the difference of each change, what comes later the whole.
/// </summary>
public sealed partial class ChangeRogueAttributeEffect : IRogueEffect
{
    private RogueAttribute _attribute;
    private fix _value;
    private string _stringValue = "";
    private int[] _matchIds = [];
    private TargetEnum _aimTarget;
    private int _stackCount;
    private RoleData? _attached;
    private bool _isListening;
    private RogueHooks _hooks = null!;
    private SkillProxy _skillProxy = null!;
    private FightProxy _fightProxy = null!;

    private enum TargetEnum
    {
        /// <summary>Buffs that the unit has.</summary>
        Own,

        /// <summary>Buffs that the unit gives.</summary>
        They,
    }

    // The head of a block is no attribute.
    private bool IsOfEmitter => _attribute is > RogueAttribute.BulletEmitter and < RogueAttribute.Bullet;
    private bool IsOfBullet => _attribute is > RogueAttribute.Bullet and < RogueAttribute.Buff;
    private bool IsOfBuff => _attribute is > RogueAttribute.Buff and < RogueAttribute.Skill;
    private bool IsOfSkill => _attribute is > RogueAttribute.Skill and < RogueAttribute.Role;

    /// <summary>The attribute and its value; some attributes read the whole rest of the field instead.</summary>
    public void Config(string args)
    {
        string[] fields = args.Split(';');
        string[] numbers = fields[0].Split(',');
        if (numbers.Length >= 2 && int.TryParse(numbers[0], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int attribute))
        {
            _attribute = (RogueAttribute)attribute;
            _value = float.TryParse(numbers[1], CultureInfo.InvariantCulture, out float value) ? value : 0f;
            _stringValue = string.Join(',', numbers[1..]);
        }
        if (fields.Length > 1)
            _matchIds = EffectArgs.ListOfInts(fields[1]);
        if (fields.Length > 2 && StringUtils.Parse(fields[2], out int aim))
            _aimTarget = (TargetEnum)aim;
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _attached = roleData;
        _hooks = rogueAbility.Hooks;
        _skillProxy = rogueAbility.Container.RetrieveProxy<SkillProxy>();
        _fightProxy = rogueAbility.Container.RetrieveProxy<FightProxy>();
    }

    public void Apply(RoleData target, int oldCount, int newCount)
    {
        if (target != _attached)
            return;
        _stackCount = newCount;
        Listen();
        int added = newCount - oldCount;
        if (IsOfEmitter)
            ApplyToFights(target, added);
        else if (IsOfSkill)
            ApplyToSkills(target, added);
        else if (_attribute > RogueAttribute.Role)
            ApplyRole(target, added);
    }

    public void OnDetach(RogueHooks hooks)
    {
        if (_attached == null)
            return;
        _attached.OnFightStart -= OnFightStart;
        _attached.OnAddBuffToTarget -= OnAddBuffToTarget;
        hooks.OnAddSkillBullet -= OnAddSkillBullet;
        hooks.OnAddSkill -= OnSkillOfRole;
        hooks.OnUseSkill -= OnUseSkill;
        hooks.OnPassiveUseSkill -= OnSkillOfRole;
        _attached = null;
    }

    private void Listen()
    {
        if (_isListening)
            return;
        _isListening = true;
        if (IsOfEmitter)
        {
            _attached!.OnFightStart += OnFightStart;
        }
        else if (IsOfBullet)
        {
            _hooks.OnAddSkillBullet += OnAddSkillBullet;
        }
        else if (IsOfBuff)
        {
            _attached!.OnAddBuffToTarget += OnAddBuffToTarget;
        }
        else if (IsOfSkill)
        {
            _hooks.OnAddSkill += OnSkillOfRole;
            _hooks.OnUseSkill += OnUseSkill;
            _hooks.OnPassiveUseSkill += OnSkillOfRole;
        }
    }

    private void ApplyToFights(RoleData target, int added)
    {
        if (!_fightProxy.FindFightBase(target, out List<FightBase>? fights))
            return;
        foreach (FightBase fight in fights)
            ApplyBulletEmitter(fight, added);
    }

    // A skill that stands in both lists changes twice.
    private void ApplyToSkills(RoleData target, int added)
    {
        if (target.Group != null)
        {
            foreach (SkillData skill in _skillProxy.Manager.GetSkill(target.Group) ?? [])
                ApplySkillData(skill.Hero, skill, added);
        }
        foreach (SkillData skill in _skillProxy.GetSkills(target))
            ApplySkillData(target, skill, added);
    }

    private void OnFightStart(RoleData role, SkillData skill, FightBase fight) => ApplyBulletEmitter(fight, _stackCount);

    private void OnAddSkillBullet(BulletBase bullet) => ApplyBullet(bullet, _stackCount);

    private void OnAddBuffToTarget(RoleData from, RoleData to, BuffData buff) => ApplyBuff(buff, _stackCount);

    private void OnSkillOfRole(RoleData role, SkillData skill) => ApplySkillData(role, skill, _stackCount);

    private void OnUseSkill(SkillData skill) => ApplySkillData(skill.Hero, skill, _stackCount);
}
