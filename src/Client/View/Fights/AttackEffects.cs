using System.Numerics;

namespace ClientOnly.Fight.View;

/// <summary>The effects of a strike: at the attacker, and at its troop or, in tower defence, the troop's leader.</summary>
internal sealed class AttackEffects(FightMediator fightMediator)
{
    private readonly EffectMediator _effectMediator = fightMediator.RetrieveMediator<EffectMediator>()!;
    private readonly GroupsMediator _groupsMediator = fightMediator.RetrieveMediator<GroupsMediator>()!;
    private readonly StageProxy _stageProxy = fightMediator.RetrieveProxy<StageProxy>();
    private IView? _groupOwner;

    /// <param name="radius">The size of effects that show how far the attack reaches; 0 leaves them as they are.</param>
    public void Add(Role attacker, SkillData skill, Vector3 point, float radius)
    {
        Add(attacker, skill.AttackEffect, point, radius);
        _groupOwner = null;
        if (skill.GroupEffect == null || attacker.Data.Group is not { } group || _groupsMediator.GetGroup(group) is not { } view)
            return;
        _groupOwner = _stageProxy.IsTowerDefence ? view.MainLeader : view;
        Add(_groupOwner, skill.GroupEffect, point, radius);
    }

    public void Remove(Role attacker, SkillData skill)
    {
        _effectMediator.RemoveEffect(_groupOwner, skill.GroupEffect);
        _groupOwner = null;
        _effectMediator.RemoveEffect(attacker, skill.AttackEffect);
        _effectMediator.RemoveEffect(attacker, skill.RemoveEffect);
    }

    private void Add(IView? owner, int[]? effects, Vector3 point, float radius)
    {
        if (_effectMediator.AddEffect(owner, effects, point) is not { } views || radius == 0f)
            return;
        foreach (EffectView view in views)
        {
            if (view.Data.ScaleBySkill)
                view.Transform!.LocalScale = new(radius);
        }
    }
}
