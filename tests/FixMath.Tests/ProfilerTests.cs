/*
 * Checks that the profiler records nested samples only while it is enabled, and that switching it
 * off empties the record.
 */
namespace Ombrel.FixMath.Tests;

public class ProfilerTests
{
    [Fact]
    public void SamplesStandByPathBelowTheirStage()
    {
        // Fetched once and watched throughout, so the profiler must go on filling and clearing
        // this same dictionary.
        Dictionary<int, Profiler.ProfilerEntryData> logic = Profiler.GetTimes(Profiler.SimulationStageEnum.Logic);
        void Work()
        {
            Profiler.BeginSample("outer");
            Profiler.BeginSample("inner");
            Profiler.EndSample();
            Profiler.EndSample();
        }
        Profiler.Enter(Profiler.SimulationStageEnum.Logic);
        Work();
        Assert.Empty(logic); // it is off
        Profiler.EnableRuntimeProfiler = true;
        Work();
        Work();
        // Work ran twice, yet two entries stand: a repeated path meets its existing entry.
        Assert.Equal([("outer", 1), ("inner", 2)], logic.Values.Select(entry => (entry.Name, entry.Depth)));
        Assert.Equal(0, Profiler.Path);
        Profiler.EnableRuntimeProfiler = false;
        Assert.Empty(logic);
        Profiler.Leave();
    }
}
