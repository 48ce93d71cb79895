namespace CSCommon.TowerDefenceAI;

public static class AIFactory
{
    public static readonly ObjectPool<SoldierSummonAI> SoldierAIs = new(() => new SoldierSummonAI());
    public static readonly ObjectPool<HeroAI> HeroAIs = new(() => new HeroAI());

    public static HeroAI CreateHeroAI(Proxy proxy, HeroData hero)
    {
        HeroAI ai = HeroAIs.Add();
        ai.Init(proxy, hero);
        return ai;
    }

    public static SoldierSummonAI CreateSoldierAI(Proxy proxy, SoldierData soldier, RoleData summoner, fix guardRadius)
    {
        SoldierSummonAI ai = SoldierAIs.Add();
        ai.Init(proxy, soldier, summoner, guardRadius);
        return ai;
    }

    public static void RecycleAI(RoleAIBase ai)
    {
        ai.Clear();
        if (ai is HeroAI hero)
            HeroAIs.Remove(hero);
        else if (ai is SoldierSummonAI soldier)
            SoldierAIs.Remove(soldier);
    }

    /// <summary>What a battle leaves must not show in the next one.</summary>
    public static void ClearAll()
    {
        SoldierAIs.Reset();
        HeroAIs.Reset();
    }
}
