using MVC.Interface;

namespace MVC.Core;

/// <summary>The commands, sorted by name. The client registers none.</summary>
public sealed class Controller
{
    private readonly SortedDictionary<string, ICommand> _commandDic = new(StringComparer.Ordinal);

    public bool RegisterCommand(ICommand command) => _commandDic.TryAdd(command.Name, command);

    public T? RetrieveCommand<T>() where T : class, ICommand => (T?)_commandDic.GetValueOrDefault(typeof(T).Name);

    public bool UnregisterCommand(string name) => _commandDic.Remove(name);

    public void Start()
    {
        foreach (ICommand command in _commandDic.Values)
            command.Start();
    }
}
