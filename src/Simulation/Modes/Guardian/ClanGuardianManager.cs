/*
 * Loads the tables of the clan's city defence and serves them to ClanGuardianProxy: cities and
 * ways by id, waves by their group.
 */
namespace CSCommon.ClanGuardian.Data;

public class ClanGuardianManager
{
    private readonly DesignTable<ClanGuardianData> _dungeons = new("ClanGuardianDef", ClanGuardianData.Columns, cells => new(cells));

    private readonly DesignTable<ClanGuardianWayPointData> _wayPoints =
        new("ClanGuardianWayPoint", ClanGuardianWayPointData.Columns, cells => new(cells));

    /// <summary>
    /// Several rows make up one group, so waves are kept as lists under the group's number.
    /// </summary>
    private readonly Dictionary<int, List<ClanGuardianWaveData>> _waveConfig = WaveRow.Group(
        DesignRows.Read("ClanGuardianWave", ClanGuardianWaveData.Columns, cells => new ClanGuardianWaveData(cells)));

    public ClanGuardianData? GetDungeonConfig(int id) => _dungeons.Find(id, "找不到 公会守卫战 配置， id：");

    public ClanGuardianWayPointData? GetWayPointConfig(int id) => _wayPoints.Find(id, "找不到 公会守卫战路径配置， id：");

    public List<ClanGuardianWaveData>? GetWaveConfig(int group)
    {
        // An unknown group is logged and gives null, on which FindConfig of the proxy refuses the
        // city.
        if (!_waveConfig.TryGetValue(group, out List<ClanGuardianWaveData>? waves))
            Log.Error("找不到 公会守卫战 波 配置， id：" + group);
        return waves;
    }
}
