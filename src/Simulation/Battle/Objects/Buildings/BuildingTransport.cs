using System.Numerics;
using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Lifts troops up and sets them down elsewhere, a number of times.</summary>
public class BuildingTransport : BuildingBase
{
    private const int TimeConfig = 102;
    private const int EffectConfig = 103;
    private const int PointLength = 4;

    private readonly ObjectPool<GroupInfo> _groupList = new();
    private readonly fix _raiseTime;
    private readonly fix _moveSpeed;
    private readonly fix _downTime;
    private readonly int[]? _raiseEffect;
    private readonly int[]? _downEffect;
    private SafeAreaProxy _safeAreaProxy = null!;
    private MapProxy _mapProxy = null!;
    private int _useTimes;

    public BuildingTransport()
    {
        MiscConfig.Get(TimeConfig, 0, out _raiseTime);
        MiscConfig.Get(TimeConfig, 1, out _moveSpeed);
        MiscConfig.Get(TimeConfig, 2, out _downTime);
        _raiseEffect = EffectAt(0);
        _downEffect = EffectAt(1);
    }

    private static int[]? EffectAt(int index) => MiscConfig.Get(EffectConfig, index, out int effect) && effect != 0 ? [effect] : null;

    public enum PositionEnum
    {
        Poison = 0,
        SafeArea = 1,
        Random = 2,
        SpecificPoint = 3,
    }

    public enum StateEnum
    {
        Raise = 0,
        Move = 1,
        Down = 2,
    }

    /// <summary>A group on its way.</summary>
    public class GroupInfo
    {
        public GroupData Group = null!;
        public StateEnum State;

        /// <summary>Seconds left in the state.</summary>
        public fix Time;
        public fix MoveTime;
        public fix3 Destination;
    }

    public override int ParamCount => 2;

    private int UseTimes => fix.FloorToInt(Data.Params[0]);

    private PositionEnum PositionType => (PositionEnum)fix.FloorToInt(Data.Params[1]);

    private fix3 SpecificPoint =>
        Data.Params.Length == PointLength ? new fix3(Data.Params[2], fix.Zero, Data.Params[3]) : fix3.zero;

    private bool IsSpent => _useTimes >= UseTimes;

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _safeAreaProxy = proxy.RetrieveProxy<SafeAreaProxy>();
        _mapProxy = proxy.RetrieveProxy<MapProxy>();
    }

    /// <summary>Whoever is on the way when the building is taken away is free again.</summary>
    public override void Clear()
    {
        foreach (GroupInfo info in _groupList)
            ResetState(info.Group);
        _groupList.Clear();
        base.Clear();
        _useTimes = 0;
    }

    /// <summary>The building stays until its last passenger has arrived.</summary>
    public override bool EnterFrame(fix deltaTime)
    {
        bool isDone = base.EnterFrame(deltaTime) || IsSpent;
        for (int i = _groupList.Count - 1; i >= 0; i--)
        {
            GroupInfo info = _groupList[i];
            info.Time -= deltaTime;
            if (info.Time > fix.Zero)
                continue;
            if (info.State == StateEnum.Raise)
            {
                info.State = StateEnum.Down;
                info.Time = info.MoveTime + _downTime;
                TransportGroup(info.Group, info.Destination);
            }
            else
            {
                _groupList.Remove(i);
                ResetState(info.Group);
            }
        }
        return isDone && _groupList.Count == 0;
    }

    protected override bool PrepareGroupEnter(GroupData group) => !IsSpent && !group.IsTransporting && IsAnybodyCollision(group);

    protected override void GroupEnter(GroupData group)
    {
        base.GroupEnter(group);
        _useTimes++;
        GroupInfo info = _groupList.Add();
        info.Group = group;
        info.State = StateEnum.Raise;
        info.Time = _raiseTime;
        info.Destination = GetDestination(group);
        info.MoveTime = (info.Destination - group.Position).length / _moveSpeed;
        PrepareTransport(group);
        // The view lets go of it while the last trip still runs.
        if (IsSpent)
            GroupAdapter.DispatchEvent(MEventType.RemoveBuilding, this);
        if (!group.IsMine)
        {
            GroupAdapter.DispatchEvent(MEventType.HideGroup, group);
            Effects.AddEffect(group, _raiseEffect, group.Position);
            return;
        }
        MEventType.TransportParam.Group = group;
        MEventType.TransportParam.MoveTime = info.MoveTime;
        MEventType.TransportParam.Destination = (Vector3)info.Destination;
        GroupAdapter.DispatchEvent(MEventType.StartTransport, MEventType.TransportParam);
    }

    private fix3 GetDestination(GroupData group) => PositionType switch
    {
        PositionEnum.Poison => _safeAreaProxy.GetPointInPoison(group.PickUpRadius),
        PositionEnum.SafeArea => _safeAreaProxy.GetPointInSafeArea(group.PickUpRadius),
        PositionEnum.SpecificPoint => SpecificPoint,
        _ => _mapProxy.GetPointInMap(group.PickUpRadius),
    };

    private void PrepareTransport(GroupData group)
    {
        group.IsTransporting = true;
        group.IsDisableControl = true;
        group.IsInvincible = true;
        GroupAdapter.ExitFightState(group);
        GroupAdapter.StopMove(group);
    }

    private void TransportGroup(GroupData group, fix3 destination)
    {
        group.Position = destination;
        GroupAdapter.SyncPositionAndRotation(group);
    }

    private void ResetState(GroupData group)
    {
        group.IsTransporting = false;
        group.IsDisableControl = false;
        group.IsInvincible = false;
        GroupAdapter.DispatchEvent(MEventType.ShowGroup, group);
        if (!group.IsMine)
            Effects.AddEffect(group, _downEffect, group.Position);
    }
}
