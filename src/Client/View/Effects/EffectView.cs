using ClientOnly.Sound;

namespace ClientOnly.Effect.View;

public sealed class EffectView : AudioComponent // TODO effects
{
}
