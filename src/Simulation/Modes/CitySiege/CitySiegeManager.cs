namespace CSCommon.CitySiege.Data;

public class CitySiegeManager
{
    private readonly DesignTable<CitySiegeData> _sieges = new("PworldTeamBossDef", CitySiegeData.Columns, cells => new(cells));

    private readonly DesignTable<CitySiegeWeatherData> _weathers =
        new("CitySiegeWeather", CitySiegeWeatherData.Columns, cells => new(cells));

    public CitySiegeData? GetCitySiegeConfig(int id) => _sieges.Find(id, "找不到 攻城拔寨 数据， id：");

    /// <summary>None for 0, which is no weather.</summary>
    public CitySiegeWeatherData? GetWeatherConfig(int id) => id == 0 ? null : _weathers.Find(id, "找不到 攻城拔寨 天气 配置 ");
}
