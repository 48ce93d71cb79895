namespace CSCommon.BlackHole.Data;

/// <summary>The holes of the battle, and the tables they live by.</summary>
public class BlackHoleManager
{
    private static readonly Comparison<BlackHoleData> RichestFirst = (a, b) => b.Gold.CompareTo(a.Gold);

    private readonly BlackHoleFactory _factory = new();

    /// <summary>By gold from the first ranking on.</summary>
    public List<BlackHoleData> BlackHoleList { get; } = [];

    public BlackHoleData? MyHole { get; private set; }
    public BlackHoleData? ObservedHole { get; private set; }

    /// <summary>What the player's hole has won and lost since the start.</summary>
    public int TotalGold { get; private set; }

    public void Clear()
    {
        BlackHoleList.Clear();
        MyHole = null;
        ObservedHole = null;
        TotalGold = 0;
    }

    public BlackHoleConfig? GetConfig(int id) => _factory.GetConfig(id);

    public BlackHoleLevelData? GetLevelConfig(int level) => _factory.GetLevelConfig(level);

    public GoldConfig? GetGoldConfig(int id) => _factory.GetGoldConfig(id);

    public List<GoldLayoutData> LoadGoldLayout(int layoutId) => _factory.LoadGoldLayout(layoutId);

    /// <summary>None without a level to begin with.</summary>
    public BlackHoleData? AddBlackHole(BlackHoleConfig config, bool isMine, uint uin)
    {
        if (GetLevelConfig(1) is not { } level)
            return null;
        var hole = new BlackHoleData(config) { Id = uin, IsMine = isMine };
        hole.SetLevelData(level);
        if (isMine)
        {
            MyHole = hole;
            SetObservedBlackHole(hole);
        }
        BlackHoleList.Add(hole);
        return hole;
    }

    /// <summary>A level costs gold; one at most for each gain.</summary>
    /// <returns>Whether the hole rose.</returns>
    public bool AddGold(BlackHoleData hole, int gold)
    {
        if (hole.IsMine)
            TotalGold += gold;
        hole.Gold += gold;
        if (hole.Level.IsMaxLevel || hole.Gold < hole.Level.UpgradeExp)
            return false;
        hole.Gold -= hole.Level.UpgradeExp;
        hole.SetLevelData(GetLevelConfig(hole.Level.Level + 1)!);
        return true;
    }

    public void RemoveBlackHole(BlackHoleData hole) => BlackHoleList.Remove(hole);

    public BlackHoleData? GetBlackHole(uint id)
    {
        foreach (BlackHoleData hole in BlackHoleList)
        {
            if (hole.Id == id)
                return hole;
        }
        return null;
    }

    public void SetObservedBlackHole(BlackHoleData hole)
    {
        if (ObservedHole != null)
            ObservedHole.IsObserved = false;
        ObservedHole = hole;
        hole.IsObserved = true;
    }

    /// <summary>Holes of equal gold keep their order.</summary>
    public void UpdateBlackHoleRank()
    {
        BattleSort.StableSort(BlackHoleList, RichestFirst);
        for (int i = 0; i < BlackHoleList.Count; i++)
            BlackHoleList[i].Rank = i;
    }
}
