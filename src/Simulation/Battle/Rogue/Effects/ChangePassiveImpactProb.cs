using System.Globalization;

namespace CSCommon.Rogue.Effects;

/// <summary>Raises chance and cooldown of passive effects; once more with each stack.</summary>
public sealed class ChangePassiveImpactProb : IRogueEffect
{
    private fix _probAdd;
    private fix _cdAdd;
    private int[] _passiveImpactIds = [];
    private PassiveImpactRows _impacts = null!;

    public void Config(string args)
    {
        var values = new EffectArgs(args);
        string[] numbers = values.Text(0).Split(',');
        int chance = numbers.Length > 1 ? int.Parse(numbers[0], CultureInfo.InvariantCulture) : values.Int(0);
        _probAdd = chance / Properties.Scale;
        if (numbers.Length > 1)
            StringUtils.ParseDecimal(numbers[1], out _cdAdd);
        _passiveImpactIds = values.Ints(1);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _impacts = new PassiveImpactRows(roleData, rogueAbility, _passiveImpactIds);
        rogueAbility.Hooks.OnPassiveImpactDataCreated += OnPassiveImpactDataCreated;
    }

    public void OnDetach(RogueHooks hooks) => hooks.OnPassiveImpactDataCreated -= OnPassiveImpactDataCreated;

    /// <summary>The first row without a registered effect ends it.</summary>
    public void Apply(RoleData target, int oldCount, int newCount)
    {
        foreach (PassiveImpactData row in _impacts.Rows)
        {
            if (_impacts.GetRegistered(row) is not { } registered)
                return;
            foreach (PassiveImpactData impact in registered)
            {
                if (impact.Id == row.Id)
                    Modify(impact);
            }
        }
    }

    private void Modify(PassiveImpactData impact)
    {
        if (!_impacts.Matches(impact))
            return;
        impact.ProbabilityAdd += fix.FloorToInt(_probAdd * Properties.Scale);
        impact.CdAdd += _cdAdd;
    }

    private void OnPassiveImpactDataCreated(RoleData role, PassiveImpactData impact)
    {
        if (_impacts.IsOf(role))
            Modify(impact);
    }
}
