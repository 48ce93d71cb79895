namespace CSCommon.TroopsAI;

/// <summary>One thing that a troop's AI can do, with what it remembers about it.</summary>
public abstract class TroopHandler
{
    /// <summary>The end of a move, made once: a new delegate for each move would be garbage.</summary>
    private readonly Action<bool, IMovable> _moveEnd;

    protected TroopHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy)
    {
        Behaviour = behaviour;
        TroopsProxy = troopsProxy;
        StageProxy = troopsProxy.RetrieveProxy<StageProxy>();
        _moveEnd = MoveEnd;
    }

    protected TroopBehaviour Behaviour { get; }
    protected TroopsProxy TroopsProxy { get; }
    protected StageProxy StageProxy { get; }
    protected TroopData Owner => Behaviour.Owner!;
    protected TroopAIData Config => Behaviour.AIConfig;
    protected Blackboard Blackboard => Behaviour.Blackboard;
    protected fix Time => StageProxy.Time;

    /// <summary>A move that <see cref="Move"/> began is over, or was given up.</summary>
    public virtual void MoveEnd(bool arrived, IMovable moved)
    {
    }

    /// <returns>Whether the troop could set out.</returns>
    protected bool Move(fix3 destination) => TroopsProxy.Move(Owner, destination, _moveEnd);

    protected void MoveAlong(fix3 way) => TroopsProxy.Move(Owner, fix.Atan2(way.z, way.x));

    public void MoveToTarget(GroupData target) => MoveAlong(target.Position - Owner.Position);

    protected fix3 DirectionTo(GroupData group) => (group.Position - Owner.Position).normalized;

    /// <summary>A single leader is left, with less than half of its hit points.</summary>
    protected static bool IsNearlyBeaten(GroupData group)
    {
        if (group.Leaders.Count != 1)
            return false;
        RoleData leader = group.Leaders[0];
        return leader.Hp / leader.MaxHp < fix.Half;
    }
}
