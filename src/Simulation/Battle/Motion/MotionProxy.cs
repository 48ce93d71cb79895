using MVC.Patterns;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.Motion;

/// <summary>Moves the things of a battle, one movement each, and keeps them apart and out of obstacles.</summary>
public partial class MotionProxy(GameFacade facade) : Proxy(facade, nameof(MotionProxy))
{
    private CollisionHandler _collisionHandler = null!;

    public CollisionHandler CollisionHandler => _collisionHandler;

    public override void Start() => _collisionHandler = new CollisionHandler();

    public override void Clear()
    {
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
    }

    // TODO maps
    /// <summary>A thing that already moves gives up its movement for the new one.</summary>
    public void Move(MotionParams moveParams)
    {
    }

    public void Stop(IMovable source)
    {
    }

    /// <summary>Also true while the movement waits out its delay.</summary>
    public bool IsMoving(IMovable source) => false;

    public void AddStaticCollider(fix2 mapSize, string config)
    {
    }

    public void AddStaticCollider(string config, fix3 globalPoint, List<ICollider>? result)
    {
    }

    public void RemoveStaticCollider(List<ICollider>? list)
    {
    }
}
