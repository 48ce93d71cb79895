using MVC.Core;
using MVC.Interface;

namespace MVC.Patterns;

/// <summary>The registries of all modules and the events between them.</summary>
public abstract class Facade : EventDispatcher
{
    private readonly Model _model = new();
    private readonly View _view = new();
    private readonly Controller _controller = new();

    public virtual bool RegisterProxy(Proxy proxy) => _model.RegisterProxy(proxy);

    /// <summary>The module of that class. Every module of the creation table is there from construction on.</summary>
    public T RetrieveProxy<T>() where T : Proxy => (T)RetrieveProxy(typeof(T));

    public Proxy RetrieveProxy(Type type) => _model.RetrieveProxy(type)
        ?? throw new InvalidOperationException($"{type.Name} is not in ProxyManager.Modules");

    public virtual bool UnregisterProxy(string name) => _model.UnregisterProxy(name);

    public virtual bool RegisterMediator(IMediator mediator) => _view.RegisterMediator(mediator);

    /// <summary>None in a run without a window.</summary>
    public virtual T? RetrieveMediator<T>() where T : class, IMediator => _view.RetrieveMediator<T>();

    public virtual bool UnregisterMediator(string name) => _view.UnregisterMediator(name);

    public virtual bool RegisterCommand(ICommand command) => _controller.RegisterCommand(command);

    public virtual T? RetrieveCommand<T>() where T : class, ICommand => _controller.RetrieveCommand<T>();

    public virtual bool UnregisterCommand(string name) => _controller.UnregisterCommand(name);

    public virtual void Start()
    {
        _model.Start();
        _view.Start();
        _controller.Start();
    }
}
