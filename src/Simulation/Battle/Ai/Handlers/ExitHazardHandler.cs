using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Leads the troop out of a danger that lies on the ground, once its condition has decided so.</summary>
public abstract class ExitHazardHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private bool _waitMoveEnd;
    private fix3 _destination;

    protected SafeAreaProxy SafeArea { get; } = troopsProxy.RetrieveProxy<SafeAreaProxy>();

    /// <summary>When the way was thought over last.</summary>
    protected fix LastCheckTime { get; set; }

    protected bool MustLeave { get; set; }

    /// <summary>Seconds between two thoughts about the way.</summary>
    protected abstract fix CheckInterval { get; }

    protected abstract bool IsInHazard(TroopData troop);

    protected abstract fix3 FirstDestination();

    /// <summary>There is no better place to go to.</summary>
    protected virtual bool IsTrapped => false;

    public StatusEnum Execute()
    {
        if (!MustLeave)
            return StatusEnum.Failure;
        if (!_waitMoveEnd)
            return Leave(FirstDestination());
        if (Time - LastCheckTime < CheckInterval && !Owner.IsStatic)
            return StatusEnum.Running;
        LastCheckTime = Time;
        if (!IsInHazard(Owner) || IsTrapped)
        {
            MustLeave = false;
            return StatusEnum.Failure;
        }
        return SafeArea.IsInSafeArea(_destination, Owner.PickUpRadius, false)
            ? StatusEnum.Running
            : Leave(SafeArea.GetPointInSafeArea(Owner.PickUpRadius));
    }

    private StatusEnum Leave(fix3 destination)
    {
        _destination = destination;
        _waitMoveEnd = Move(destination);
        return StatusEnum.Running;
    }

    public override void MoveEnd(bool arrived, IMovable moved) => _waitMoveEnd = false;
}
