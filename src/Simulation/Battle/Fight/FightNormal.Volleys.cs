namespace CSCommon.Fight;

public sealed partial class FightNormal
{
    // TODO bullets
    private void SetEmitter() => _isShootEnd = Skill.Emission == null;
}
