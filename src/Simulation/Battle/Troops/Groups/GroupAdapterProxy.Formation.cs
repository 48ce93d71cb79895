namespace CSCommon.GroupAdapter.Data;

// Groups and their members find each other.
public partial class GroupAdapterProxy
{
    private void GroupFollowMainLeaderWhenFight(GroupData group)
    {
        if (group.MainLeader is not { } leader || !(group.IsAttacking || _stageProxy.IsTowerDefence))
            return;
        if (group.Position != leader.Position)
            group.Position = leader.Position;
        if (group.Rotation != leader.Rotation)
            group.Rotation = leader.Rotation;
    }

    /// <summary>Puts every member at its place at once.</summary>
    public void SyncPositionAndRotation(GroupData group)
    {
        SyncPositionAndRotation(group, group.Followers);
        SyncPositionAndRotation(group, group.Leaders);
        DispatchEvent(MEventType.SyncGroupPositionAndRotation, group);
    }

    private void SyncPositionAndRotation(GroupData group, List<RoleData> roles)
    {
        foreach (RoleData role in roles)
        {
            role.Position = group.Position + role.LocalPosition;
            role.Rotation = group.Rotation;
            role.Speed = group.Speed;
            DispatchEvent(MEventType.SyncRolePositionAndRotation, role);
        }
    }

    /// <summary>Walks the members towards their places.</summary>
    public void FollowFormation(GroupData group, fix deltaTime)
    {
        FollowFormation(group.Leaders, group.Position, deltaTime);
        FollowFormation(group.Followers, group.Position, deltaTime);
    }

    public void FollowFormation(List<RoleData> roles, fix3 troopPoint, fix deltaTime)
    {
        for (int i = 0; i < roles.Count; i++)
            FollowFormation(roles[i], troopPoint, deltaTime);
    }

    public void FollowFormation(RoleData role, fix3 troopPoint, fix deltaTime)
    {
        if (DontFollow(role) || role.Group is not { } group)
            return;
        fix3 place = troopPoint + role.LocalPosition;
        fix gap = (place - role.Position).lengthSquared;
        if (gap == fix.Zero)
        {
            if (group.IsStatic)
            {
                role.Rotation = group.Rotation;
                _roleProxy.StopMove(role, false);
            }
            return;
        }

        // Who is more than two frames away from its place hurries.
        fix speed = group.Speed;
        fix step = deltaTime * speed * fix.Two;
        role.Speed = gap <= step * step ? speed : speed * _returnSpeedFactor;
        _roleProxy.MoveRole(role, place, null);
    }

    public void StopRoleMove(List<RoleData> roles)
    {
        for (int i = 0; i < roles.Count; i++)
            _roleProxy.StopMove(roles[i], false);
    }

    private bool DontFollow(RoleData role)
    {
        if (role is SoldierData { IsWaitingBorn: true, IsStatic: true } soldier && !_soldierSpawnerProxy.IsWaitingSpawn(soldier))
            soldier.IsWaitingBorn = false;
        return role.IsHeld;
    }
}
