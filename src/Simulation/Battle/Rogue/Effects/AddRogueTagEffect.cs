namespace CSCommon.Rogue.Effects;

/// <summary>The unit has more tags as long as the effect lasts, and lacks them afterwards.</summary>
public sealed class AddRogueTagEffect : IRogueEffect
{
    private TagData _tag;
    private int[] _matchIds = [];
    private ICanSetRogueTags? _tagged;

    /// <summary>The tags stand in the whole text, of which only the pieces that are numbers count.</summary>
    public void Config(string args)
    {
        StringUtils.Parse(args, out byte[]? tags, ',');
        _tag = new TagData(tags);
        _matchIds = new EffectArgs(args).Ints(1);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        if (!RogueUtils.MatchId(_matchIds, roleData.SerialNumber) || roleData is not ICanSetRogueTags tagged)
            return;
        _tagged = tagged;
        TagData tags = tagged.TagData;
        TagData.Add(ref tags, _tag);
        tagged.SetRogueTags(tags);
    }

    public void OnDetach(RogueHooks hooks)
    {
        if (_tagged == null)
            return;
        TagData tags = _tagged.TagData;
        TagData.Remove(ref tags, _tag);
        _tagged.SetRogueTags(tags);
    }
}
