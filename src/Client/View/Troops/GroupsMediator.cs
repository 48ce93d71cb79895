/*
 * Ties the battle's groups to pooled views, which AddGroup takes and RemoveGroup gives back;
 * _groups is the lookup between the two. Start fetches the other mediators and proxies, EnterScene
 * schedules OnTick and loads the marks, and ExitScene undoes that. OnTick lets a view take its
 * leader's place where needed and then updates it. _observedGroup and _targetTroop name the views
 * that the two marks belong to. The marks load asynchronously, so both the change of a view and
 * the end of a load try to attach them.
 */
using System.Numerics;
using ClientOnly.BlackHole;
using ClientOnly.Movement;
using Ombrel.Kernal;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.Groups;

/// <summary>Keeps a view for every group on the map, and lets the camera follow the one that the player watches.</summary>
public sealed partial class GroupsMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    public const string DirectionPointerAsset = "Assets/Res/Effect/DirectionPointer.prefab";
    public const string TargetPointerAsset = "Assets/Res/Effect/TargetPointer.prefab";

    private const float EnemyCheckInterval = 1f;
    private const float CameraRestTime = 1f;

    private readonly ObjectPool<GroupView> _groupPool = new();
    private readonly Dictionary<GroupData, GroupView> _groups = [];
    /// <summary>
    /// One list, refilled for each check and handed to the scripts.
    /// </summary>
    private readonly List<uint> _enemyTroops = [];
    private readonly ObjectPool<ObservedHeroSkill> _observedHeroSkills = new();
    private GroupView? _observedGroup;
    private GroupView? _targetTroop;
    private RotateAndScale? _directionPointer;
    private RotateAndScale? _targetPointer;
    /// <summary>
    /// The audio on which the observed group's steps sound; null while it stands.
    /// </summary>
    private AudioComponent? _walkAudio;
    private bool _isFighting;

    private MotionMediator _motionMediator = null!;
    private CameraMediator _cameraMediator = null!;
    private RoleMediator _roleMediator = null!;
    private EffectMediator _effectMediator = null!;
    private SoundMediator _soundMediator = null!;
    private BlackHoleMediator _blackHoleMediator = null!;
    private HUDMediator _hudMediator = null!;
    private TroopsProxy _troopsProxy = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private SkillProxy _skillProxy = null!;
    private StageProxy _stageProxy = null!;
    private GroupStealthHandler _groupStealthHandler = null!;

    public Dictionary<GroupData, GroupView> Groups => _groups;

    /// <summary>The group that the camera follows.</summary>
    public GroupView? ObservedGroup => _observedGroup;

    /// <summary>
    /// Null for a group that has no view, before AddGroup as well as after RemoveGroup.
    /// </summary>
    public GroupView? GetGroup(GroupData group) => _groups.GetValueOrDefault(group);

    public override void Start()
    {
        _motionMediator = RetrieveMediator<MotionMediator>()!;
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        _effectMediator = RetrieveMediator<EffectMediator>()!;
        _soundMediator = RetrieveMediator<SoundMediator>()!;
        _blackHoleMediator = RetrieveMediator<BlackHoleMediator>()!;
        _hudMediator = RetrieveMediator<HUDMediator>()!;
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        // Its constructor asks this mediator for others and adds its own listener, which therefore
        // comes before those of AddListener.
        _groupStealthHandler = new(this);
        AddListener();
    }

    private void EnterScene(MEventArgs args)
    {
        Scheduler.Instance.RepeatCall(0f, OnTick);
        LoadPointers();
    }

    private void ExitScene(MEventArgs args)
    {
        // The handler holds views and hangs its effect on a HUD, so it lets go before the views
        // are destroyed.
        _groupStealthHandler.Clear();
        _isFighting = false;
        _observedGroup = _targetTroop = null;
        // Emptied before the views are destroyed, so that GetGroup cannot return a dead one.
        _groups.Clear();
        foreach (GroupView view in _groupPool.Content)
            view.Destroy();
        // Views that RemoveGroup gave back still have their scene objects, so they are destroyed
        // too.
        foreach (GroupView view in _groupPool.Cache)
            view.Destroy();
        _groupPool.Reset();
        Scheduler.Instance.CancelCallback(OnTick);
        _enemyTroops.Clear();
        _observedHeroSkills.Reset();
        Scheduler.Instance.CancelCallback(UpdateNearbyEnemy);
        _walkAudio = null;
        // Must come after the views are destroyed, which detaches the marks. Unload destroys the
        // root above a mark, and for one still attached that root would lie above the view.
        UnloadPointers();
    }

    private void OnTick(float deltaTime)
    {
        foreach ((GroupData group, GroupView view) in _groups)
        {
            // Goes before Update, so that a heading taken from the leader is already eased in the
            // same tick.
            if (_stageProxy.Mode.Holes == null)
                FollowLeader(group, view);
            view.Update(deltaTime);
        }
    }

    // In a fight the group is where its main leader is seen. In tower defence it always is, for there he goes without it.
    private void FollowLeader(GroupData group, GroupView view)
    {
        // Looked up only when the leader changes or has no role yet; a failed lookup is tried
        // again on the next tick.
        if (group.MainLeader is { } leader && view.MainLeader?.Data != leader)
            view.MainLeader = _roleMediator.GetRole(leader.Id);
        // Otherwise the view keeps the place that its own movement gives it.
        if (view.MainLeader is not { } role || !(group.IsAttacking || _stageProxy.IsTowerDefence))
            return;
        view.Position = role.Position;
        view.Rotation = role.Rotation;
    }

    private void AddGroup(MEventArgs args)
    {
        GroupData group = args.GetData<GroupData>();
        // A repeated event keeps the existing view; adding the same key twice would throw.
        if (_groups.ContainsKey(group))
            return;
        GroupView view = _groupPool.Add();
        // A view from the pool may have been switched off by Disable.
        view.Enable();
        _groups.Add(group, view);
        view.Transform.SetParent(Layers[0]);
        // Comes before the code that observes the view or passes it on, since that reads its Data.
        view.SetData(group);
        if (group.IsObserved)
        {
            // A troop in an automatic fight is not observed here, unless the mode has Holes.
            if (group is TroopData troop && !_stageProxy.AutoFight)
                Observe(view, troop);
            else if (_stageProxy.Mode.Holes != null)
                ObserveHole(view);
        }
        _blackHoleMediator.GroupAddedToStage(view);
        if (!_stageProxy.IsTowerDefence || !group.MaskView)
            HostLuaBridge.AddGroup(view);
    }

    private void Observe(GroupView view, TroopData troop)
    {
        _observedGroup = view;
        // The mark may still be loading. AddPointer then ignores the null, and
        // DirectionPointerLoaded adds the mark later.
        view.AddPointer(_directionPointer);
        _cameraMediator.SetFollowTarget(view, true, Vector3.Zero);
        _cameraMediator.SetCameraSize(troop.Formation.CameraSize, true);
    }

    private void ObserveHole(GroupView view)
    {
        _observedGroup = view;
        _cameraMediator.SetFollowTarget(view, true, Vector3.Zero);
        // For other data the camera follows all the same but keeps its size.
        if (view.Data is BlackHoleData hole)
            _cameraMediator.SetCameraSize(hole.Level.CameraSize, true);
    }

    private void RemoveGroup(MEventArgs args)
    {
        GroupData group = args.GetData<GroupData>();
        // Removes and finds in one step, so a second event for the same group does nothing.
        if (!_groups.Remove(group, out GroupView? view))
            return;
        HostLuaBridge.RemoveGroup(view);
        // The own view stays where the camera looks.
        if (group.IsMine)
            view.ClearPointer();
        else
            view.Disable();
        // The motion has to end before the view goes back to the pool, or it could push the view
        // of the next group.
        _motionMediator.Stop(view);
        _groupPool.Remove(view);
        _effectMediator.RemoveEffect(view, false);
    }

    public void HideGroup(GroupData group) => ShowGroup(group, false);

    public void ShowGroup(GroupData group) => ShowGroup(group, true);

    private void ShowGroup(GroupData group, bool visible)
    {
        GetGroup(group)?.SetActive(visible);
        if (visible)
            HostLuaBridge.ShowHud(group.Id);
        else
            HostLuaBridge.HideHud(group.Id);
        // The roles are no part of the view's object, so their models are hidden and shown one by
        // one.
        ForEachRole(group, visible ? role => role.ShowModelForEffect() : role => role.HideModelForEffect(true));
    }

    private void ForEachRole(GroupData group, Action<Role> action)
    {
        foreach (RoleData unit in group.Leaders)
            Visit(unit);
        foreach (RoleData unit in group.Followers)
            Visit(unit);

        void Visit(RoleData unit)
        {
            // A unit may have no role at this moment and is then skipped.
            if (_roleMediator.GetRole(unit.Id) is { } role)
                action(role);
        }
    }

    /// <summary>After a fight the picture is as large again as the formation wants it.</summary>
    public void DelayResetCamera(float deltaTime) => AddCameraSizeByObserved(0f);

    public void AddCameraSizeByObserved(float size)
    {
        // The size is added to that of the formation: 10 and 2 give 12, and 0 restores the plain
        // size. During a fight the fight's own size stays.
        if (_observedGroup?.Data is TroopData troop && !_isFighting)
            _cameraMediator.SetCameraSize(troop.Formation.CameraSize + size, false);
    }

    // ---- marks below the own group and below its target

    private void LoadPointers()
    {
        // Battles do without marks.
        if (Ombrel.Engine.Content.Exists(DirectionPointerAsset))
            LoadAssetAsync(DirectionPointerAsset, DirectionPointerLoaded);
        if (Ombrel.Engine.Content.Exists(TargetPointerAsset))
            LoadAssetAsync(TargetPointerAsset, TargetPointerLoaded);
    }

    private void DirectionPointerLoaded(object? loaded)
    {
        _directionPointer = MakePointer(loaded);
        // Serves a group that was observed before the mark was loaded. In a mode with Holes the
        // own group has no direction mark.
        if (_stageProxy.Mode.Holes == null)
            _observedGroup?.AddPointer(_directionPointer);
    }

    private void TargetPointerLoaded(object? loaded)
    {
        _targetPointer = MakePointer(loaded);
        // The target may have been chosen while the mark was loading.
        _targetTroop?.AddPointer(_targetPointer);
        _targetTroop?.UpdateColorPointer();
    }

    private static RotateAndScale? MakePointer(object? loaded)
    {
        // The argument lets the search find the component on inactive objects too. With another
        // kind of asset, or without the component, the result is null.
        RotateAndScale? pointer = (loaded as ObjectTemplate)?.Instantiate().GetComponentInChildren<RotateAndScale>(true);
        // Hidden until AddPointer gives it to a view.
        pointer?.SetActive(false);
        return pointer;
    }

    private void UnloadPointers()
    {
        Unload(DirectionPointerAsset, ref _directionPointer, DirectionPointerLoaded);
        Unload(TargetPointerAsset, ref _targetPointer, TargetPointerLoaded);
    }

    private void Unload(string path, ref RotateAndScale? pointer, Action<object?> loading)
    {
        // No pointer means that the load may still be running, so it is cancelled and its callback
        // does not come after the scene is left.
        if (pointer == null)
        {
            CancelLoadAsset(path, loading);
            return;
        }
        // The component may sit below the top of its prefab, so the whole instance is destroyed
        // from its root.
        if (pointer.Alive())
            pointer.Transform.Root.SceneObject.DestroyNow();
        pointer = null;
        UnloadAsset(path);
    }

    private void MarkTarget(GroupData? target)
    {
        // The same target keeps its mark. Null always goes on, to clear the old one.
        if (target != null && target == _targetTroop?.Data)
            return;
        // The old view lets go first. There is a single mark, and clearing afterwards would take
        // it from the new target.
        _targetTroop?.ClearPointer();
        // A target without a view leaves no view marked, until the next event names one.
        _targetTroop = target == null ? null : GetGroup(target);
        _targetTroop?.AddPointer(_targetPointer);
        _targetTroop?.UpdateColorPointer();
    }

    private void SetObservedTroop(MEventArgs args)
    {
        GroupData group = args.GetData<GroupData>();
        if (GetGroup(group) is not { } view)
            return;
        // In an automatic fight the camera and the mark stay as they are, and only the skills are
        // sent.
        if (!_stageProxy.AutoFight)
        {
            // Comes before AddPointer: both views share the one mark, and clearing the old view
            // later would detach and hide it on the new one.
            _observedGroup?.ClearPointer();
            _observedGroup = view;
            view.SyncWithGroup();
            if (_stageProxy.Mode.Holes == null)
                view.AddPointer(_directionPointer);
            if (!_stageProxy.IsTowerDefence)
            {
                _cameraMediator.SetFollowTarget(view, true, Vector3.Zero);
                if (group is TroopData troop)
                    _cameraMediator.SetCameraSize(troop.Formation.CameraSize, true);
            }
        }
        UpdateHeroSkills(group);
    }

    private void UpdateHeroSkills(GroupData group)
    {
        // Without skills the scripts are told nothing. For a troop still being created,
        // CreateTroopDone calls this again.
        if (_skillProxy.Manager.GetSkill(group) is not { } skills)
            return;
        foreach (SkillData? skill in skills)
        {
            if (skill?.Hero is not { } hero)
                continue;
            // Records are used again, so each field has to be written anew.
            ObservedHeroSkill record = _observedHeroSkills.Add();
            record.SlotIndex = skill.SlotIndex;
            // The time passed since the stamp, not the time left: at 50 with a stamp of 47 it is
            // 3.
            record.Cd = _stageProxy.Time - skill.Timestamp;
            record.MaxCd = skill.FinalCd;
            record.HeroId = hero.SerialNumber;
            record.SkillId = skill.Id;
            // Rounded down, so 9.8 is sent as 9.
            record.Anger = fix.FloorToInt(hero.Anger);
        }
        HostLuaBridge.UpdateObservedHeroSkill(_observedHeroSkills.Content);
        // Only after the call, which reads the content; the next update then starts with no
        // records.
        _observedHeroSkills.Clear();
    }

    /// <summary>Tells the scripts whose enemies are in the picture.</summary>
    private void UpdateNearbyEnemy(float elapsed)
    {
        _enemyTroops.Clear();
        if (_cameraMediator.MainCamera is { } camera)
        {
            // The orthographic size is half the height of the picture. A size of 10 with an aspect
            // of 1.5 gives half a width of 15, and so an area of 30 by 20.
            float height = camera.OrthographicSize, width = height * camera.Aspect;
            Vector3 centre = camera.Transform.Position;
            // Takes the lowest corner and the full sizes, on the ground plane of X and Z.
            var area = new RectFix(centre.X - width, centre.Z - height, 2f * width, 2f * height);
            // Without an own troop this is null and no camp equals it, so each living group that
            // does not sneak is listed.
            int? own = _troopsProxy.Manager.MyTroop?.Camp;
            foreach (GroupData group in _groupAdapterProxy.QueryGroups(area) ?? [])
            {
                if (!group.IsDead && !group.IsStealth && group.Camp != own)
                    _enemyTroops.Add(group.Id);
            }
        }
        // Sent even when the list is empty or there is no camera, so that earlier heads do not
        // remain.
        HostLuaBridge.ShowNearbyEnemyHead(_enemyTroops);
    }
}
