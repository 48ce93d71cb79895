using Protocol;

namespace CSCommon.Rogue.Effects;

/// <summary>The unit has a buff as long as its towers stand as the effect asks.</summary>
public abstract class AddBuffDependsOnAlly : IRogueEffect, IFrameUpdateable
{
    private int _buffId;
    private int _buffLevel;
    private BuffProxy _buffProxy = null!;
    private RoleData _roleData = null!;
    private bool _buffAdded;

    public void Config(string args)
    {
        int[] numbers = EffectArgs.ListOfInts(args);
        (_buffId, _buffLevel) = (numbers[0], numbers[1]);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _roleData = roleData;
        _buffProxy = rogueAbility.Container.RetrieveProxy<BuffProxy>();
    }

    public void EnterFrame(fix deltaTime, CsFrame frame)
    {
        fix reach = _roleData.AttackData?.Distance ?? fix.Zero;
        if (IsWanted(_roleData, reach * reach) is not { } wanted || wanted == _buffAdded)
            return;
        _buffAdded = wanted;
        if (wanted)
            _buffProxy.AddBuff(_roleData, _roleData, BuffData.TargetEnum.AllHero, _buffId, _buffLevel, 0);
        else
            _buffProxy.RemoveBuff(_roleData, _buffId);
    }

    /// <summary>None leaves the buff as it is.</summary>
    protected abstract bool? IsWanted(RoleData role, fix squaredReach);

    /// <summary>Whether a tower stands inside, or outside, the reach of the unit's attack.</summary>
    protected static bool HasTower(RoleData role, TroopData troop, fix squaredReach, bool inside)
    {
        foreach (TroopData tower in troop.FindRootTroop().ChildTroopData)
        {
            fix squaredDistance = (tower.Position - role.Position).fastLengthSquared;
            if (inside ? squaredDistance < squaredReach : squaredDistance > squaredReach)
                return true;
        }
        return false;
    }
}
