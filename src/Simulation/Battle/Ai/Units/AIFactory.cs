namespace CSCommon.TowerDefenceAI;

public static class AIFactory
{
    public static HeroAI CreateHeroAI(Proxy proxy, HeroData hero)
    {
        var ai = new HeroAI();
        ai.Init(proxy, hero);
        return ai;
    }

    public static SoldierSummonAI CreateSoldierAI(Proxy proxy, SoldierData soldier, RoleData summoner, fix guardRadius)
    {
        var ai = new SoldierSummonAI();
        ai.Init(proxy, soldier, summoner, guardRadius);
        return ai;
    }
}
