using System.Numerics;
using CSCommon.Map;
using CSCommon.NewPvp;
using CSCommon.SafeArea;
using CSCommon.WildMonster;

namespace ClientOnly.Scripting;

// Questions about the battle. What changes it goes through the input of the next frame, so that every client does it then.
public static partial class LuaToHost
{
    private const int FirstTroopButton = 30;
    private const int AutoSkillOn = 32;
    private const int AutoSkillOff = 33;

    /// <summary>The ways of stages that have none of their own.</summary>
    private const int CommonWays = 8000;

    private const float Margin = 1.1f;
    private const int MainCity = -1;

    public static void SwithTroop(int slotIdx) => Get<GamepadProxy>().Manager.AddButton(slotIdx + FirstTroopButton);

    public static void SetTowerDefenceAutoSkill(bool isActive) =>
        Get<GamepadProxy>().Manager.AddButton(isActive ? AutoSkillOn : AutoSkillOff);

    /// <summary>Not while a battle runs that others compute too: all must step alike.</summary>
    public static void SetFrameRate(int frameRate)
    {
        LogicFrame player = HostLuaBridge.Facade!.LogicFrame;
        if (!player.IsStart || Get<StageProxy>().MayChange(nameof(SetFrameRate)))
            player.SetFrameRate(frameRate);
    }

    /// <summary>The anger that the hero's skill needs; 0 for everybody else.</summary>
    public static float GetHeroMaxAngle(Role role) => (role.Data as HeroData)?.SkillData?.CostAnger ?? 0f;

    /// <summary>The hero that the player steers.</summary>
    public static int GetControlTroopHeroId() => Get<TroopsProxy>().ControlTroop!.MainLeader!.SerialNumber;

    /// <summary>
    /// The watched troop touches the poison that is drawn. The battle also calls a troop poisoned that stands close to the edge of
    /// the map, where there is none to be seen.
    /// </summary>
    public static bool IsInPoison() => Get<GroupAdapterProxy>().ObservedGroup is { IsStayPoison: true, IsDead: false } troop
        && !Get<SafeAreaProxy>().IsInSafeArea(troop.Position, troop.PickUpRadius, true);

    public static RoleData? GetRoleDataByCfgId(int id) => Get<RoleProxy>().Manager.GetRoleBySerialNumber(id);

    /// <summary>The player could buy here.</summary>
    public static bool IsPointAtShop(Vector3 position) => TowerDefence is NewPvpProxy pvp && pvp.IsPointAtShop((fix3)position);

    public static void AddPvpMonsterGroup(int monsterGroupId)
    {
        if (Get<StageProxy>().MayChange(nameof(AddPvpMonsterGroup)))
            (TowerDefence as NewPvpProxy)?.AddPvpMonsterGroup(monsterGroupId);
    }

    /// <summary>The leaders of all monster groups of a stage, each once.</summary>
    public static int[] FindMonstersByChapterId(int chapterId)
    {
        var leaders = new List<int>();
        foreach (int groupId in TowerDefence.Manager.GetMonsterGroupIdsByChapterId(chapterId))
        {
            int leader = Get<WildMonsterProxy>().Manager.GetMonsterGroupConfig(groupId)![0].Leaders![0]!.Id;
            if (!leaders.Contains(leader))
                leaders.Add(leader);
        }
        return [.. leaders];
    }

    /// <summary>The main building and the start of every way on the interface, drawn together so that all are inside.</summary>
    public static List<Vector2> FindMonsterWayPoints(int chapterId)
    {
        TowerDefenceManager tables = TowerDefence.Manager;
        TowerDefenceWayPointDef ways = tables.GetWayPointConfig(chapterId) ?? tables.GetWayPointConfig(CommonWays)
            ?? throw new ArgumentException("no ways for stage " + chapterId);
        var points = new List<Vector2>();
        foreach (RoleData role in Get<RoleProxy>().Manager.RoleDic.Values)
        {
            if (role.InteractType != InteractType.MainBuild)
                continue;
            points.Add(OnInterface(role.Position));
            break;
        }
        foreach (fix3[] way in ways.WayPoints.Values)
            points.Add(OnInterface(way[0]));

        Vector2 most = Vector2.Zero;
        foreach (Vector2 point in points)
            most = Vector2.Max(most, Vector2.Abs(point));
        Vector2 half = ((RectTransform)GameGlobalSetting.UIRoot!).Rect.Size / 2f;
        Vector2 shrink = Vector2.Max(most / half, Vector2.One) * Margin;
        for (int i = 0; i < points.Count; i++)
            points[i] /= shrink;
        return points;
    }

    /// <summary>The monster groups of a round, by way.</summary>
    public static Dictionary<int, List<int>> GetTDWaveMonsterSpawnData(int id, int wave) =>
        TowerDefence is { IsEnabled: true } active ? active.Manager.GetSpawnPointsMonsterByWave(id, wave) : [];

    /// <summary>
    /// Where a small map of the screen shows the main city, by the key -1, and the starts of a stage's ways. What lies
    /// outside the screen stands at its edge.
    /// </summary>
    public static Dictionary<int, Vector3> GetTDWaveMonsterSpawnPointData(
        int id, float mapSizeX, float mapSizeY, float citySize, float monsterSize)
    {
        var places = new Dictionary<int, Vector3>();
        TowerDefenceProxy mode = TowerDefence;
        TowerDefenceWayPointDef? ways = mode.Manager.GetWayPointConfig(id);
        var map = new Vector2(mapSizeX, mapSizeY);
        if (mode.MainCity?.MainLeader is { } city)
            places[MainCity] = OnSmallMap(city.Position, map, citySize / 2f);
        if (ways == null)
            return places;
        foreach ((int way, fix3[] points) in ways.WayPoints)
        {
            if (points.Length > 0)
                places[way] = OnSmallMap(points[0], map, monsterSize / 2f);
        }
        return places;
    }

    /// <param name="margin">Half the size of the sign.</param>
    private static Vector3 OnSmallMap(fix3 position, Vector2 map, float margin)
    {
        Vector2 screen = ((RectTransform)GameGlobalSetting.UIRoot!).Rect.Size;
        Vector3 point = HUDBinder.GetHUDPoint(position.ToFloatVec());
        float x = point.X <= 0f ? margin : float.Min(screen.X - margin, point.X);
        float y = point.Y <= 0f ? margin : float.Min(screen.Y - margin, point.Y);
        return new(map.X / screen.X * x, map.Y / screen.Y * y, point.Z);
    }

    // Its tables can be read without a battle.
    private static TowerDefenceProxy TowerDefence => Get<StageProxy>().TowerDefenceProxy;

    private static Vector2 OnInterface(fix3 position) =>
        TransformUtils.WorldPosToUIPos(GameGlobalSetting.MainCamera!, position.x, 0f, position.z);

    private static T Get<T>() where T : Proxy => HostLuaBridge.Facade!.RetrieveProxy<T>();
}
