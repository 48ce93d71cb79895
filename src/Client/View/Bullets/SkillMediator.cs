/*
 * Passes battle events on to a single EmissionHandle, which does the work of adding, updating and
 * removing what skills bring to a unit. Start builds the handle before it registers the listeners,
 * because they use it without a null check. Entering a scene starts a repeated call of the
 * handle's Update, and leaving it ends that call and clears the handle.
 */
using ClientOnly.Emission;
using Ombrel.Kernal;

namespace ClientOnly.Skill;

/// <summary>Keeps the weapons and mounts that skills bring with them.</summary>
public sealed class SkillMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private EmissionHandle _emissionHandle = null!;

    public override void Start()
    {
        _emissionHandle = new EmissionHandle(this);
        AddEventListener(MEventType.EnterScene, OnEnterScene, 0);
        AddEventListener(MEventType.ExitScene, OnExitScene, 0);
        AddEventListener(MEventType.OnAddSkill, OnAddSkill, 0);
        AddEventListener(MEventType.OnRemoveSkill, OnRemoveSkill, 0);
        // Whoever gets the unit's view next has weapons of his own.
        AddEventListener(
            MEventType.RemoveRoleFromMap, args => _emissionHandle.RemoveEmission(args.GetData<RoleData>(), SkillManager.AllSlots), 0);
        AddEventListener(MEventType.EmitBullet, OnEmitBullet, 0);
        AddEventListener(MEventType.SyncRoleScale, OnSyncRoleScale, 0);
    }

    private void OnEnterScene(MEventArgs args) => RepeatCall(0f, _emissionHandle.Update);

    private void OnExitScene(MEventArgs args)
    {
        // Names the same method that OnEnterScene handed to RepeatCall, and ends it before Clear,
        // so the handle is emptied after its updates have been called off.
        CancelCallback(_emissionHandle.Update);
        _emissionHandle.Clear();
    }

    private void OnAddSkill(MEventArgs args)
    {
        // An event whose data is of another type, or lacks the unit or the skill, is passed over
        // without an error.
        if (args.Data is MEventType.AddSkillClass { TarRoleData: { } role, SkillData: { } skill })
            _emissionHandle.AddEmission(role, skill);
    }

    private void OnRemoveSkill(MEventArgs args)
    {
        MEventType.RemoveSkillClass param = args.GetData<MEventType.RemoveSkillClass>();
        // The slot is emptied on the troop's main leader; a troop without one leaves nothing to
        // do.
        if (param.TroopData?.MainLeader is { } leader)
            _emissionHandle.RemoveEmission(leader, param.SlotIndex);
    }

    private void OnEmitBullet(MEventArgs args)
    {
        MEventType.EmitBulletClass param = args.GetData<MEventType.EmitBulletClass>();
        _emissionHandle.OnEmitBullet(param.Owner, param.SkillData);
    }

    private void OnSyncRoleScale(MEventArgs args)
    {
        MEventType.SyncScaleClass param = args.GetData<MEventType.SyncScaleClass>();
        _emissionHandle.OnSyncScale(param.Target, param.Scale);
    }
}
