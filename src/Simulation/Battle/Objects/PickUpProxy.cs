/*
 * Collects into one list what a troop could fetch from an area: boxes first, then soldiers, then
 * whatever the stage's mode adds. Start must run before the first query, because it fetches the
 * proxies that the query asks. QueryBoxes leaves out a box when IsGuarded finds a snowstorm that
 * holds it.
 */
using CSCommon.Building.Data;
using BoxData = CSCommon.Box.Data.BoxData;

namespace CSCommon.PickUp;

/// <summary>Knows what a troop could go and get.</summary>
public class PickUpProxy(GameFacade facade) : Proxy(facade)
{
    private readonly List<IPickUpAble> _queryList = [];
    private SoldierSpawnerProxy _soldierSpawner = null!;
    private BoxProxy _boxProxy = null!;
    private BuildingProxy _buildingProxy = null!;
    private StageProxy _stageProxy = null!;

    public override void Start()
    {
        _soldierSpawner = RetrieveProxy<SoldierSpawnerProxy>();
        _boxProxy = RetrieveProxy<BoxProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
    }

    public override void Clear() => _queryList.Clear();

    /// <summary>Boxes, free soldiers and what else the battle kind has in the area. The next question refills the list.</summary>
    public List<IPickUpAble> QueryPickUpAbles(TroopData troop, RectFix area)
    {
        _queryList.Clear();
        QueryBoxes(troop, area);
        if (_soldierSpawner.Manager.QuerySoldiers(area, null) is { } soldiers)
        {
            foreach (SoldierData soldier in soldiers)
                _queryList.Add(soldier);
        }
        // The mode gets the list itself, with the boxes and soldiers already in it, and adds its
        // own finds there.
        _stageProxy.Mode.QueryPickUpAbles(area, _queryList);
        return _queryList;
    }

    private void QueryBoxes(TroopData troop, RectFix area)
    {
        if (_boxProxy.QueryBoxes(area) is not { } boxes)
            return;
        // Looked up once for all boxes of the query. Null means that there are no storms, and then
        // no box is held back.
        List<BuildingBase>? storms = _buildingProxy.GetBuilding(BuildingData.TypeEnum.Snowstorm);
        foreach (BoxData box in boxes)
        {
            if (!IsGuarded(box, storms, troop))
                _queryList.Add(box);
        }
    }

    /// <summary>Whether the box lies in a storm where somebody else stands.</summary>
    private static bool IsGuarded(BoxData box, List<BuildingBase>? storms, TroopData troop)
    {
        if (storms == null)
            return false;
        foreach (BuildingBase building in storms)
        {
            // The storm must hold this very box; a storm around another box does not count.
            if (building is BuildingSnowstorm storm && storm.Box == box && storm.HasGroup(troop))
                return true;
        }
        return false;
    }
}
