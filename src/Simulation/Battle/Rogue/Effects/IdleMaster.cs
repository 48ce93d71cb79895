using Protocol;

namespace CSCommon.Rogue.Effects;

/// <summary>The towers have a buff once the unit has stood still for a while, until it moves.</summary>
public sealed class IdleMaster : IRogueEffect, IFrameUpdateable
{
    private fix _timeThreshold;
    private int _buffId;
    private int _buffLevel;
    private BuffProxy _buffProxy = null!;
    private RoleData _roleData = null!;
    private fix3 _lastPos;
    private fix _idleTime;
    private bool _buffAdded;

    public void Config(string args)
    {
        float[] numbers = EffectArgs.ListOfFloats(args);
        _timeThreshold = numbers[0];
        (_buffId, _buffLevel) = ((int)numbers[1], (int)numbers[2]);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _roleData = roleData;
        _buffProxy = rogueAbility.Container.RetrieveProxy<BuffProxy>();
        _lastPos = roleData.Position;
    }

    public void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (_roleData.Group is not TroopData troop)
            return;
        if (_roleData.Position != _lastPos)
        {
            _idleTime = fix.Zero;
            if (_buffAdded)
                SwitchBuff(troop, false);
        }
        else if (!_buffAdded)
        {
            _idleTime += deltaTime;
        }
        _lastPos = _roleData.Position;
        if (!_buffAdded && _idleTime >= _timeThreshold)
            SwitchBuff(troop, true);
    }

    private void SwitchBuff(TroopData troop, bool isOn)
    {
        _buffAdded = isOn;
        foreach (TroopData tower in troop.FindRootTroop().ChildTroopData)
        {
            if (tower.MainLeader is not { } leader)
                continue;
            if (isOn)
                _buffProxy.AddBuff(_roleData, leader, BuffData.TargetEnum.AllHero, _buffId, _buffLevel, 0);
            else
                _buffProxy.RemoveBuff(leader, _buffId);
        }
    }
}
