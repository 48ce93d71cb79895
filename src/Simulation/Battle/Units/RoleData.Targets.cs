namespace CSCommon.Role.Data;

public abstract partial class RoleData
{
    private RoleData? _target;
    private RoleData? _attacker;
    private List<uint>? _targetList;
    private List<uint>? _attackedList;

    /// <summary>Ids of the units that this one is attacking.</summary>
    public List<uint> TargetList => _targetList ??= [];

    /// <summary>Ids of the units that have this one as their target.</summary>
    public List<uint> AttackedList => _attackedList ??= [];

    /// <summary>The unit that this one fights.</summary>
    public RoleData? Target
    {
        get => _target is { IsReplaced: true } ? null : _target;
        set
        {
            _target?.AttackedList.Remove(Id);
            _target = value;
            value?.AttackedList.Add(Id);
        }
    }

    /// <summary>The unit that attacked this one last.</summary>
    public RoleData? Attacker
    {
        get => _attacker is { IsReplaced: true } ? null : _attacker;
        set => _attacker = value;
    }

    public void ClearTarget()
    {
        Attacker = null;
        Target = null;
        _targetList?.Clear();
        _attackedList?.Clear();
    }
}
