namespace CSCommon.SoldierSpawner.Data;

/// <summary>The free soldiers on the field, and where they stand.</summary>
public class SoldierSpawnerManager
{
    private readonly SoldierSpawnerFactory _factory = new();
    private readonly List<SoldierData> _soldierList = [];
    private QuadTree<SoldierData>? _container;

    /// <summary>In the order in which they came.</summary>
    public List<SoldierData> Soldiers => _soldierList;

    public List<SoldierSpawnerData>? GetSpawnerConfig(int id) => _factory.GetSpawnerConfig(id);

    public int ConvertSoldierCount(int input) => _factory.ConvertSoldierCount(input);

    public void UpdateContainer(fix2 mapSize)
    {
        if (_container == null || _container.Bounds.size != mapSize)
            _container = new QuadTree<SoldierData>(new RectFix(fix2.zero, mapSize));
    }

    public void AddSoldier(SoldierData soldier)
    {
        soldier.UpdateBounds();
        if (_container == null)
            Log.Error($"The free soldier {soldier.Id} stands on no map: nobody can pick it up");
        _container?.Insert(soldier);
        _soldierList.Add(soldier);
    }

    public void RemoveSoldier(SoldierData soldier)
    {
        if (_soldierList.Remove(soldier))
            (soldier.Parent as QuadTreeNode<SoldierData>)?.RemoveChild(soldier);
    }

    /// <summary>
    /// The soldiers in an area that belong to nobody; for a troop only those within the reach of its hands, an ellipse
    /// around the middle of the area. The next query refills the list.
    /// </summary>
    public List<SoldierData>? QuerySoldiers(RectFix queryArea, TroopData? troop)
    {
        if (_container == null)
            return null;
        List<SoldierData> soldiers = _container.Query(queryArea);
        fix2 center = queryArea.center;
        for (int i = soldiers.Count - 1; i >= 0; i--)
        {
            SoldierData soldier = soldiers[i];
            if (soldier.Group != null || (troop != null && !IsWithinReach(troop, center.x, center.y, soldier.Position)))
                soldiers.RemoveAt(i);
        }
        return soldiers;
    }

    internal static bool IsWithinReach(TroopData troop, fix x, fix z, fix3 point)
    {
        fix dx = point.x - x;
        fix dz = point.z - z;
        return dx * dx / troop.A2 + dz * dz / troop.B2 <= fix.One;
    }

    public void Clear()
    {
        _soldierList.Clear();
        _container = null;
    }
}
