namespace CSCommon.Fight;

public interface ITargetSelectorNeedSkillRaduis
{
    fix SkillRadius { get; set; }
}
