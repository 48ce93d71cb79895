using MVC.Scheduler;

namespace Ombrel.Simulation.Tests.Kernel;

public class SchedulerTests
{
    private readonly Scheduler _scheduler = new();
    private readonly List<string> _calls = [];

    private void One(float elapsed) => _calls.Add($"one {elapsed:0.##}");

    private void Two(float elapsed) => _calls.Add($"two {elapsed:0.##}");

    private void Again(float elapsed)
    {
        _calls.Add("again");
        if (_calls.Count < 3)
            _scheduler.DelayCall(0f, Again);
    }

    private void CancelTwo(float elapsed) => _scheduler.CancelCallback(Two);

    [Fact]
    public void RepeatsKeepTheirPhase()
    {
        _scheduler.RepeatCall(1f, One);
        _scheduler.Update(3.5f);
        for (int i = 0; i < 3; i++)
            _scheduler.Update(0.01f);
        Assert.Equal(["one 3.5", "one 0.01", "one 0.01"], _calls);
    }

    [Fact]
    public void RegisteringAgainReplaces()
    {
        uint old = _scheduler.DelayCall(2f, One);
        _scheduler.DelayCall(5f, One);
        _scheduler.CancelCallback(old);
        _scheduler.Update(4f);
        Assert.Empty(_calls);
        _scheduler.Update(1f);
        Assert.Equal(["one 5"], _calls);
    }

    [Fact]
    public void CallbacksMayRegisterAndCancel()
    {
        _scheduler.DelayCall(0f, Again);
        _scheduler.RepeatCall(0f, CancelTwo);
        _scheduler.RepeatCall(0f, Two);
        for (int i = 0; i < 5; i++)
            _scheduler.Update(0.1f);
        Assert.Equal(["again", "again", "again"], _calls);
    }
}
