using Protocol;

namespace CSCommon.Motion;

/// <summary>
/// Moves the things of a battle, one movement each, and keeps them apart and out of obstacles. It runs before the
/// modules that decide: a movement they ask for begins in the next frame.
/// </summary>
public partial class MotionProxy(GameFacade facade) : Proxy(facade)
{
    private readonly Queue<IMovable> _activeObject = [];
    private CollisionHandler _collisionHandler = null!;
    private StaticColliderHandler _staticColliderHandler = null!;
    private MotionHandler _motionHandler = null!;

    /// <summary>Called at the end of a frame for each thing that moved in it.</summary>
    public event Action<IMovable>? PositionChanged;

    public CollisionHandler CollisionHandler => _collisionHandler;

    public override void Start()
    {
        _staticColliderHandler = new StaticColliderHandler(RetrieveProxy<StageProxy>());
        _collisionHandler = new CollisionHandler(this, _staticColliderHandler);
        _motionHandler = new MotionHandler(RetrieveProxy<MapProxy>());
    }

    public override void Clear()
    {
        _collisionHandler.Clear();
        _staticColliderHandler.Clear();
        _activeObject.Clear();
        _motionHandler.Clear();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        _motionHandler.Update(deltaTime, _activeObject);
        _collisionHandler.Update(deltaTime);
        if (PositionChanged != null)
        {
            foreach (IMovable movable in _activeObject)
                PositionChanged(movable);
        }
        // What has arrived may serve another before the next frame.
        _activeObject.Clear();
    }

    /// <summary>A thing that already moves gives up its movement for the new one.</summary>
    public void Move(MotionParams moveParams) => _motionHandler.Move(moveParams);

    public void Stop(IMovable source) => _motionHandler.Stop(source);

    /// <summary>Also true while the movement waits out its delay.</summary>
    public bool IsMoving(IMovable source) => _motionHandler.IsMovingPub(source);

    public void AddStaticCollider(fix2 mapSize, string? config) => _staticColliderHandler.AddCollider(mapSize, config);

    public void AddStaticCollider(string? config, fix3 globalPoint, List<ICollider>? result) =>
        _staticColliderHandler.AddCollider(config, globalPoint, result);

    public void RemoveStaticCollider(List<ICollider>? list) => _staticColliderHandler.RemoveCollider(list);
}
