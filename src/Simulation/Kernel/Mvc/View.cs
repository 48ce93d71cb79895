using MVC.Interface;

namespace MVC.Core;

/// <summary>The view modules, by class name and in the order of their registration.</summary>
public sealed class View
{
    private readonly List<IMediator> _mediatorList = [];
    private readonly Dictionary<string, IMediator> _mediatorDic = [];

    public bool RegisterMediator(IMediator mediator)
    {
        if (!_mediatorDic.TryAdd(mediator.Name, mediator))
            return false;
        _mediatorList.Add(mediator);
        return true;
    }

    public T? RetrieveMediator<T>() where T : class, IMediator => (T?)_mediatorDic.GetValueOrDefault(typeof(T).Name);

    public bool UnregisterMediator(string name)
    {
        if (!_mediatorDic.Remove(name, out IMediator? mediator))
            return false;
        _mediatorList.Remove(mediator);
        return true;
    }

    public void Start()
    {
        foreach (IMediator mediator in _mediatorList)
            mediator.Start();
    }
}
