using Ombrel.Kernal;
using Protocol;

namespace MVC.Patterns;

/// <summary>Base of every logic module.</summary>
public abstract class Proxy(GameFacade facade, string name)
{
    protected readonly GameFacade _facade = facade;

    public string Name { get; } = name;

    public virtual void Start()
    {
    }

    public abstract void Clear();

    public virtual void EnterFrame(fix deltaTime, CsFrame frame)
    {
    }
}
