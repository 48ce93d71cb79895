using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>
/// A building on the battlefield: a point and the groups around it. Kinds say what happens to those who come, stay and go.
/// </summary>
public abstract class BuildingBase
{
    private readonly List<GroupData> _tmpList = [];
    private readonly List<ICollider> _colliders = [];
    private SafeAreaProxy _safeAreaProxy = null!;
    private MotionProxy _motionProxy = null!;
    private fix _elapse;
    private fix3 _position;

    protected GroupAdapterProxy GroupAdapter { get; private set; } = null!;

    protected EffectProxy Effects { get; private set; } = null!;

    /// <summary>Counts the buildings of a battle from 1; 0 for one that isn't there.</summary>
    public int Id { get; set; }

    /// <summary>The group that placed it, or the player to whom a slot belongs.</summary>
    public uint OwnerId { get; set; }

    public int Camp { get; set; }

    public BuildingData Data { get; set; } = null!;

    public BuildingGroupData GroupData { get; set; } = null!;

    /// <summary>The groups inside, in order of arrival.</summary>
    public List<GroupData> NearbyGroup { get; } = [];

    public fix3 Position
    {
        get => _position;
        set
        {
            _position = value;
            _motionProxy.AddStaticCollider(Data.Collider, value, _colliders);
        }
    }

    /// <summary>How many numbers the kind reads from its row at least.</summary>
    public virtual int ParamCount => 0;

    public virtual void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        _safeAreaProxy = proxy.RetrieveProxy<SafeAreaProxy>();
        _motionProxy = proxy.RetrieveProxy<MotionProxy>();
        GroupAdapter = proxy.RetrieveProxy<GroupAdapterProxy>();
        Effects = proxy.RetrieveProxy<EffectProxy>();
        GroupData = groupData;
        Data = data;
    }

    public virtual void Clear()
    {
        Id = 0;
        OwnerId = 0;
        Camp = 0;
        _motionProxy.RemoveStaticCollider(_colliders);
        NearbyGroup.Clear();
        _tmpList.Clear();
        _elapse = fix.Zero;
        _position = fix3.zero;
    }

    /// <summary>True when the building has come to its end.</summary>
    public virtual bool EnterFrame(fix deltaTime)
    {
        _elapse += deltaTime;
        if (CheckDie())
        {
            AllGroupsExit();
            return true;
        }
        UpdateNearbyGroup();
        return false;
    }

    private bool CheckDie() => GroupData.DestroyType switch
    {
        BuildingGroupData.DestroyCondition.LifeTime => _elapse >= GroupData.DestroyParams[0],
        BuildingGroupData.DestroyCondition.EnterPoisonArea => !_safeAreaProxy.IsInSafeArea(_position, fix.One, false),
        _ => false,
    };

    /// <summary>First come the arrivals, then those who left, the latest first.</summary>
    private void UpdateNearbyGroup()
    {
        if (Data.Type is BuildingData.TypeEnum.None or BuildingData.TypeEnum.Village)
            return;
        if (CheckQueryGroups() is not { Count: > 0 } groups)
        {
            AllGroupsExit();
            return;
        }
        _tmpList.Clear();
        _tmpList.AddRange(groups);
        foreach (GroupData group in _tmpList)
        {
            if (group.IsDead || !CheckTargetValid(group) || NearbyGroup.Contains(group) || !PrepareGroupEnter(group))
                continue;
            NearbyGroup.Add(group);
            GroupEnter(group);
        }
        for (int i = NearbyGroup.Count - 1; i >= 0; i--)
        {
            GroupData group = NearbyGroup[i];
            if (!group.IsDead && _tmpList.Contains(group))
                continue;
            NearbyGroup.RemoveAt(i);
            GroupExit(group);
        }
    }

    /// <summary>The groups that touch the square around the building.</summary>
    protected virtual List<GroupData>? CheckQueryGroups() => GroupAdapter.QueryGroups(_position, Data.InnerRadius);

    private bool CheckTargetValid(GroupData group) => Data.ForMonster ? group is WildMonster.Data.MonsterGroupData : group is TroopData;

    /// <summary>The kind's own condition for letting a group in; it isn't asked again while the group stays.</summary>
    protected virtual bool PrepareGroupEnter(GroupData group) => true;

    protected virtual void GroupEnter(GroupData group)
    {
        Effects.AddEffect(group.Leaders, Data.EffectForRole, Data.StatusIcon);
        Effects.AddEffect(group.Followers, Data.EffectForRole, Data.StatusIcon);
        Effects.AddEffect(group, Data.EffectForTroop);
    }

    protected virtual void GroupExit(GroupData group)
    {
        Effects.RemoveEffect(group.Leaders, Data.EffectForRole, Data.StatusIcon);
        Effects.RemoveEffect(group.Followers, Data.EffectForRole, Data.StatusIcon);
        Effects.RemoveEffect(group, Data.EffectForTroop);
    }

    protected void AllGroupsExit()
    {
        foreach (GroupData group in NearbyGroup)
            GroupExit(group);
        NearbyGroup.Clear();
    }

    public bool Contains(GroupData group) => NearbyGroup.Contains(group);

    /// <summary>Whether any of the group's units stands within the inner radius.</summary>
    protected bool IsAnybodyCollision(GroupData group)
    {
        if (group is BlackHole.Data.BlackHoleData)
            return IsWithin(group.Position, Data.InnerRadius + group.PickUpRadius);
        return IsAnybodyWithin(group.Leaders) || IsAnybodyWithin(group.Followers);
    }

    private bool IsAnybodyWithin(List<RoleData> roles)
    {
        foreach (RoleData role in roles)
        {
            if (IsWithin(role.Position, Data.InnerRadius))
                return true;
        }
        return false;
    }

    private bool IsWithin(fix3 point, fix radius) => (point - _position).lengthSquared <= radius * radius;

    /// <summary>Lets a clock run on; true each time an interval is over.</summary>
    protected static bool IsDue(ref fix elapse, fix deltaTime, fix interval)
    {
        elapse += deltaTime;
        if (elapse < interval)
            return false;
        elapse -= interval;
        return true;
    }
}
