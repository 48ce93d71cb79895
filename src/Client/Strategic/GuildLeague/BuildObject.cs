namespace ClientOnly.GuildLeague;

/// <summary>A build at which something is to be seen: a battle, or that it can't be attacked yet.</summary>
public sealed class BuildObject(GuildLeagueMediator mediator, Transform parent) : EffectAnchor("build", parent)
{
    private const int BattleEffect = 1401;
    private const int ClosedCampEffect = 1404;

    private int _battleEffectUse;

    /// <summary>Several may fight here.</summary>
    public void Battle(bool isEnd)
    {
        if (!isEnd && _battleEffectUse++ == 0)
            mediator.AddEffect(this, BattleEffect);
        else if (isEnd && _battleEffectUse > 0 && --_battleEffectUse == 0)
            mediator.RemoveEffect(this, BattleEffect);
    }

    public void UpdateBattleCamp(bool canBattleCamp)
    {
        mediator.RemoveEffect(this, ClosedCampEffect);
        if (!canBattleCamp)
            mediator.AddEffect(this, ClosedCampEffect);
    }

    public override void Destroy()
    {
        mediator.RemoveEffect(this, BattleEffect);
        mediator.RemoveEffect(this, ClosedCampEffect);
        base.Destroy();
    }
}
