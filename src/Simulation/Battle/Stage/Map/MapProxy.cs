namespace CSCommon.Map;

/// <summary>Enters and leaves the battle's map, and finds random places on it.</summary>
public class MapProxy(GameFacade facade) : Proxy(facade)
{
    /// <summary>How often a free place is looked for before the centre has to do.</summary>
    private const int Attempts = 11;

    private StageProxy _stageProxy = null!;
    private MotionProxy _motionProxy = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private SoldierSpawnerProxy _soldierSpawnerProxy = null!;

    public MapManager Manager { get; set; } = new();

    public override void Start()
    {
        _stageProxy = RetrieveProxy<StageProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _soldierSpawnerProxy = RetrieveProxy<SoldierSpawnerProxy>();
    }

    public override void Clear() => Manager.Clear();

    /// <summary>A map that is still the current one keeps what the battle changed on it.</summary>
    public void EnterScene(int mapId)
    {
        MapData? map = Manager.Current;
        if (map == null || map.Id != mapId)
            map = Manager.EnterMap(mapId);
        if (map == null)
            return;
        AStar.Parse(map);
        // Whatever stands on the map is found by its place, in every mode.
        _motionProxy.AddStaticCollider(map.Size, null);
        _groupAdapterProxy.UpdateMapSize(map.Size);
        _soldierSpawnerProxy.UpdateMapSize(map.Size);
        _stageProxy.InitStage();
        DispatchEvent(MEventType.EnterScene, map);
    }

    /// <summary>Leaving the map ends the battle for every logic module.</summary>
    public void ExitScene()
    {
        MapData? map = Manager.Current;
        if (map == null)
            return;
        DispatchEvent(MEventType.ExitScene, map);
        ClearProxy();
    }

    public fix3 GetPointInMap(fix edge)
    {
        MapData map = Manager.Current;
        fix x = Random.NextFix(map.Edge.x + edge, (map.Size.x - map.Edge.x) - edge);
        fix z = Random.NextFix(map.Edge.y + edge, (map.Size.y - map.Edge.y) - edge);
        return new fix3(x, fix.Zero, z);
    }

    /// <summary>A place away from the middle of the map. It may lie outside.</summary>
    public bool GetPointInMap(fix edge, fix minRange, out fix3 result)
    {
        fix margin = (edge + edge * fix.Half) - minRange;
        fix2 middle = Manager.Current.Size * fix.Half;
        fix x = Away(middle.x);
        fix z = Away(middle.y);
        result = new fix3(middle.x + x, fix.Zero, middle.y + z);
        return true;

        fix Away(fix half)
        {
            fix range = half - margin;
            fix offset = Random.NextFix(-range, range);
            return offset > fix.Zero ? offset + minRange : offset - minRange;
        }
    }

    /// <summary>A free place in a ring; the centre when none is found.</summary>
    public fix3 GetRandomPoint(fix3 center, fix innerRadius, fix outerRadius, fix edge)
    {
        for (int i = 0; i < Attempts; i++)
        {
            fix angle = Random.Random01() * fix.PiTimes2;
            fix radius = Random.NextFix(innerRadius + edge, outerRadius - edge);
            fix3 point = new(center.x + radius * fixMath.cos(angle), fix.Zero, center.z + radius * fixMath.sin(angle));
            if (IsFree(point, edge))
                return point;
        }
        return center;
    }

    /// <summary>A free place between two rectangles; the centre when none is found.</summary>
    public fix3 GetRandomPoint(fix3 center, fix2 innerSize, fix2 outerSize, fix edge)
    {
        fix2 margin = new(edge);
        fix2 inner = innerSize * fix.Half + margin;
        fix2 outer = outerSize * fix.Half - margin;
        for (int i = 0; i < Attempts; i++)
        {
            // Left, top, right, bottom.
            int side = Random.NextInt(0, 4);
            fix x = side switch
            {
                0 => Random.NextFix(-inner.x, -outer.x),
                2 => Random.NextFix(inner.x, outer.x),
                _ => Random.NextFix(-outer.x, outer.x),
            };
            fix z = side switch
            {
                1 => Random.NextFix(inner.y, outer.y),
                3 => Random.NextFix(-inner.y, -outer.y),
                _ => Random.NextFix(-outer.y, outer.y),
            };
            fix3 point = new(center.x + x, fix.Zero, center.z + z);
            if (IsFree(point, edge))
                return point;
        }
        return center;
    }

    private bool IsFree(fix3 point, fix edge) =>
        Manager.Current.IsInMap(point, edge) && !_motionProxy.CollisionHandler.IsCollision(point, edge);
}
