using MVC.Core;
using MVC.Interface;

namespace MVC.Patterns;

/// <summary>The registries of all modules and the events between them.</summary>
public abstract class Facade : EventDispatcher
{
    private readonly Model model = new();
    private readonly View view = new();
    private readonly Controller controller = new();

    public virtual bool RegisterProxy(Proxy proxy) => model.RegisterProxy(proxy);

    /// <summary>The module of that class. Every module of the creation table is there from construction on.</summary>
    public T RetrieveProxy<T>() where T : Proxy => (T)RetrieveProxy(typeof(T));

    public Proxy RetrieveProxy(Type type) => model.RetrieveProxy(type)
        ?? throw new InvalidOperationException($"{type.Name} is not in ProxyManager.Modules");

    public virtual bool UnregisterProxy(string name) => model.UnregisterProxy(name);

    public virtual bool RegisterMediator(IMediator mediator) => view.RegisterMediator(mediator);

    /// <summary>None in a run without a window.</summary>
    public virtual T? RetrieveMediator<T>() where T : class, IMediator => view.RetrieveMediator<T>();

    public virtual bool UnregisterMediator(string name) => view.UnregisterMediator(name);

    public virtual bool RegisterCommand(ICommand command) => controller.RegisterCommand(command);

    public virtual T? RetrieveCommand<T>() where T : class, ICommand => controller.RetrieveCommand<T>();

    public virtual bool UnregisterCommand(string name) => controller.UnregisterCommand(name);

    public virtual void Start()
    {
        model.Start();
        view.Start();
        controller.Start();
    }
}
