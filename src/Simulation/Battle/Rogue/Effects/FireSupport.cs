using Protocol;

namespace CSCommon.Rogue.Effects;

/// <summary>Towers have a buff as long as their hero stands near the unit.</summary>
public sealed class FireSupport : IRogueEffect, IFrameUpdateable
{
    private readonly List<RoleData> _inRangeRoles = [];
    private readonly List<RoleData> _rolesBuffer = [];
    private fix _distanceSquared;
    private int _buffId;
    private int _buffLevel;
    private BuffProxy _buffProxy = null!;
    private RoleData _roleData = null!;

    public void Config(string args)
    {
        float[] numbers = EffectArgs.ListOfFloats(args);
        // A single-precision product, as everywhere.
        _distanceSquared = (float)(numbers[0] * numbers[0]);
        (_buffId, _buffLevel) = ((int)numbers[1], (int)numbers[2]);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _roleData = roleData;
        _buffProxy = rogueAbility.Container.RetrieveProxy<BuffProxy>();
    }

    public void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (_roleData.Group is not TroopData troop)
            return;
        _rolesBuffer.Clear();
        foreach (TroopData tower in troop.FindRootTroop().ChildTroopData)
        {
            if (tower.MainLeader is not { } leader || (_roleData.Position - leader.Position).fastLengthSquared > _distanceSquared)
                continue;
            _rolesBuffer.Add(leader);
            if (_inRangeRoles.Contains(leader))
                continue;
            _inRangeRoles.Add(leader);
            _buffProxy.AddBuff(_roleData, leader, BuffData.TargetEnum.AllHero, _buffId, _buffLevel, 0);
        }
        for (int i = _inRangeRoles.Count - 1; i >= 0; i--)
        {
            RoleData role = _inRangeRoles[i];
            if (_rolesBuffer.Contains(role))
                continue;
            _inRangeRoles.RemoveAt(i);
            _buffProxy.RemoveBuff(role, _buffId);
        }
    }
}
