namespace CSCommon.SoldierSpawner;

/// <summary>Turns a soldier that a troop gains into one of the troop's own kinds, unless the troop has enough.</summary>
public class SoldierConverter
{
    private const int CapConfig = 206;
    private const int LadderCapConfig = 212;

    private readonly RoleProxy _roleProxy;
    private readonly ClanGuardianProxy _clanGuardianProxy;
    private readonly ClanWarRound1Proxy _clanWarRound1;
    private readonly SeasonStageProxy _seasonStageProxy;
    private readonly MysteryLandProxy _mysteryLandProxy;
    private readonly TroopsProxy _troopsProxy;
    private readonly int _maxSoldierForGuardian;
    private readonly int _maxSoldier;
    private readonly int _globalMaxSoldier;

    /// <summary>By the number of troops in the battle.</summary>
    private readonly int[]? _maxSoldierInLadder;

    public SoldierConverter(SoldierSpawnerProxy soldierSpawner)
    {
        _roleProxy = soldierSpawner.RetrieveProxy<RoleProxy>();
        _clanGuardianProxy = soldierSpawner.RetrieveProxy<ClanGuardianProxy>();
        _clanWarRound1 = soldierSpawner.RetrieveProxy<ClanWarRound1Proxy>();
        _seasonStageProxy = soldierSpawner.RetrieveProxy<SeasonStageProxy>();
        _mysteryLandProxy = soldierSpawner.RetrieveProxy<MysteryLandProxy>();
        _troopsProxy = soldierSpawner.RetrieveProxy<TroopsProxy>();
        MiscConfig.Get(CapConfig, 0, out _maxSoldierForGuardian);
        MiscConfig.Get(CapConfig, 1, out _maxSoldier);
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

    private bool IsFull(TroopData troop)
    {
        int count = troop.Soldiers.Count;
        if ((_clanGuardianProxy.IsEnabled && count >= _maxSoldierForGuardian)
            || (_clanWarRound1.IsEnabled && count >= _maxSoldier)
            || count >= _globalMaxSoldier)
            return true;
        if (_maxSoldierInLadder is not { Length: > 0 } caps || (!_seasonStageProxy.IsLadder && !_mysteryLandProxy.IsEnabled))
            return false;
        // One more than this cap says.
        int place = int.Clamp(_troopsProxy.Manager.Troops.Count - 1, 0, caps.Length - 1);
        return count > caps[place];
    }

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
