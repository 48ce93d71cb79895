using Google.Protobuf.Reflection;
using MVC.Interface;
using Protocol;

namespace MVC.Patterns;

/// <summary>
/// Base of every logic module. A module is made, started once and kept; it steps with every logic frame and resets its
/// state when a battle ends. It reaches other modules by type and the views by events.
/// </summary>
public abstract class Proxy(GameFacade facade) : IEventDispatcher
{
    protected readonly GameFacade _facade = facade;
    private GameStateProxy? _gameStateProxy;

    public string Name => field ??= GetType().Name;

    public GameStateProxy GameState => _gameStateProxy ??= RetrieveProxy<GameStateProxy>();

    public bool Pause
    {
        get => _facade.Pause;
        set => _facade.Pause = value;
    }

    public LogicFrame LogicFrame => _facade.LogicFrame;

    public FakeServer FakeServer => _facade.FakeServer;

    public GameRecorder GameRecorder => _facade.GameRecorder;

    public AStar AStar => _facade.AStar;

    public TargetSelectorFactory TargetSelectorFactory => _facade.TargetSelectorFactory;

    public RogueHooks RogueHooks => _facade.RogueHooks;

    /// <summary>What a battle asks of the presentation by a call; silent without a window.</summary>
    public IPresentation Presentation => _facade.Presentation;

    /// <summary>The battle's one source of chance. Every read is counted.</summary>
    public FixRandom Random => LogicFrame.Random;

    public virtual void DispatchEvent(int type) => DispatchEvent(type, null);

    public virtual void DispatchEvent(int type, object? data) => DispatchEvent(type, data, null);

    public virtual void DispatchEvent(int type, object? data, object? sender) => _facade.DispatchEvent(type, data, sender);

    public virtual void Start()
    {
    }

    public abstract void Clear();

    public virtual void EnterFrame(fix deltaTime, CsFrame frame)
    {
    }

    /// <summary>Clears every module: the end of a battle.</summary>
    public void ClearProxy() => _facade.ClearProxy();

    public T RetrieveProxy<T>() where T : Proxy => _facade.RetrieveProxy<T>();

    public void SendMessage(MNetwork.NetChannel channel, CsMsgType type, IMessage message) =>
        MNetwork.Instance.SendMessage(channel, type, message);

    public void RegisterMessage(MessageDescriptor messageDescriptor, CsMsgType type, Action<IMessage> callback) =>
        MNetwork.Instance.RegisterMessage(messageDescriptor, type, message => _facade.Work(callback, message));

    public void UnregisterMessage(CsMsgType type) => MNetwork.Instance.UnregisterMessage(type);
}
