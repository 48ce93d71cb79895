namespace CSCommon.SoldierSpawner;

/// <summary>Turns a soldier that a troop gains into one of the troop's own kinds, unless the troop has enough.</summary>
public class SoldierConverter
{
    /// <summary>How many soldiers a troop may have: guarding a clan's city, in a clan war, and anywhere.</summary>
    public const int CapConfig = 206;

    private const int LadderCapConfig = 212;

    private readonly RoleProxy _roleProxy;
    private readonly StageProxy _stageProxy;
    private readonly TroopsProxy _troopsProxy;
    private readonly int _globalMaxSoldier;

    /// <summary>By the number of troops in the battle.</summary>
    private readonly int[]? _maxSoldierInLadder;

    public SoldierConverter(SoldierSpawnerProxy soldierSpawner)
    {
        _roleProxy = soldierSpawner.RetrieveProxy<RoleProxy>();
        _stageProxy = soldierSpawner.RetrieveProxy<StageProxy>();
        _troopsProxy = soldierSpawner.RetrieveProxy<TroopsProxy>();
        MiscConfig.Get(CapConfig, 2, out _globalMaxSoldier);
        MiscConfig.Get(LadderCapConfig, out _maxSoldierInLadder);
    }

    /// <summary>The new soldier isn't in the troop yet; none when the troop is full.</summary>
    public SoldierData? Convert(TroopData troop, fix3 point, fix rotation)
    {
        if (!IsFull(troop))
            return ConvertByRandomSlot(troop, point, rotation);
        HostLuaBridge.SoldierCountOverflow(troop);
        return null;
    }

    private bool IsFull(TroopData troop) => troop.Soldiers.Count >= int.Min(_globalMaxSoldier, _stageProxy.Mode.MaxSoldiers);

    /// <summary>One more than the row says for the number of troops in the battle.</summary>
    public int MaxByTroops => _maxSoldierInLadder is { Length: > 0 } caps
        ? caps[int.Clamp(_troopsProxy.Manager.Troops.Count - 1, 0, caps.Length - 1)] + 1
        : int.MaxValue;

    /// <summary>A soldier of the kind that the troop has fewest of.</summary>
    private SoldierData? ConvertByRandomSlot(TroopData troop, fix3 point, fix rotation)
    {
        int rarest = 0;
        int fewest = int.MaxValue;
        foreach (int kind in troop.MercenaryDic.Keys)
        {
            int count = troop.SoldierType.TryGetValue(kind, out List<RoleData>? soldiers) ? soldiers.Count : 0;
            if (count >= fewest)
                continue;
            fewest = count;
            rarest = kind;
        }
        if (troop.GetMercenary(rarest) is { } model)
            return _roleProxy.AddSoldier(rarest, troop.IsRobot, model.AttributeId, point, rotation, model.Level);
        Log.Error("转换白板士兵失败");
        return null;
    }
}
