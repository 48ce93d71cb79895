using Protocol;

namespace CSCommon.UnitsAI;

/// <summary>
/// Runs the fight AI of heroes, soldiers and beasts while their troop fights, by ascending group id and unit id.
/// </summary>
public class UnitsAIProxy(GameFacade facade) : Proxy(facade)
{
    private readonly SortedList<uint, SortedList<uint, UnitAI>> _aiDic = [];
    private readonly List<UnitAI> _aiList = [];
    private readonly List<UnitAI> _aiRemoveList = [];

    public override void Clear()
    {
        _aiDic.Clear();
        _aiList.Clear();
        _aiRemoveList.Clear();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;

        // AIs stopped on the way are still visited, without a unit.
        _aiList.Clear();
        for (int i = 0; i < _aiDic.Count; i++)
            _aiList.AddRange(_aiDic.GetValueAtIndex(i).Values);

        _aiRemoveList.Clear();
        for (int i = 0; i < _aiList.Count; i++)
        {
            UnitAI ai = _aiList[i];
            ai.Update(deltaTime);
            if (ai.IsExitAttack)
                _aiRemoveList.Add(ai);
        }
        for (int i = 0; i < _aiRemoveList.Count; i++)
        {
            if (_aiRemoveList[i].Role is { } role)
                StopFight(role);
        }
        _aiRemoveList.Clear();
    }

    public void StartFight(RoleData role)
    {
        if (role.IsWaitingBorn || role is { IsDead: true, DisableDeath: true })
            return;
        if (role.IsDead)
        {
            Log.Error("Try to enable unitAI after role was dead");
            return;
        }
        if (role.Group == null)
            return;
        if (!_aiDic.TryGetValue(role.Group.Id, out SortedList<uint, UnitAI>? group))
            _aiDic.Add(role.Group.Id, group = []);
        if (group.ContainsKey(role.Id))
            return;
        UnitAI ai = new();
        ai.Init(this, role);
        group.Add(role.Id, ai);
    }

    /// <summary>A confused or taunted unit of a living group fights on.</summary>
    public void StopFight(RoleData role)
    {
        if (role.Group == null || FightsOn(role) || !TryGetAI(role, out UnitAI? ai))
            return;
        _aiDic[role.Group.Id].Remove(role.Id);
        ai.Stop();
    }

    public void RemoveGroup(GroupData group)
    {
        if (!_aiDic.TryGetValue(group.Id, out SortedList<uint, UnitAI>? ais))
            return;
        for (int i = 0; i < ais.Count; i++)
            ais.GetValueAtIndex(i).Stop();
        _aiDic.Remove(group.Id);
    }

    /// <summary>Hands a skill to the AI of the unit that owns it: it walks into reach and casts it.</summary>
    public void SetSkill(SkillData? skill)
    {
        if (skill == null)
            return;
        RoleData? owner = skill.IsHeroSkill ? skill.Hero
            : skill.IsBeastSkill ? skill.Beast
            : skill.Troop?.MainLeader;
        if (owner?.Group != null && !FightsOn(owner) && TryGetAI(owner, out UnitAI? ai))
            ai.SetSkill(skill);
    }

    /// <summary>The unit's override attacks changed.</summary>
    public void UpdateOverrideAttack(RoleData role)
    {
        if (TryGetAI(role, out UnitAI? ai))
            ai.SetAttackData();
    }

    private static bool FightsOn(RoleData role) => !role.Group!.IsDead && (role.IsConfusion || role.IsTaunt);

    private bool TryGetAI(RoleData role, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out UnitAI? ai)
    {
        ai = null;
        return role.Group != null
            && _aiDic.TryGetValue(role.Group.Id, out SortedList<uint, UnitAI>? group)
            && group.TryGetValue(role.Id, out ai);
    }
}
