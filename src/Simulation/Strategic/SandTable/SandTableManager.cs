namespace ClientOnly.SandTable.Data;

/// <summary>The cities and actors of the sand table, and the tables behind them.</summary>
public sealed class SandTableManager
{
    private readonly DesignTable<BuildingType> _buildingConfig = new("SandboxBuildDef", 2, cells => new(cells.Int(1)));
    private readonly DesignTable<BuildingTypeConfig> _buildingTypeConfig =
        new("SandboxBuildTypeDef", Data.BuildingTypeConfig.Columns, cells => new(cells));
    private readonly DesignTable<SandTableRobotData> _npcHead = new("SandboxNpcAiDef", SandTableRobotData.Columns, cells => new(cells));
    private readonly DesignTable<TerritoryData> _territoryConfig = new("SandTableTerritoryMap", TerritoryData.Columns, cells => new(cells));
    private readonly Dictionary<uint, ActorData> _actorDic = [];
    private readonly Queue<ActorData> _actorCache = [];
    private readonly Dictionary<int, BuildingData> _buildingDic = [];
    private readonly Dictionary<int, int> _home = [];
    private Dictionary<int, int[]>? _connections;

    private sealed record BuildingType(int Id);

    public ActorData? MyActor { get; private set; }

    /// <summary>All kinds of cities, in the order of their table.</summary>
    public IEnumerable<BuildingTypeConfig> BuildingTypes => _buildingTypeConfig.Keys.Select(_buildingTypeConfig.Get).OfType<BuildingTypeConfig>();

    /// <summary>The roads, which lead one way each.</summary>
    private Dictionary<int, int[]> Connections => _connections ??= ReadConnections();

    /// <summary>Also for a city that the tables don't know.</summary>
    public BuildingData GetBuilding(int id)
    {
        if (_buildingDic.TryGetValue(id, out BuildingData? building))
            return building;
        BuildingTypeConfig? type = GetBuildingTypeConfig(id);
        building = new BuildingData(id, type, GetNpcConfig(type));
        _buildingDic.Add(id, building);
        return building;
    }

    public ActorData? GetActor(uint id) => _actorDic.GetValueOrDefault(id);

    public ActorData AddOrGetActor(uint id, uint myUin, out bool existed)
    {
        existed = _actorDic.TryGetValue(id, out ActorData? actor);
        if (actor != null)
            return actor;
        if (_actorCache.TryDequeue(out actor))
            actor.Clear();
        else
            actor = new ActorData();
        actor.Reference = 1;
        actor.Id = id;
        if (id == myUin)
        {
            MyActor = actor;
            actor.IsMine = true;
        }
        _actorDic.Add(id, actor);
        return actor;
    }

    /// <summary>One holder less; the last one takes the record with him.</summary>
    public void RemoveActor(uint id)
    {
        if (!_actorDic.TryGetValue(id, out ActorData? actor) || --actor.Reference > 0)
            return;
        _actorDic.Remove(id);
        if (!actor.IsNpc)
            _actorCache.Enqueue(actor);
    }

    public void AddLeagueHome(int leagueId, int buildingId)
    {
        if (leagueId != 0 && buildingId != 0)
            _home[leagueId] = buildingId;
    }

    public int GetMyHome() => MyActor != null && _home.TryGetValue(MyActor.LeagueId, out int home) ? home : -1;

    /// <summary>Every road out of the own cities that hang together with the home.</summary>
    public List<(int From, int To)>? GetPassWays()
    {
        int home = GetMyHome();
        if (home == -1)
            return null;
        List<(int, int)> ways = [];
        CalculatePassWays(ways, [], home);
        return ways;
    }

    public TerritoryData? GetTerritoryConfig(int buildingId) => _territoryConfig.Get(buildingId);

    public void Clear()
    {
        _actorDic.Clear();
        _actorCache.Clear();
        _buildingDic.Clear();
        MyActor = null;
    }

    private void CalculatePassWays(List<(int, int)> passWays, HashSet<int> blacklist, int center)
    {
        if (!blacklist.Add(center) || !Connections.TryGetValue(center, out int[]? neighbours))
            return;
        foreach (int neighbour in neighbours)
        {
            passWays.Add((center, neighbour));
            if (GetBuilding(neighbour).Camp == MyActor!.Camp)
                CalculatePassWays(passWays, blacklist, neighbour);
        }
    }

    private BuildingTypeConfig? GetBuildingTypeConfig(int buildingId)
    {
        BuildingTypeConfig? type = _buildingConfig.Get(buildingId) is { } building ? _buildingTypeConfig.Get(building.Id) : null;
        if (type == null)
            Log.Error($"无法通过这个城池{buildingId}找到对应的城池类型配置");
        return type;
    }

    private SandTableRobotData? GetNpcConfig(BuildingTypeConfig? config)
    {
        if (config == null || config.Npc == 0)
            return null;
        SandTableRobotData? npc = _npcHead.Get(config.Npc);
        if (npc == null)
            Log.Error($"无法通过这个城池类型配置{config.Id}找到对应的npc");
        return npc;
    }

    // A row is one list: a city, and where its roads lead.
    private static Dictionary<int, int[]> ReadConnections()
    {
        Dictionary<int, int[]> connections = [];
        foreach (RowCells row in DesignRows.Read("SandboxConnectionDef", 1))
        {
            if (row.Ints(0) is [var city, .. var neighbours] && !connections.TryAdd(city, neighbours))
                Log.Error($"SandboxConnectionDef: the city {city} stands there twice, the first row counts");
        }
        return connections;
    }
}
