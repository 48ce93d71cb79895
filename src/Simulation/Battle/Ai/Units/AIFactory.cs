namespace CSCommon.TowerDefenceAI;

public sealed class AIFactory
{
    public readonly ObjectPool<SoldierSummonAI> SoldierAIs = new(() => new SoldierSummonAI());
    public readonly ObjectPool<HeroAI> HeroAIs = new(() => new HeroAI());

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

    public void ClearAll()
    {
        SoldierAIs.Reset();
        HeroAIs.Reset();
    }
}
