namespace CSCommon.TowerDefenceAI;

/// <summary>Minds of single units. They serve again, and some of what they knew is part of the battle.</summary>
public sealed class AIFactory
{
    public ObjectPool<SoldierSummonAI> SoldierAIs { get; } = new(() => new SoldierSummonAI());

    public ObjectPool<HeroAI> HeroAIs { get; } = new(() => new HeroAI());

    public HeroAI CreateHeroAI(Proxy proxy, HeroData hero)
    {
        HeroAI ai = HeroAIs.Add();
        ai.Init(proxy, hero);
        return ai;
    }

    public SoldierSummonAI CreateSoldierAI(Proxy proxy, SoldierData soldier, RoleData summoner, fix guardRadius)
    {
        SoldierSummonAI ai = SoldierAIs.Add();
        ai.Init(proxy, soldier, summoner, guardRadius);
        return ai;
    }

    public void RecycleAI(RoleAIBase ai)
    {
        ai.Clear();
        if (ai is HeroAI hero)
            HeroAIs.Remove(hero);
        else if (ai is SoldierSummonAI soldier)
            SoldierAIs.Remove(soldier);
    }

    /// <summary>What a battle leaves must not show in the next one.</summary>
    public void ClearAll()
    {
        SoldierAIs.Reset();
        HeroAIs.Reset();
    }
}
