namespace ClientOnly.UI;

/// <summary>What a small piece of interface does that is hung on a panel for a while.</summary>
public abstract class IUISubjoinLogic : Component
{
    public virtual void Create(int id)
    {
    }

    public virtual void OnSpawn()
    {
    }

    public virtual void OnUnspawn()
    {
    }

    public virtual void Release(bool isShutdown)
    {
    }
}
