using Protocol;

namespace CSCommon.Rogue.Effects;

/// <summary>The more hit points the unit lacks, the likelier its passive effects.</summary>
public sealed class SetPassiveImpactProbByHpLoss : IRogueEffect, IFrameUpdateable
{
    private fix _factor;
    private int[] _passiveImpactIds = [];
    private RoleData _roleData = null!;
    private PassiveImpactRows _impacts = null!;

    public void Config(string args)
    {
        int[] numbers = EffectArgs.ListOfInts(args);
        if (numbers.Length < 2)
        {
            Log.Error("配置错误：应该配至少两个值. 当前配置内容：" + args);
            return;
        }
        _factor = numbers[0] / Properties.Scale;
        _passiveImpactIds = numbers[1..];
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _roleData = roleData;
        _impacts = new PassiveImpactRows(roleData, rogueAbility, _passiveImpactIds);
    }

    public void EnterFrame(fix deltaTime, CsFrame frame)
    {
        foreach (PassiveImpactData row in _impacts.Rows)
        {
            if (_impacts.GetRegistered(row) is not { } registered)
                return;
            fix loss = (_roleData.MaxHp - _roleData.Hp) / _roleData.MaxHp;
            int chance = fix.FloorToInt(loss * _factor * Properties.Scale);
            foreach (PassiveImpactData impact in registered)
            {
                if (_impacts.Matches(impact))
                    impact.ProbabilityAddPerFrame += chance;
            }
        }
    }
}
