/*
 * Rewrites the values of passive effects by a list of modifiers. Config parses them, and OnAttach
 * builds the rows that Apply goes through, so it has to come first. Apply handles the effects
 * already registered, the OnPassiveImpactDataCreated hook those made later, and both end in
 * ModifyPassiveImpactData, which writes to ImpactListAdd and leaves the table alone.
 */
using System.Globalization;

namespace CSCommon.Rogue.Effects;

/// <summary>Changes the numbers of passive effects of the unit's group, and of those that the unit gets later.</summary>
public sealed class ChangePassiveImpactParams : IRogueEffect
{
    /// <summary>
    /// Position 0 holds the impact's type, the later ones the modifiers for the values at the same
    /// positions.
    /// </summary>
    private Modifier[] _paramArray = [];
    private int[] _passiveImpactIds = [];
    private PassiveImpactRows _impacts = null!;

    private enum Mode : byte { Add, Scale, Set }

    private readonly record struct Modifier(Mode Mode, fix Value);

    public void Config(string args)
    {
        var values = new EffectArgs(args);
        _paramArray = Array.ConvertAll(values.Text(0).Split(','), ParseModifier);
        _passiveImpactIds = values.Ints(1);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _impacts = new PassiveImpactRows(roleData, rogueAbility, _passiveImpactIds);
        rogueAbility.Hooks.OnPassiveImpactDataCreated += OnPassiveImpactDataCreated;
    }

    public void OnDetach(RogueHooks hooks) => hooks.OnPassiveImpactDataCreated -= OnPassiveImpactDataCreated;

    public void Apply(RoleData target, int oldCount, int newCount)
    {
        foreach (PassiveImpactData row in _impacts.Rows)
        {
            // GetRegistered may give null, which counts as no effects.
            foreach (PassiveImpactData impact in _impacts.GetRegistered(row) ?? [])
                ModifyPassiveImpactData(impact);
        }
    }

    /// <summary>
    /// The changes are laid over the table's values, from which they are worked out each time. So an added number
    /// raises the doubled value, and one that is set is added to it.
    /// </summary>
    private void ModifyPassiveImpactData(PassiveImpactData impact)
    {
        if (!_impacts.Matches(impact) || impact.RawImpactList is not { } table)
            return;
        // Checked for all entries before anything is written, so an effect is changed as a whole
        // or not at all.
        if (Array.Exists(table, entry => entry.Count < _paramArray.Length))
        {
            Log.Error($"{nameof(ChangePassiveImpactParams)}: the passive effect {impact.Id} has fewer than {_paramArray.Length} values");
            return;
        }
        // The list may already hold another effect's changes; it is made only if there is none.
        PassiveImpactData.ImpactInfo?[] changes = impact.ImpactListAdd ??= new PassiveImpactData.ImpactInfo?[table.Length];
        for (int i = 0; i < table.Length; i++)
        {
            PassiveImpactData.ImpactInfo change = changes[i] ??= new PassiveImpactData.ImpactInfo();
            // Only the number counts here, not its mode, and it is rounded down: 2.7 gives type 2.
            change.Type = (PassiveImpactData.ImpactEnum)fix.FloorToInt(_paramArray[0].Value);
            // Another effect may have changed fewer values.
            if (_paramArray.Length > 1 && change.Count < _paramArray.Length)
            {
                // Resize keeps the present numbers and fills up with zeros, or makes a new array
                // from null.
                fix[]? present = change.Value;
                Array.Resize(ref present, _paramArray.Length);
                change.Value = present;
            }
            for (int k = 1; k < _paramArray.Length; k++)
            {
                // For a table value of 100, "5" writes 105, "%0.5" writes 150 and "=3" writes 3.
                // As the table is read again, a second run writes 150 once more, not 225.
                fix value = table[i].Value![k];
                change.Value![k] = _paramArray[k] switch
                {
                    (Mode.Add, var added) => value + added,
                    (Mode.Scale, var share) => value * (fix.One + share),
                    var set => set.Value,
                };
            }
        }
    }

    private void OnPassiveImpactDataCreated(RoleData role, PassiveImpactData impact)
    {
        if (_impacts.IsOf(role))
            ModifyPassiveImpactData(impact);
    }

    private static Modifier ParseModifier(string text)
    {
        // The sign in front picks the mode and is cut off before parsing. A minus sign is part of
        // the number, so "-5" adds -5.
        Mode mode = text.StartsWith('=') ? Mode.Set : text.StartsWith('%') ? Mode.Scale : Mode.Add;
        // The invariant culture makes the point the decimal sign on every machine. A piece that is
        // no number throws FormatException, which CustomAbilityFactory.Create catches.
        float value = float.Parse(mode == Mode.Add ? text : text[1..], CultureInfo.InvariantCulture);
        return new Modifier(mode, RogueUtils.ToFix(value));
    }
}
