namespace CSCommon.Rogue;

/// <summary>The towers that belong to a troop.</summary>
public static class RogueTroopExt
{
    public static TroopData FindRootTroop(this TroopData troop)
    {
        while (troop.Parent is TroopData parent)
            troop = parent;
        return troop;
    }

    /// <param name="noClear">The result keeps what it holds.</param>
    public static List<TroopData> GetAllChildren(this TroopData troop, List<TroopData> result, bool noClear = false)
    {
        if (!noClear)
            result.Clear();
        result.AddRange(troop.FindRootTroop().ChildTroopData);
        return result;
    }

    public static List<TroopData> GetChildHerosTower(this TroopData troop, List<TroopData> result, bool noClear = false) =>
        GetChildren(troop, HeroData.HeroTypeEnum.Normal, result, noClear);

    public static List<TroopData> GetChildBasicTower(this TroopData troop, List<TroopData> result, bool noClear = false) =>
        GetChildren(troop, HeroData.HeroTypeEnum.Build, result, noClear);

    private static List<TroopData> GetChildren(TroopData troop, HeroData.HeroTypeEnum kind, List<TroopData> result, bool noClear)
    {
        if (!noClear)
            result.Clear();
        foreach (TroopData child in troop.FindRootTroop().ChildTroopData)
        {
            if (child.MainLeader is HeroData hero && hero.HeroType == kind)
                result.Add(child);
        }
        return result;
    }
}
