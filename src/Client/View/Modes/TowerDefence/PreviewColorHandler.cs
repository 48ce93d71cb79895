namespace ClientOnly.TowerDefence;

/// <summary>A troop that is only being placed is pale.</summary>
internal sealed class PreviewColorHandler
{
    private readonly GroupsMediator _groupsMediator;
    private readonly RoleMediator _roleMediator;
    private readonly BuildingMediator _buildingMediator;

    public PreviewColorHandler(TowerDefenceMediator mediator)
    {
        _groupsMediator = mediator.RetrieveMediator<GroupsMediator>()!;
        _roleMediator = mediator.RetrieveMediator<RoleMediator>()!;
        _buildingMediator = mediator.RetrieveMediator<BuildingMediator>()!;
        mediator.AddEventListener(MEventType.PreviewColor, args => Pale(args.GetData<GroupData>()), 0);
    }

    private void Pale(GroupData group)
    {
        _groupsMediator.GetGroup(group)?.Transform.SceneObject.SetActive(false);
        HostLuaBridge.HideHud(group.Id);
        if (group.MainLeader is not { } leader)
            return;
        if (leader is HeroData)
            _buildingMediator.GetBuildingView(leader.BelongSlotId)?.UpdateAlpha(Config.PreviewAlpha);
        _roleMediator.GetRole(leader.Id)?.SetAlpha(Config.PreviewAlpha);
    }
}
