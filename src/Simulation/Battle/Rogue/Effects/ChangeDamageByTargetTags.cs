/*
 * Raises IncDamage of a fight by a fixed amount when the unit that fights passes an id and a tag
 * check. AddDamage does both on record.RoleData, whichever unit the effect is attached to.
 */
namespace CSCommon.Rogue.Effects;

/// <summary>Units with one of the tags deal more damage.</summary>
public sealed class ChangeDamageByTargetTags : IRogueEffect
{
    private fix _damageIncAdd;
    private TagData _matchTags;
    private int[] _matchIds = [];

    public void Config(string args)
    {
        var values = new EffectArgs(args);
        _damageIncAdd = values.Thousandths(0);
        // If the tags are missing or can't be read, _matchTags keeps its default.
        if (values.Count > 1 && StringUtils.Parse(values.Text(1), out byte[]? tags, ','))
            _matchTags = new TagData(tags);
        _matchIds = values.Ints(2);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility) => rogueAbility.Hooks.OnAfterPrepareDamage += AddDamage;

    public void OnDetach(RogueHooks hooks) => hooks.OnAfterPrepareDamage -= AddDamage;

    private void AddDamage(MEventType.BeforeFightStartClass record)
    {
        if (record.RoleData is not { } attacker || !RogueUtils.MatchId(_matchIds, attacker.SerialNumber))
            return;
        // Empty _matchTags accept whatever tags the attacker has, but it must still be an
        // IHasRogueTags.
        if (attacker is not IHasRogueTags tagged || (!TagData.IsEmpty(_matchTags) && !TagData.Contains(_matchTags, tagged.TagData)))
            return;
        record.FightBase!.IncDamage += _damageIncAdd;
    }
}
