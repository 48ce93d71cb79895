namespace ClientOnly.GuildLeague;

/// <summary>The builds that show an effect.</summary>
public sealed class BuildManager(GuildLeagueMediator mediator, Transform transform)
{
    private readonly Dictionary<int, BuildObject> _buildObjects = [];

    public void BattleBuild(int id) => GetOrCreate(id)?.Battle(false);

    public void BattleBuildEnd(int id) => _buildObjects.GetValueOrDefault(id)?.Battle(true);

    /// <summary>A build without an owner bears no mark.</summary>
    public void UpdateBattleCamp(int id, bool canBattleCamp)
    {
        canBattleCamp |= mediator.GuildLeagueProxy.BuildsDic.GetValueOrDefault(id)?.ClanId == 0;
        BuildObject? view = canBattleCamp ? _buildObjects.GetValueOrDefault(id) : GetOrCreate(id);
        view?.UpdateBattleCamp(canBattleCamp);
    }

    public void Clear()
    {
        foreach (BuildObject build in _buildObjects.Values)
            build.Destroy();
        _buildObjects.Clear();
    }

    private BuildObject? GetOrCreate(int id)
    {
        if (_buildObjects.TryGetValue(id, out BuildObject? build))
            return build;
        if (mediator.GuildLeagueProxy.GetTileDataById(id) is not { } tile)
        {
            Log.Error("not found build ,id is" + id);
            return null;
        }
        build = new BuildObject(mediator, transform);
        build.Transform!.Position = tile.Position;
        _buildObjects.Add(id, build);
        return build;
    }
}
