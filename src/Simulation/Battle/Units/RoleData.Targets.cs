namespace CSCommon.Role.Data;

/// <summary>Units are used again under new ids, so a target is kept with the id it had and is gone when that changes.</summary>
public abstract partial class RoleData
{
    private RoleData? _target;
    private uint _targetId;
    private RoleData? _attacker;
    private uint _attackerId;
    private List<uint>? _targetList;
    private List<uint>? _attackedList;

    /// <summary>Ids of the units that this one is attacking.</summary>
    public List<uint> TargetList => _targetList ??= [];

    /// <summary>Ids of the units that have this one as their target.</summary>
    public List<uint> AttackedList => _attackedList ??= [];

    /// <summary>The unit that this one fights.</summary>
    public RoleData? Target
    {
        get
        {
            if (_target != null && _target.Id != _targetId)
                _target = null;
            return _target;
        }
        set
        {
            _target?.AttackedList.Remove(Id);
            _target = value;
            _targetId = value?.Id ?? 0;
            value?.AttackedList.Add(Id);
        }
    }

    /// <summary>The unit that attacked this one last.</summary>
    public RoleData? Attacker
    {
        get
        {
            if (_attacker != null && _attacker.Id != _attackerId)
                _attacker = null;
            return _attacker;
        }
        set
        {
            _attacker = value;
            _attackerId = value?.Id ?? 0;
        }
    }

    public void ClearTarget()
    {
        Attacker = null;
        Target = null;
        _targetList?.Clear();
        _attackedList?.Clear();
    }
}
