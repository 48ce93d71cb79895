namespace ClientOnly.UI;

/// <summary>Holds one callback of the host's; another one takes its place.</summary>
public sealed class GameAction : IReference
{
    private Action? m_Action;

    public static GameAction Create() => ReferencePool.Acquire<GameAction>();

    public static GameAction operator +(GameAction holder, Action? action)
    {
        holder.m_Action = action;
        return holder;
    }

    public void Invoke() => m_Action?.Invoke();

    public void Clear() => m_Action = null;
}
