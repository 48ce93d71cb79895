/*
 * Shows the night mask on attach and hides it on detach, provided the argument list holds at least
 * one number. Only the length of the list matters, so a single 0 switches it on too.
 */
namespace CSCommon.Rogue.Effects;

/// <summary>Darkens the battlefield. Only a picture.</summary>
public sealed class CaveMode : IRogueEffect
{
    private bool _isSet;
    private IPresentation _presentation = null!;

    public void Config(string args) => _isSet = EffectArgs.ListOfFloats(args).Length > 0;

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _presentation = rogueAbility.Container.RogueProxy.Presentation;
        if (_isSet)
            _presentation.ShowNightMask(true);
    }

    public void OnDetach(RogueHooks hooks)
    {
        if (_isSet)
            _presentation.ShowNightMask(false);
    }
}
