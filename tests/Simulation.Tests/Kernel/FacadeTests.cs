using CSCommon.Sound;
using MVC.Interface;
using MVC.Patterns;
using MVC.Scheduler;
using Ombrel.Kernal;

namespace Ombrel.Simulation.Tests.Kernel;

public class FacadeTests
{
    private sealed class CountedProxy(GameFacade facade) : Proxy(facade)
    {
        public int Steps { get; private set; }
        public int Clears { get; private set; }
        public bool Broken { get; init; }

        public override void EnterFrame(fix deltaTime, CsFrame frame)
        {
            Steps++;
            if (Broken)
                throw new InvalidOperationException("broken step");
        }

        public override void Clear()
        {
            Clears++;
            if (Broken)
                throw new InvalidOperationException("broken clear");
        }
    }

    [Fact]
    public void ModuleThatThrowsIsLoggedAndTheOthersStillRun()
    {
        using var game = new TestGame();
        var broken = new CountedProxy(game.Facade) { Broken = true };
        var healthy = new CountedProxy(game.Facade);
        var manager = new ProxyManager([broken, healthy]);

        manager.EnterFrame(1, new CsFrame());
        manager.EnterFrame(1, new CsFrame());
        manager.Clear();

        Assert.Equal((2, 1), (healthy.Steps, healthy.Clears));
        Assert.Equal(3, game.Complaints.Count);
        Assert.Contains("EnterFrame exception: ", game.Complaints[0]);
        Assert.Contains("broken clear", game.Complaints[2]);
    }

    [Fact]
    public void ModulesStandInTheirFixedOrder()
    {
        using var game = new TestGame();
        IReadOnlyList<Proxy> modules = game.Facade.Proxies;
        (int Number, string Name)[] order =
        [
            (1, "SoundProxy"), (8, "StageProxy"), (18, "MapProxy"), (28, "TroopsProxy"), (33, "FightProxy"), (61, "GameStateProxy"),
            (72, "RoleProxy"), (73, "FightSimulateProxy"),
        ];
        Assert.All(order, module => Assert.Equal(module.Name, modules[module.Number - 1].Name));
    }

    [Fact]
    public void AModuleOfAClassThatIsThereIsRefused()
    {
        using var game = new TestGame();
        SoundProxy first = game.Get<SoundProxy>();
        Assert.False(game.Facade.RegisterProxy(new SoundProxy(game.Facade)));
        Assert.Same(first, game.Get<SoundProxy>());
        Assert.False(game.Facade.UnregisterProxy("Nobody"));
        Assert.Null(game.Facade.RetrieveMediator<IMediator>());
    }

    [Fact]
    public void TheProfilerKnowsEachModule()
    {
        using var game = new TestGame();
        Scheduler scheduler = MVC.Scheduler.Scheduler.NeverPause;
        scheduler.DelayCall(0f, _ => Profiler.EnableRuntimeProfiler = true); // its own end has no beginning
        scheduler.RepeatCall(0f, _ => { });
        game.Update(2);
        game.Step();
        static IEnumerable<string> Names(Profiler.SimulationStageEnum stage) => Profiler.GetTimes(stage).Values.Select(entry => entry.Name);
        string[] logic = [.. Names(Profiler.SimulationStageEnum.Logic)], views = [.. Names(Profiler.SimulationStageEnum.Presentation)];
        Profiler.EnableRuntimeProfiler = false;
        Assert.Contains(nameof(TroopsProxy), logic);
        Assert.Contains(nameof(FacadeTests), views);
    }

    [Fact]
    public void ListenersAreCalledByPriorityFromASnapshot()
    {
        using var game = new TestGame();
        var calls = new List<string>();
        void Late(MVC.Event.MEventArgs args) => calls.Add("late");
        void Last(MVC.Event.MEventArgs args) => calls.Add("last");
        void First(MVC.Event.MEventArgs args)
        {
            calls.Add("first " + args.GetData<int>());
            game.Facade.RemoveEventListener(MEventType.GameOver, First);
            game.Facade.RemoveEventListener(MEventType.GameOver, Last);
            game.Facade.AddEventListener(MEventType.GameOver, Late, 50);
        }
        game.Facade.AddEventListener(MEventType.GameOver, Last, -100);
        game.Facade.AddEventListener(MEventType.GameOver, First, 100);

        game.Facade.DispatchEvent(MEventType.GameOver, 7);
        Assert.Equal(["first 7", "last"], calls);
        calls.Clear();
        game.Facade.DispatchEvent(MEventType.GameOver, 8);
        Assert.Equal(["late"], calls);
    }
}
