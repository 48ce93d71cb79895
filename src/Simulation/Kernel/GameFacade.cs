using MVC.Interface;
using Protocol;

namespace Ombrel.Kernal;

/// <summary>
/// The one facade of the application: it owns all modules, the frame player and the local frame server, and carries the
/// main tick. The program hands in what belongs to the window; without it the same battles run silently.
/// </summary>
public sealed class GameFacade : Facade, IDisposable
{
    private readonly Func<GameFacade, IEnumerable<IMediator>>? _makeMediators;
    private FakeServer _fakeServer = null!;
    private LogicFrame _logicFrame = null!;
    private GameStateProxy _gameState = null!;
    private ProxyManager _proxyManager = null!;
    private bool _pause = true;
    private bool _isAtWork;
    private int _battlesLeft;

    public GameFacade(IPresentation? presentation = null, Func<GameFacade, IEnumerable<IMediator>>? makeMediators = null)
    {
        Presentation = presentation ?? SilentPresentation.Instance;
        _makeMediators = makeMediators;
        TargetSelectorFactory = new(this);
        GameRecorder = new(this);
        HostLuaBridge.Facade = this;
        Start();
    }

    public IPresentation Presentation { get; }

    public LogicFrame LogicFrame => _logicFrame;

    public FakeServer FakeServer => _fakeServer;

    public GameRecorder GameRecorder { get; }

    public AStar AStar { get; } = new();

    public TargetSelectorFactory TargetSelectorFactory { get; }

    public RogueHooks RogueHooks { get; } = new();

    public IReadOnlyList<Proxy> Proxies => _proxyManager.Proxies;

    /// <summary>No frames are made or played. From the start and after every battle, until the next one starts.</summary>
    public bool Pause
    {
        get => _pause;
        set
        {
            _pause = value;
            Presentation.Pause = value;
        }
    }

    // Modules are made before the frame player exists, and started after it.
    public override void Start()
    {
        _proxyManager = new(this);
        foreach (IMediator mediator in _makeMediators?.Invoke(this) ?? [])
            RegisterMediator(mediator);
        _gameState = RetrieveProxy<GameStateProxy>();
        _logicFrame = new(this);
        _fakeServer = new(this);
        base.Start();
    }

    /// <summary>The main tick, once a drawn frame.</summary>
    public void Update(float deltaTime)
    {
        Profiler.OnNewFrame(Profiler.SimulationStageEnum.Presentation);
        MNetwork.Instance.Update();
        if (!Pause)
        {
            if (_logicFrame.IsReplay)
                GameRecorder.Update(deltaTime);
            else if (_logicFrame.IsLocalMode)
                _fakeServer.Update(deltaTime);
            _logicFrame.Update(deltaTime);
        }
        Profiler.Enter(Profiler.SimulationStageEnum.Presentation);
        Presentation.Render(deltaTime);
        Scheduler.NeverPause.Update(deltaTime);
        Profiler.Leave();
        HostLuaBridge.LuaUpdate(deltaTime);
    }

    /// <summary>Steps every module by one logic frame.</summary>
    public void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (!_logicFrame.IsWatched && !_gameState.IsFinished)
            GameRecorder.Record(frame);
        Profiler.OnNewFrame(Profiler.SimulationStageEnum.Logic);
        Profiler.Enter(Profiler.SimulationStageEnum.Logic);
        Work(static step => step.Modules.EnterFrame(step.Time, step.Frame), (Modules: _proxyManager, Time: deltaTime, Frame: frame));
        Profiler.Leave();
    }

    /// <summary>
    /// Has modules work on the battle. Scripts that hear of it may leave the battle: it ends there then, for what is left of
    /// the work would reach the next one.
    /// </summary>
    public void Work<T>(Action<T> work, T with)
    {
        if (_isAtWork)
        {
            work(with);
            return;
        }
        _isAtWork = true;
        try
        {
            work(with);
        }
        catch (BattleLeftException)
        {
        }
        finally
        {
            _isAtWork = false;
        }
    }

    /// <summary>The scripts' turn. What they begin is work of its own.</summary>
    internal void Tell(IScriptFunctions scripts, string name, ReadOnlySpan<ScriptValue> arguments)
    {
        (bool isAtWork, int battlesLeft) = (_isAtWork, _battlesLeft);
        _isAtWork = false;
        scripts.CallFunction(name, arguments);
        if (isAtWork && battlesLeft != _battlesLeft)
            throw new BattleLeftException();
        _isAtWork = isAtWork;
    }

    /// <summary>The end of the game: its timers and connections would go on beside the next one's.</summary>
    public void Dispose()
    {
        MNetwork.Destroy();
        Scheduler.Destroy();
        MEventType.Clear();
        if (HostLuaBridge.Facade == this)
            HostLuaBridge.Facade = null;
    }

    /// <summary>The end of a battle.</summary>
    public void ClearProxy()
    {
        _battlesLeft++;
        _proxyManager.Clear();
        _fakeServer.Stop();
        // The recorder asks the player whether it was a replay.
        GameRecorder.Clear();
        _logicFrame.Clear();
    }
}
