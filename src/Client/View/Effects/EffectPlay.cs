namespace ClientOnly.Effect.View;

/// <summary>One play of an effect. The view serves others later, and whoever still holds the play can't touch theirs.</summary>
public readonly struct EffectPlay(EffectView view)
{
    private readonly int _number = view.PlayNumber;

    /// <summary>None once it plays for somebody else.</summary>
    public EffectView? View => view?.PlayNumber == _number ? view : null;
}
