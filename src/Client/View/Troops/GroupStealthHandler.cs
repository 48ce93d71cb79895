/*
 * Reacts to stealth changes: an enemy's view and HUD are switched off while it sneaks, and an
 * effect on the observed group's HUD hints at it when it is near. UpdateGroupStealth sends enemies
 * through ShowEnemy, which keeps _stealthGroups and starts or stops the repeating CheckHint.
 * CheckHint measures the distances and calls ShowHint or HideHint. The effect is made on the first
 * need and lives until Clear, after which the next sneaking enemy makes a new one.
 */
using System.Numerics;

namespace ClientOnly.Groups;

/// <summary>Hides enemies who sneak, and hints at them when one is near.</summary>
public sealed class GroupStealthHandler : SchedulerRegister
{
    private const string HintEffectPath = "Assets/Res/Effect/UI/yinshenshiyitexiao.prefab";
    private const int DistanceMisc = 129;
    private const float CheckInterval = 1f;

    private readonly GroupsMediator _groupsMediator;
    private readonly RoleMediator _roleMediator;
    private readonly GroupAdapterProxy _groupAdapterProxy;
    private readonly StageProxy _stageProxy;
    private readonly float _distance;
    private readonly List<GroupView> _stealthGroups = [];
    private SceneObject? _effect;
    private bool _isLoaded;
    private GroupView? _groupView;

    public GroupStealthHandler(GroupsMediator groupsMediator)
    {
        _groupsMediator = groupsMediator;
        _roleMediator = groupsMediator.RetrieveMediator<RoleMediator>()!;
        _groupAdapterProxy = groupsMediator.RetrieveProxy<GroupAdapterProxy>();
        _stageProxy = groupsMediator.RetrieveProxy<StageProxy>();
        MiscConfig.Get(DistanceMisc, 0, out float distance);
        // Kept squared, because CheckHint compares it with a squared distance: a configured 5 is
        // stored as 25.
        _distance = distance * distance;
        groupsMediator.AddEventListener(MEventType.UpdateGroupStealth, UpdateGroupStealth, 0);
    }

    private void UpdateGroupStealth(MEventArgs args)
    {
        GroupData group = args.GetData<GroupData>();
        // With no observed group the right side is null, so a group of any camp counts as an
        // enemy.
        bool isEnemy = group.Camp != _groupAdapterProxy.ObservedGroup?.Camp;
        if (isEnemy && _groupsMediator.GetGroup(group) is { } view)
            ShowEnemy(view, !group.IsStealth);
        else if (isEnemy || _stageProxy.Mode.Holes != null)
            return;

        // Reached by enemies that have a view and, in modes without Holes, by the observer's own
        // camp. The view does not switch its roles, so each unit is refreshed by itself.
        foreach (RoleData unit in group.Leaders)
            _roleMediator.UpdateRoleStealth(unit);
        foreach (RoleData unit in group.Followers)
            _roleMediator.UpdateRoleStealth(unit);
        if (group is TroopData { Beast: { } beast })
            _roleMediator.UpdateRoleStealth(beast);
    }

    private void ShowEnemy(GroupView view, bool visible)
    {
        view.SetActive(visible);
        if (visible)
        {
            HostLuaBridge.ShowHud(view.Data.Id);
            // Remove returns false for an enemy that was not sneaking, so only the last one to
            // leave the list stops the check.
            if (_stealthGroups.Remove(view) && _stealthGroups.Count == 0)
                StopHints();
            return;
        }
        HostLuaBridge.HideHud(view.Data.Id);
        // Must come before the Add below: it starts the check only while the list is still empty.
        InitStealth();
        if (!_stealthGroups.Contains(view))
            _stealthGroups.Add(view);
    }

    private void InitStealth()
    {
        if (_effect == null)
        {
            _effect = new SceneObject("StealthHint");
            // Stays inactive until ShowHint. The asset arrives later and is put under this holder.
            _effect.SetActive(false);
            AssetsFactory.Instance.LoadAssetAsync(HintEffectPath, HintLoaded, isLocalized: true);
        }
        if (_stealthGroups.Count == 0)
            RepeatCall(CheckInterval, CheckHint);
    }

    private void HintLoaded(object? loaded)
    {
        // Clear reads this to choose between unloading the asset and cancelling its load.
        _isLoaded = loaded != null;
        (loaded as ObjectTemplate)?.Instantiate(_effect!.Transform);
    }

    private void CheckHint(float elapsed)
    {
        if (_groupsMediator.ObservedGroup is not { } observed)
        {
            Log.Error("There is no ObservedTroop when OnTick");
            CancelCallback(CheckHint);
            return;
        }
        // Backwards, so that RemoveAt does not shift entries that are still to be visited.
        for (int i = _stealthGroups.Count - 1; i >= 0; i--)
        {
            GroupView view = _stealthGroups[i];
            if (view.Data.IsDead)
            {
                _stealthGroups.RemoveAt(i);
                continue;
            }
            // The enemy's place comes from the battle data, the observer's from its view. An enemy
            // exactly at the limit is not near.
            if (Role.GroundDistanceSquared(view.RealPosition, observed.Position) >= _distance)
                continue;
            // One near enemy is enough. Dead entries further down the list wait for a later check.
            ShowHint(observed);
            return;
        }
        HideHint();
    }

    private void ShowHint(GroupView observed)
    {
        // Nothing to do while the effect already hangs on a view that is still observed. After a
        // change of the observed group it moves to the new HUD.
        if (!_effect.Alive() || (_effect.ActiveSelf && _groupView is { IsObserved: true }))
            return;
        _groupView = observed;
        _effect.Transform.SetParent(HostLuaBridge.GetGroupHud(observed.Data.Id) as Transform, keepWorldPlacement: false);
        _effect.Transform.LocalScale = Vector3.One;
        _effect.Transform.LocalPosition = Vector3.Zero;
        _effect.SetActive(true);
    }

    private void HideHint()
    {
        if (!_effect.Alive() || !_effect.ActiveSelf)
            return;
        _groupView = null;
        _effect.SetActive(false);
        // Taken off the HUD, so that the effect does not depend on how long that HUD lives.
        _effect.Transform.SetParent(null, keepWorldPlacement: false);
    }

    private void StopHints()
    {
        HideHint();
        CancelCallback(CheckHint);
    }

    /// <summary>The battle is left.</summary>
    public void Clear()
    {
        _stealthGroups.Clear();
        CancelCallback(CheckHint);
        if (_effect == null)
            return;
        if (_isLoaded)
            AssetsFactory.Instance.UnloadAsset(HintEffectPath);
        else
            AssetsFactory.Instance.CancelLoad(HintEffectPath, HintLoaded);
        _isLoaded = false;
        _groupView = null;
        if (_effect.Alive())
            _effect.DestroyNow();
        _effect = null;
    }
}
