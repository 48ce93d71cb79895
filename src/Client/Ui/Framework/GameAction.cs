namespace ClientOnly.UI;

/// <summary>Holds one callback of the host's; another one takes its place.</summary>
public sealed class GameAction : IReference
{
    private Action? _action;

    public static GameAction Create() => ReferencePool.Acquire<GameAction>();

    public static GameAction operator +(GameAction holder, Action? action)
    {
        holder._action = action;
        return holder;
    }

    public void Invoke() => _action?.Invoke();

    public void Clear() => _action = null;
}
