namespace CSCommon.Rogue.Effects;

/// <summary>Every buff that the first hero gives carries a shield of its own.</summary>
public sealed class OverrideBuffShield : IRogueEffect
{
    private fix[] _shieldParams = [];
    private HeroData? _buffOwner;

    public void Config(string args) => _shieldParams = RogueUtils.ConfigToFixArray(args, ',');

    public void Apply(RoleData target, int oldCount, int newCount)
    {
        if (_buffOwner != null || target is not HeroData hero)
            return;
        _buffOwner = hero;
        hero.OnAddBuffToTarget += OnAddBuffToTarget;
    }

    public void OnDetach(RogueHooks hooks)
    {
        if (_buffOwner != null)
            _buffOwner.OnAddBuffToTarget -= OnAddBuffToTarget;
    }

    private void OnAddBuffToTarget(RoleData from, RoleData to, BuffData buff) => buff.ShieldParamsOverride = _shieldParams;
}
