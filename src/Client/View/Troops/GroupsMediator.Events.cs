/*
 * Turns battle events into changes of views, roles, camera, sound and script HUD. AddListener,
 * called from Start, binds the events; a handler that needs a view asks GetGroup and leaves that
 * part out when there is none. Two fields link the handlers: _walkAudio is held from the observed
 * group's first move until it stops, and _isFighting keeps formation changes away from the camera
 * and the follower sizes during a fight.
 */
using System.Numerics;
using CSCommon.Motion;
using Parabola = ClientOnly.Movement.Parabola;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.Groups;

// What the battle says of groups and their members.
public sealed partial class GroupsMediator
{
    private void AddListener()
    {
        // Bound once from Start and not per battle; EnterScene and ExitScene begin and end what
        // belongs to a single one.
        AddEventListener(MEventType.EnterScene, EnterScene, 0);
        AddEventListener(MEventType.ExitScene, ExitScene, 0);
        AddEventListener(MEventType.AddGroup, AddGroup, 0);
        AddEventListener(MEventType.RemoveGroup, RemoveGroup, 0);
        AddEventListener(MEventType.MoveGroup, MoveGroup, 0);
        AddEventListener(MEventType.StopGroup, StopGroup, 0);
        AddEventListener(MEventType.UpdateFormation, UpdateFormation, 0);
        AddEventListener(MEventType.HeroOrSoldierAddedToTroop, HeroOrSoldierAddedToTroop, 0);
        AddEventListener(MEventType.PetAddedToTroop, PetAddedToTroop, 0);
        AddEventListener(MEventType.UpdateTargetCircle, args => MarkTarget(args.GetData<TroopData>().Target), 0);
        AddEventListener(MEventType.GameOver, args => MarkTarget(null), 0);
        AddEventListener(MEventType.SyncGroupPositionAndRotation, SyncGroup, 0);
        AddEventListener(MEventType.UpdateTroopCamp, UpdateTroopCamp, 0);
        AddEventListener(MEventType.SetObservedTroop, SetObservedTroop, 0);
        AddEventListener(MEventType.HeroDie, HeroDie, 0);
        AddEventListener(MEventType.CreateTroopDone, CreateTroopDone, 0);
        AddEventListener(MEventType.TroopsCreateDone, TroopsCreateDone, 0);
        AddEventListener(MEventType.HideGroup, args => HideGroup(args.GetData<GroupData>()), 0);
        AddEventListener(MEventType.ShowGroup, args => ShowGroup(args.GetData<GroupData>()), 0);
        AddEventListener(MEventType.ParabolaMove, ParabolaMove, 0);
        AddEventListener(MEventType.ShowNearbyEnemyHead, args =>
        {
            // The first call is made at once, so the heads do not wait a whole interval.
            UpdateNearbyEnemy(0f);
            Scheduler.Instance.RepeatCall(EnemyCheckInterval, UpdateNearbyEnemy);
        }, 0);
        AddEventListener(MEventType.RemoveNearbyEnemyHead, args =>
        {
            _enemyTroops.Clear();
            // The emptied list is sent as well, so that the scripts learn that no enemy is left to
            // show.
            HostLuaBridge.ShowNearbyEnemyHead(_enemyTroops);
            Scheduler.Instance.CancelCallback(UpdateNearbyEnemy);
        }, 0);
        AddEventListener(MEventType.ObservedTroopEnterFight, args =>
        {
            _isFighting = true;
            _cameraMediator.SetCameraSize(args.GetData<TroopData>().Formation.FightCameraSize, false);
        }, 0);
        AddEventListener(MEventType.ObservedTroopExitFight, args =>
        {
            // The flag falls at once, the camera follows after CameraRestTime. If a new fight
            // begins in between, the delayed call finds the flag set again and leaves the camera
            // alone.
            _isFighting = false;
            Scheduler.NeverPause.DelayCall(CameraRestTime, DelayResetCamera);
        }, 0);
    }

    /// <summary>The heroes of a troop have their skills only now, long after it was chosen to be observed.</summary>
    private void CreateTroopDone(MEventArgs args)
    {
        TroopData troop = args.GetData<TroopData>();
        if (troop.IsObserved)
            UpdateHeroSkills(troop);
    }

    private void MoveGroup(MEventArgs args)
    {
        MotionProxy.MotionParams param = args.GetData<MotionProxy.MotionParams>();
        if (param.Source is not GroupData group || GetGroup(group) is not { } view)
            return;
        // A target that is no group, or has no view, is passed as null.
        view.Move(_motionMediator, param, param.Target is GroupData target ? GetGroup(target) : null);
        // A set _walkAudio means that the steps already sound, so further moves do not start them
        // again.
        if (!group.IsObserved || _walkAudio != null || _stageProxy.Mode.Holes != null || LogicFrame.SkipView)
            return;
        _walkAudio = view.Audio;
        _soundMediator.PlaySound(Config.WalkSound, _walkAudio);
    }

    private void StopGroup(MEventArgs args)
    {
        GroupData group = args.GetData<GroupData>();
        GetGroup(group)?.StopMove(_motionMediator);
        if (!group.IsObserved)
            return;
        // Done even if the group has no view any more, or the next move would find the field set
        // and stay silent.
        _walkAudio?.StopAudio();
        _walkAudio = null;
    }

    private void SyncGroup(MEventArgs args)
    {
        if (args.Data is not GroupData group || GetGroup(group) is not { } view)
            return;
        view.SyncWithGroup();
        // The camera jumps along only for the observed group, and not while it is being
        // transported.
        if (group.IsObserved && !_stageProxy.AutoFight && !group.IsTransporting)
            _cameraMediator.SyncTransform();
    }

    private void UpdateFormation(MEventArgs args)
    {
        TroopData troop = args.GetData<TroopData>();
        if (GetGroup(troop) is not { } view)
            return;
        // The reach is updated even in a fight; follower size and camera size are not.
        view.UpdateSize();
        if (_isFighting || _stageProxy.AutoFight)
            return;
        UpdateFollowerScale(troop, view);
        if (troop.IsObserved)
            _cameraMediator.SetCameraSize(troop.Formation.CameraSize, false);
    }

    private void UpdateFollowerScale(TroopData troop, GroupView view)
    {
        fix scale = FollowerScale(troop);
        // The last scale is remembered in the view, so the roles are visited only when it changes.
        // Followers who join later get theirs in DressFollower.
        if (scale == view.LastFollowerScale)
            return;
        view.LastFollowerScale = scale;
        foreach (RoleData follower in troop.Followers)
            _roleMediator.GetRole(follower.Id)?.SetFollowerScale(scale);
    }

    /// <summary>
    /// The fold scale is added, not multiplied: a formation scale of 1 and a fold scale of 0.2 give
    /// 1.2 when folded.
    /// </summary>
    private static fix FollowerScale(TroopData troop) => troop.Formation.FollowerScale + (troop.FoldMode ? Config.FoldScale : fix.Zero);

    private void HeroOrSoldierAddedToTroop(MEventArgs args)
    {
        RoleData unit = args.GetData<RoleData>();
        // Without a group or a role there is nothing to dress, so the unit is passed over.
        if (unit.Group is not { } group || _roleMediator.GetRole(unit.Id) is not { } role)
            return;
        if (group.IsObserved)
            _roleMediator.ShowRoleFromWaitingList(unit);
        role.SetColorIndex(group.Camp);
        // The group may have begun to sneak before this unit joined, so the newcomer has to take
        // over that state here.
        if (group.IsStealth)
            _roleMediator.UpdateRoleStealth(unit);
        // An added hero starts as a vice hero; FollowMainLeader takes the flag from the one who
        // leads.
        if (unit is HeroData)
            role.IsViceHero = true;
        else
            DressFollower(role, group);
    }

    private void PetAddedToTroop(MEventArgs args)
    {
        RoleData unit = args.GetData<RoleData>();
        if (unit.Group is not { } group || _roleMediator.GetRole(unit.Id) is not { } role)
            return;
        if (group.IsStealth)
            _roleMediator.UpdateRoleStealth(unit);
        DressFollower(role, group);
    }

    private void DressFollower(Role role, GroupData group)
    {
        // Star and formation are read from a troop; followers of other groups stay as they are.
        if (group is not TroopData troop)
            return;
        _hudMediator.UpdateFollowerStar(role, troop.Star);
        fix scale = FollowerScale(troop);
        if (scale != fix.One)
            role.SetFollowerScale(scale);
    }

    private void UpdateTroopCamp(MEventArgs args)
    {
        TroopData troop = args.GetData<TroopData>();
        HostLuaBridge.UpdateCamp(troop);
        // The group's units got their colour from the old camp, so those with a role are coloured
        // again.
        ForEachRole(troop, role => role.SetColorIndex(troop.Camp));
    }

    private void TroopsCreateDone(MEventArgs args)
    {
        // In a mode with Holes the camera follows the group's view, so no leader is looked for.
        if (_stageProxy.Mode.Holes != null)
            return;
        foreach (GroupData group in _groups.Keys)
        {
            if (group.Type != GroupData.TypeEnum.Monster)
                FollowMainLeader(group);
        }
    }

    private void FollowMainLeader(GroupData group)
    {
        if (group.MainLeader is not { } leader || _roleMediator.GetRole(leader.Id) is not { } role)
            return;
        role.IsViceHero = false;
        // From here on the camera follows the leader's role itself, no longer the group's view.
        if (!_stageProxy.AutoFight && group.IsObserved)
            _cameraMediator.SetFollowTarget(role, false, Vector3.Zero);
    }

    private void HeroDie(MEventArgs args)
    {
        // A troop without a main leader has nobody to hand over to and is left as it is.
        if (args.GetData<HeroData>().Group is not TroopData { MainLeader: not null } troop)
            return;
        // All heroes are marked first and the leader is cleared after that. The other way round,
        // the new leader would end up as a vice hero.
        foreach (HeroData hero in troop.Heroes)
        {
            if (_roleMediator.GetRole(hero.Id) is { } role)
                role.IsViceHero = true;
        }
        FollowMainLeader(troop);
    }

    private void ParabolaMove(MEventArgs args)
    {
        MEventType.ParabolaMoveParamClass param = args.GetData<MEventType.ParabolaMoveParamClass>();
        if (param.Group == null || GetGroup(param.Group) is not { } view)
            return;
        // Each jump gets its own arc, because the view keeps the reference until the jump is over.
        var parabola = new Parabola();
        parabola.Reset(param.StartPoint, param.EndPoint, param.XPercent, param.Height);
        view.StartParabolaMove(parabola, param.Duration);
    }
}
