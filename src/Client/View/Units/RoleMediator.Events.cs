using System.Numerics;
using CSCommon.Motion;
using Motion;
using Protocol;

namespace ClientOnly.RoleModule;

// What the battle says of single units.
public sealed partial class RoleMediator
{
    private void AddListener()
    {
        AddEventListener(MEventType.EnterScene, EnterScene, 1000);
        AddEventListener(MEventType.ExitScene, ExitScene, -100);
        AddEventListener(MEventType.LoadSceneDone, args => OnTick(0f), 0);
        AddEventListener(MEventType.AddRoleToMap, AddRole, 100);
        AddEventListener(MEventType.RemoveRoleFromMap, args => RemoveRole(args.GetData<RoleData>().Id), -100);

        Listen(MEventType.SyncRolePositionAndRotation, SyncPositionAndRotation, isNeeded: true);
        Listen(MEventType.SyncRolePositionAndRotationLerp, SyncPositionLerp, isNeeded: true);
        AddEventListener(MEventType.MoveRole, MoveRole, 0);
        AddEventListener(MEventType.StopRole, args =>
        {
            MEventType.StopRoleClass param = args.GetData<MEventType.StopRoleClass>();
            ViewOf(param.TargetRoleData)?.StopMove(_motionMediator, param.NoPlayAnima);
        }, 0);
        AddEventListener(MEventType.JoystickRoll, JoystickRoll, 0);
        Listen(MEventType.SyncRoleRotation, role => role.SmoothSyncRotation(), isNeeded: true);

        Listen(MEventType.RoleDie, role =>
        {
            role.Death(null);
            // It lies flat on the ground and would stay there alone until the fallen are cleared away.
            _effectMediator.RemoveEffect(role, ShadowOf(role.Data));
        });
        Listen(MEventType.RoleHurt, role => role.Hurt(0f));
        Listen(MEventType.RoleFlash, role =>
        {
            if (!IsSkipped)
                role.Flash();
        });
        AddEventListener(MEventType.ShowRole, args => ShowRole(args.GetData<RoleData>()), 0);
        Listen(MEventType.HideRole, role => role.HideModelForEffect(true));
        Listen(MEventType.UpdateRoleCamp, role =>
        {
            if (role.Data.Group is { } group)
                role.SetColorIndex(group.Camp);
        });

        AddEventListener(MEventType.PlayAnimation, args =>
        {
            MEventType.AnimationParamClass param = args.GetData<MEventType.AnimationParamClass>();
            ViewOf(param.Role)?.PlayAnimation(param.Name!, null, 1f, false, true);
        }, 0);
        AddEventListener(MEventType.PauseAnimation, args =>
        {
            MEventType.PauseParamClass param = args.GetData<MEventType.PauseParamClass>();
            ViewOf(param.Role)?.SetPause(param.Pause);
        }, 0);
        AddEventListener(MEventType.SyncRoleScale, args =>
        {
            MEventType.SyncScaleClass param = args.GetData<MEventType.SyncScaleClass>();
            ViewOf(param.Target)?.SetScale(param.Scale);
        }, 0);
        AddEventListener(MEventType.UpdateRoleDepth, args =>
        {
            fix2 idAndDepth = args.GetData<fix2>();
            if (GetRole((uint)fix.FloorToInt(idAndDepth.x)) is not { } role)
                return;
            role.SetDepth(idAndDepth.y);
            role.Position = role.Position;
        }, 0);
        AddEventListener(
            MEventType.ChangeSkin, args => GetRole(args.GetData<MEventType.RoleIdParamClass>().RoleId)?.ReloadModel(), 0);
        AddEventListener(
            MEventType.ChangeBuffTransform,
            args => _scaleAndRotateHandle.OnChangeBuffTransform(args.GetData<MEventType.BuffTransformParamClass>()), 0);

        // Stories.
        AddEventListener(MEventType.ChangeRoleAlpha, args =>
        {
            MEventType.EventCommonDataClass1 param = args.GetData<MEventType.EventCommonDataClass1>();
            ChangeRoleModelObjectEnable((uint)param.SlotId, param.Active);
        }, 0);
        AddEventListener(MEventType.ChangeRoleColor, args =>
        {
            MEventType.TowerDefenceUpdateSlotCostClass param = args.GetData<MEventType.TowerDefenceUpdateSlotCostClass>();
            GetRole((uint)param.SlotId)?.SetColor(param.Pos.X, param.Pos.Y, param.Pos.Z);
        }, 0);
        AddEventListener(MEventType.ChangeCameraCullingMask, args => ShowStoryOnly(args.GetData<bool>()), 0);
        AddEventListener(MEventType.SetRoleFightStoryLayer, args =>
        {
            MEventType.EventCommonDataClass1 param = args.GetData<MEventType.EventCommonDataClass1>();
            if (GetRole((uint)param.SlotId)?.Model.Body is { } body)
                body.SceneObject.SetLayerOfTree(param.Active ? StoryLayer : Config.LayerScene);
        }, 0);
    }

    private void Listen(int type, Action<Role> action, bool isNeeded = false) => AddEventListener(type, args =>
    {
        if (args.Data is not RoleData roleData)
            return;
        if (GetRole(roleData.Id) is { } role)
            action(role);
        else if (isNeeded)
            Complain(roleData);
    }, 0);

    private Role? ViewOf(RoleData? roleData) => roleData == null ? null : GetRole(roleData.Id);

    private static void Complain(RoleData roleData) => Log.Error($"Can't find role id: {roleData.Id} name: {roleData.Name}");

    private static void SyncPositionAndRotation(Role role)
    {
        role.Position = role.RealPosition;
        role.SmoothSyncRotation();
    }

    /// <summary>A small difference is taken at once, a larger one is walked. Then the unit goes on as it did.</summary>
    private void SyncPositionLerp(Role role)
    {
        Vector3 real = role.RealPosition;
        if (Role.GroundDistanceSquared(real, role.Position) <= Role.SnapDistance)
        {
            // Its way goes on, and with it the end that lets it stand.
            role.Position = real;
            return;
        }
        _moveParams.Clear();
        _moveParams.Source = role;
        _moveParams.Pattern = Pattern.Destination;
        _moveParams.Destination = real;
        _motionMediator.SaveCurrentAndMove(_moveParams);
    }

    private void MoveRole(MEventArgs args)
    {
        MotionProxy.MotionParams param = args.GetData<MotionProxy.MotionParams>();
        if (param.Source is RoleData roleData)
            GetRole(roleData.Id)?.Move(_motionMediator, param, _motionMediator.Convert(param.Target));
    }

    private void JoystickRoll(MEventArgs args)
    {
        MEventType.JoystickRollParamClass param = args.GetData<MEventType.JoystickRollParamClass>();
        if (param.RoleData is not { } roleData)
            return;
        if (GetRole(roleData.Id) is not { } role)
        {
            Complain(roleData);
            return;
        }
        switch (param.State)
        {
            case CsJoystickState.Stop:
                role.StopMove(_motionMediator, false);
                break;
            case CsJoystickState.Roll:
                role.SmoothSyncPosition(_motionMediator);
                role.SmoothSyncRotation();
                break;
        }
    }
}
