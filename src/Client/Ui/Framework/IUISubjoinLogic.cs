namespace ClientOnly.UI;

/// <summary>What a small piece of interface does that is hung on a panel for a while.</summary>
public abstract class IUISubjoinLogic : Component
{
    /// <summary>Once, when the piece was made.</summary>
    public virtual void Create(int id)
    {
    }

    /// <summary>Somebody gets it.</summary>
    public virtual void OnSpawn()
    {
    }

    /// <summary>It was given back. Its object may be gone.</summary>
    public virtual void OnUnspawn()
    {
    }

    /// <summary>It won't be used again. Its object may be gone.</summary>
    public virtual void Release(bool isShutdown)
    {
    }
}
