/// <summary>
/// What every hero and beast of the battle did, by group id and serial number, for the scripts. It outlives the battle,
/// so that the result can be shown.
/// </summary>
public static class FightStatistics
{
    public static Dictionary<uint, Dictionary<int, StatisticsData>> Statistics =>
        HostLuaBridge.Facade?.RetrieveProxy<FightProxy>().Recorder.Statistics ?? [];

    public sealed class StatisticsData
    {
        /// <summary>The troop's place in the list of troops.</summary>
        public int Index;
        public long Power;
        public long StandardPower;
        public long Damage;
        public long Hurt;
        public long Heal;
    }
}
