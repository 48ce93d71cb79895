/*
 * Handles battle events that add or remove effects, and keeps the composite ones: scaling,
 * connecting lines, lighting and warnings. Most handlers find the owner, let AddEffect make a
 * view, and then adjust it or tie it to a further object. Such an object sits in a collection of
 * its own while its view is removed separately, so both have to be released. ExitScene empties all
 * these collections at once, on leaving a scene and before a tower defence round is prepared.
 */
using System.Numerics;

namespace ClientOnly.Effect;

// Events of the battle, and the effects that need more than a place.
public sealed partial class EffectMediator
{
    /// <summary>Warnings lie below everything that stands on the ground.</summary>
    private const float WarnDepth = -1f;

    /// <returns>By which it is stopped.</returns>
    public uint AddScaleEffect(Role role, float time, float scale)
    {
        var effect = new ScaleEffect(role, time, scale);
        _scaleEffectDic.Add(effect.Id, effect);
        return effect.Id;
    }

    public void RemoveScaleEffect(uint id)
    {
        // An id that is unknown or already removed is ignored, so Stop is called once per effect.
        if (_scaleEffectDic.Remove(id, out ScaleEffect? effect))
            effect.Stop();
    }

    /// <summary>A line between two units until it is removed; none when nobody would see it.</summary>
    public ConnectionEffect? AddConnectionEffect(Role attacker, Role target, int effectId)
    {
        if (AddEffect(attacker, effectId) is not { } line)
            return null;
        // The list supplies the object, and Init sets all of its fields anew. It is asked for only
        // after the view exists, so a failed effect leaves no empty entry.
        ConnectionEffect connection = _connectionList.Add();
        connection.Init(attacker, target, line);
        return connection;
    }

    public void RemoveConnectionEffect(ConnectionEffect? connection)
    {
        if (connection == null || !_connectionList.Remove(connection))
            return;
        // Has to come before Stop, which clears Line; the other way round there would be no view
        // left to remove.
        RemoveEffect(connection.Line);
        connection.Stop();
    }

    public LightingEffect? AddLightingEffect(IView attacker, IView target, int effectId)
    {
        if (AddEffect(attacker, effectId) is not { } view)
            return null;
        LightingEffect lighting = _lightingEffectList.Add();
        lighting.Init(target, view, this);
        return lighting;
    }

    public void RemoveLightingEffect(LightingEffect lighting)
    {
        // Removing the same lighting twice does nothing the second time.
        if (!_lightingEffectList.Remove(lighting))
            return;
        RemoveEffect(lighting.Ev);
        lighting.Stop();
    }

    public void RemoveWarnEffect(WarnEffect warning) => _warnEffectList.Remove(warning);

    /// <summary>Takes the colours out of the battle's picture.</summary>
    public void EnableScreenGrey(bool enable)
    {
        // Only switching on is refused, so that a grey picture can still be switched off after the
        // setting has changed.
        if (enable && Performance.IsDisableAfterEffect)
            return;
        // Looked up again when the component found earlier has been destroyed. Without a camera or
        // such a component the call does nothing.
        if (!_bscEffect.Alive())
            _bscEffect = _cameraMediator?.MainCamera?.GetComponent<BrightnessSaturationContrast>();
        if (_bscEffect != null)
            _bscEffect.Enabled = enable;
    }

    /// <summary>
    /// Until the template has been loaded there is no mask, and the call is passed over.
    /// </summary>
    public void ShowSkillMask(Role role) => _skillMask?.Show(role);

    public void ExitScene()
    {
        // Only the references are dropped here; views are destroyed through _effectDic below.
        _tdEventEffectList.Clear();
        foreach (List<EffectView> views in _effectDic.Values)
        {
            foreach (EffectView view in views)
                view.Destroy();
        }
        _effectDic.Clear();
        // Stopping ends a connection's repeated call. Without it, a connection dropped from the
        // list would go on being called.
        foreach (ConnectionEffect connection in _connectionList)
            connection.Stop();
        _connectionList.Clear();
        foreach (ScaleEffect effect in _scaleEffectDic.Values)
            effect.Stop();
        _scaleEffectDic.Clear();
        foreach (WarnEffect warning in _warnEffectList)
            warning.Stop();
        _warnEffectList.Clear();
        foreach (LightingEffect lighting in _lightingEffectList)
            lighting.Stop();
        _lightingEffectList.Clear();
    }

    /// <summary>Writes all that is kept into the log.</summary>
    public void DebugEffect()
    {
        Log.Info(">>>>>>>>>>>>>>>>>>>>>>>>>>>>>>> " + EffectView.AliveCount);
        int count = 0;
        foreach (List<EffectView> views in _effectDic.Values)
        {
            foreach (EffectView view in views)
            {
                if (view.IsShow)
                    count++;
                string text = $"{view.Data.AssetPath} IsUsing {view.IsUsing}";
                // A view whose node is gone is logged as an error, so that it stands out from
                // those merely inactive.
                if (view.Transform is { } node)
                    Log.Info($"{text} activeSelf {node.SceneObject.ActiveSelf}");
                else
                    Log.Error(text);
            }
        }
        Log.Info(">>>>>>>>>>>>>>>>>>>>>>>>>>>>>>> count" + count);
    }

    private void OnAddEffect(MEventArgs args)
    {
        MEventType.EffectParamClass param = args.GetData<MEventType.EffectParamClass>();
        if (GetOwner(param.Owner) is not { } owner)
            return;
        // An array takes precedence over a single id, and the radius is used only with the latter.
        if (param.EffectArray != null)
            AddEffect(owner, param.EffectArray, param.Point);
        else if (param.EffectId != 0)
            Scale(AddEffect(owner, param.EffectId, param.Point), param.Radius);
    }

    private static void Scale(EffectView? view, float radius)
    {
        // A radius of 0 means that the effect keeps the scale it has.
        if (view != null && radius != 0f)
            view.Transform!.LocalScale = new(radius);
    }

    private void OnAddRoleEffect(MEventArgs args)
    {
        MEventType.RoleEffectParamClass param = args.GetData<MEventType.RoleEffectParamClass>();
        AddEffect(_roleMediator?.GetRole(param.RoleId), param.EffectId);
    }

    private void OnRemoveEffect(MEventArgs args)
    {
        MEventType.EffectParamClass param = args.GetData<MEventType.EffectParamClass>();
        // Unlike in OnAddEffect, a missing owner doesn't end the handler; null is passed on.
        IView? owner = GetOwner(param.Owner);
        if (param.EffectArray != null)
            RemoveEffect(owner, param.EffectArray);
        else if (param.EffectId != 0)
            RemoveEffect(owner, param.EffectId);
    }

    private void OnAddWarnEffect(MEventArgs args)
    {
        MEventType.WarnEffectParamClass param = args.GetData<MEventType.WarnEffectParamClass>();
        // The order of the tests matters: the effect is created only when there is an id and an
        // owner.
        if (param.EffectId == 0 || GetOwner(param.Owner) is not { } owner || AddEffect(owner, param.EffectId, param.Point) is not { } view)
            return;
        Transform node = view.Transform!;
        node.LocalPosition = node.LocalPosition with { Y = WarnDepth };
        // A radius of 0 leaves both direction and scale untouched, whatever the width and angle
        // are.
        if (param.Radius != 0f)
        {
            // A plain circle looks the same from all sides, so only strips and sectors are turned
            // with their owner.
            if (param.Width != 0f || param.Angle != 0f)
                node.EulerAngles = new(0f, -owner.Rotation, 0f);
            // A radius of 6 with a width of 2 gives (6, 1, 2), a strip; without a width all three
            // axes get 6.
            node.LocalScale = param.Width != 0f ? new Vector3(param.Radius, 1f, param.Width) : new(param.Radius);
        }
        _warnEffectList.Add().Init(this, view, param.Speed, param.Angle);
    }

    private void OnAddLightingEffect(MEventArgs args)
    {
        MEventType.LightingEffectParamClass param = args.GetData<MEventType.LightingEffectParamClass>();
        if (param.EffectId != 0 && GetOwner(param.Owner) is { } owner && GetOwner(param.Target) is { } target)
            AddLightingEffect(owner, target, param.EffectId);
    }

    private void OnEnterScene(MEventArgs args) => PreloadAssets();

    private void PreloadAssets()
    {
        // The mask outlasts the scene, so later entries find it and load nothing.
        if (_skillMask == null)
            RetrieveMediator<MapMediator>()?.PreloadAssets(SkillMaskEffect.AssetPath, LoadSkillMaskDone, true);
    }

    private void LoadSkillMaskDone(object? asset)
    {
        // An asset of another type is ignored, and a second load that finishes late doesn't
        // replace the mask.
        if (asset is ObjectTemplate template)
            _skillMask ??= new SkillMaskEffect(Layers[1], template);
    }

    private void OnExitScene(MEventArgs args)
    {
        ExitScene();
        EnableScreenGrey(false);
    }

    /// <summary>
    /// The unit's role must still be found by its id at this moment, since its effects are looked
    /// up by that role. They are removed with destroy set to false.
    /// </summary>
    private void OnRemoveRoleFromMap(MEventArgs args) =>
        RemoveEffect(_roleMediator?.GetRole(args.GetData<RoleData>().Id), destroy: false);

    private void OnTowerDefenceEnterRound(MEventArgs args)
    {
        // Other stages leave the effects alone, so they last from preparation into the fight.
        if (args.GetData<MEventType.TowerDefenceEnterRoundClass>().GameStage == TowerDefenceLogic.GameStage.Prepare)
            ExitScene();
    }

    private void OnCreateTDEventEffect(MEventArgs args)
    {
        MEventType.RoleEffectParamClass param = args.GetData<MEventType.RoleEffectParamClass>();
        // Noted separately, so that OnClearTDEventEffect can remove just these and leave the
        // unit's other effects.
        if (AddEffect(_roleMediator?.GetRole(param.RoleId), param.EffectId) is { } view)
            _tdEventEffectList.Add(view);
    }

    private void OnClearTDEventEffect(MEventArgs args)
    {
        foreach (EffectView view in _tdEventEffectList)
            RemoveEffect(view);
        _tdEventEffectList.Clear();
    }
}
