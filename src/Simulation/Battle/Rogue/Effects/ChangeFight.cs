/*
 * Filters fights for its subclasses and lets them alter the ones that fit. Config takes the skill
 * ids from position 0 and leaves the rest to ReadOverride; later the OnBeforeFightStart hook leads
 * to OnFightCreated, which calls Change.
 */
namespace CSCommon.Rogue.Effects;

/// <summary>Changes one kind of the unit's fights before they start.</summary>
public abstract class ChangeFight<TFight> : IRogueEffect where TFight : FightBase
{
    private int[] _matchIds = [];
    private RoleData _roleData = null!;

    public void Config(string args)
    {
        var values = new EffectArgs(args);
        _matchIds = values.Ints(0);
        ReadOverride(values);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _roleData = roleData;
        rogueAbility.Hooks.OnBeforeFightStart += OnFightCreated;
    }

    public void OnDetach(RogueHooks hooks) => hooks.OnBeforeFightStart -= OnFightCreated;

    /// <summary>Everything after the skills' ids; what isn't there or is 0 changes nothing.</summary>
    private protected abstract void ReadOverride(EffectArgs values);

    protected abstract void Change(TFight fight);

    private void OnFightCreated(MEventType.BeforeFightStartClass record)
    {
        // A fight without a skill is never changed. The type test comes last because one skill may
        // start fights of several kinds.
        if (record.SkillData != null
            && RogueUtils.MatchId(_matchIds, record.SkillData.Id)
            && record.RoleData == _roleData
            && record.FightBase is TFight fight)
        {
            Change(fight);
        }
    }
}
