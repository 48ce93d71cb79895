using MVC.Interface;
using Ombrel.Kernal;

namespace MVC.Patterns;

/// <summary>
/// Base of every view module. It hears of the battle by events, reads the logic modules and never changes them; what it
/// schedules runs in view time.
/// </summary>
public abstract class Mediator(GameFacade facade, Transform[] layers)
    : SchedulerRegister, IMediator, IEventDispatcher, IEventListener, IAssetLoader
{
    protected readonly GameFacade _facade = facade;

    public string Name => GetType().Name;

    /// <summary>The nodes below which its views stand; some modules have none.</summary>
    public Transform[] Layers { get; } = layers;

    public LogicFrame LogicFrame => _facade.LogicFrame;

    public FakeServer FakeServer => _facade.FakeServer;

    public virtual void DispatchEvent(int type) => DispatchEvent(type, null);

    public virtual void DispatchEvent(int type, object? data) => DispatchEvent(type, data, null);

    public virtual void DispatchEvent(int type, object? data, object? sender) => _facade.DispatchEvent(type, data, sender);

    public virtual void AddEventListener(int type, EventHandler handler, int priority) =>
        _facade.AddEventListener(type, handler, priority);

    /// <summary>Takes everybody's listeners of the event away, not only its own.</summary>
    public virtual void RemoveEventListener(int type) => _facade.RemoveEventListener(type);

    public virtual void RemoveEventListener(int type, EventHandler handler) => _facade.RemoveEventListener(type, handler);

    /// <summary>A listener that passes on an event packed as its id and its data.</summary>
    public void OnEventTransition(MEventArgs args)
    {
        object?[] packed = args.GetData<object?[]>();
        DispatchEvent((int)packed[0]!, packed[1]);
    }

    public virtual bool isAssetLoaded(string path) => AssetsFactory.Instance.isAssetLoaded(path);

    public virtual void LoadAssetAsync(string path, Action<object?> loadDoneCallback, bool isLocalized = false) =>
        AssetsFactory.Instance.LoadAssetAsync(path, loadDoneCallback, isLocalized);

    public virtual void UnloadAsset(string path, bool unloadAllLoadedObjects = true) =>
        AssetsFactory.Instance.UnloadAsset(path, unloadAllLoadedObjects);

    public void CancelLoadAsset(string path, Action<object?> loadDoneCallback) =>
        AssetsFactory.Instance.CancelLoad(path, loadDoneCallback);

    public T? RetrieveMediator<T>() where T : class, IMediator => _facade.RetrieveMediator<T>();

    public T RetrieveProxy<T>() where T : Proxy => _facade.RetrieveProxy<T>();

    public virtual void Start()
    {
    }
}
