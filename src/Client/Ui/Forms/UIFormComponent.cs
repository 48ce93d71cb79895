namespace ClientOnly.UI;

/// <summary>
/// Opens and closes the forms of the interface. A closed form is kept for a while, so that it opens at once the next time.
/// </summary>
public sealed class UIFormComponent : Component
{
    private readonly Dictionary<string, UIGroup> _groups = [];
    private readonly Dictionary<int, string> _loading = [];
    private readonly Dictionary<int, UIForm> _open = [];
    private readonly List<UIForm> _closing = [];
    private readonly List<Stored> _store = [];
    private readonly HashSet<UIFormLogic> _locked = [];
    private int _serial;

    /// <summary>Seconds that a closed form is kept.</summary>
    [Stored] public float InstanceExpireTime { get; set; } = 60f;

    /// <summary>The answer is the number by which it is closed. How it went is told as an event.</summary>
    public int OpenUIForm(string assetName, string groupName, bool pauseCoveredUIForm, object? userData, bool isLocalized = false)
    {
        int serialId = ++_serial;
        int place = _store.FindIndex(stored => stored.AssetName == assetName && stored.Logic.Alive());
        if (place >= 0)
        {
            UIFormLogic logic = _store[place].Logic;
            _store.RemoveAt(place);
            Open(serialId, assetName, groupName, pauseCoveredUIForm, userData, logic, isNew: false);
            return serialId;
        }
        _loading.Add(serialId, assetName);
        AssetsFactory.Instance.LoadAssetAsync(assetName, asset =>
        {
            if (!_loading.Remove(serialId))
            {
                // Closed before it came.
                if (asset != null)
                    AssetsFactory.Instance.UnloadAsset(assetName);
                return;
            }
            if ((asset as ObjectTemplate)?.Instantiate(GetUIGroup(groupName).Helper.Transform) is not { } made)
                Fail(serialId, assetName, groupName, "there is no such form", userData);
            else if (made.GetComponent<UIFormLogic>() is { } logic)
                Open(serialId, assetName, groupName, pauseCoveredUIForm, userData, logic, isNew: true);
            else
                Fail(serialId, assetName, groupName, "it has no panel on its outermost object", userData, made);
        }, isLocalized);
        return serialId;
    }

    /// <summary>One that is still loading won't open.</summary>
    public void CloseUIForm(int serialId, object? userData = null)
    {
        if (_loading.Remove(serialId) || !_open.Remove(serialId, out UIForm? form))
            return;
        form.UIGroup.Remove(form);
        _closing.Add(form);
        form.Logic.OnClose(isShutdown: false, userData);
    }

    public void CloseUIForm(UIForm form) => CloseUIForm(form.SerialId);

    public bool IsLoadingUIForm(int serialId) => _loading.ContainsKey(serialId);

    public UIForm? GetUIForm(int serialId) => _open.GetValueOrDefault(serialId);

    /// <summary>Brings it to the front of its group.</summary>
    public void RefocusUIForm(UIForm form, object? userData = null)
    {
        if (!_open.ContainsKey(form.SerialId))
            return;
        form.UIGroup.Raise(form);
        form.Logic.OnRefocus(userData);
    }

    /// <summary>A locked one is kept for good.</summary>
    public void SetUIFormInstanceLocked(UIFormLogic logic, bool locked)
    {
        if (locked)
            _locked.Add(logic);
        else
            _locked.Remove(logic);
    }

    /// <summary>A child of the interface's root by that name, or a new one over the others.</summary>
    public UIGroup GetUIGroup(string name)
    {
        if (_groups.TryGetValue(name, out UIGroup? group) && group.Helper.Alive())
            return group;
        Transform root = GameGlobalSetting.UIRoot.Alive() ? GameGlobalSetting.UIRoot : Transform;
        SceneObject? helper = root.Find(name)?.SceneObject;
        if (helper == null)
        {
            helper = new(name, root, rect: true) { Layer = root.SceneObject.Layer };
            helper.RectTransform!.Stretch();
        }
        return _groups[name] = new(name, helper.Transform.SiblingIndex, helper);
    }

    /// <summary>Closes everything at once.</summary>
    public void Shutdown()
    {
        _loading.Clear();
        foreach (UIForm form in _open.Values.ToArray())
        {
            if (form.Logic.Alive())
                form.Logic.OnClose(isShutdown: true, null);
        }
        _closing.AddRange(_open.Values);
        _open.Clear();
        foreach (UIForm form in _closing)
            Discard(form.UIFormAssetName, form.Logic, recycles: true);
        foreach (Stored stored in _store)
            Discard(stored.AssetName, stored.Logic, recycles: false);
        _closing.Clear();
        _store.Clear();
        _locked.Clear();
        _groups.Clear();
    }

    protected override void OnFrame()
    {
        StoreClosed();
        for (int i = _store.Count - 1; i >= 0; i--)
        {
            (string assetName, UIFormLogic logic, float since) = _store[i];
            if (logic.Alive() && (_locked.Contains(logic) || Clock.UnscaledTime - since < InstanceExpireTime))
                continue;
            _store.RemoveAt(i);
            Discard(assetName, logic, recycles: false);
        }
    }

    private void Open(int serialId, string assetName, string groupName, bool pauseCovered, object? userData, UIFormLogic logic, bool isNew)
    {
        UIGroup group = GetUIGroup(groupName);
        var form = new UIForm(serialId, assetName, group, logic, pauseCovered);
        logic.UIForm = form;
        _open.Add(serialId, form);
        if (isNew)
        {
            // A template that names no layer is meant to be seen with the others.
            if (logic.SceneObject.Layer == 0)
                logic.SceneObject.SetLayerOfTree(group.Helper.Layer);
            logic.OnInit(userData);
        }
        else
        {
            logic.Transform.SetParent(group.Helper.Transform, keepWorldPlacement: false);
        }
        group.Raise(form);
        logic.OnOpen(userData);
        HostLuaBridge.Facade?.DispatchEvent(MEventType.OpenUIFormSuccess, new OpenUIFormResult(serialId, assetName, groupName, form, "", userData));
    }

    private static void Fail(int serialId, string assetName, string groupName, string error, object? userData, SceneObject? made = null)
    {
        if (made != null)
        {
            made.DestroyNow();
            AssetsFactory.Instance.UnloadAsset(assetName);
        }
        Log.Error($"Open UI form failure, asset name '{assetName}', UI group name '{groupName}', error message '{error}'.");
        HostLuaBridge.Facade?.DispatchEvent(MEventType.OpenUIFormFailure, new OpenUIFormResult(serialId, assetName, groupName, null, error, userData));
    }

    /// <summary>A panel may take its time to close.</summary>
    private void StoreClosed()
    {
        for (int i = _closing.Count - 1; i >= 0; i--)
        {
            UIForm form = _closing[i];
            if (form.Logic.Alive() && form.Logic.Available)
                continue;
            _closing.RemoveAt(i);
            if (form.Logic.Alive())
                form.Logic.OnRecycle();
            _store.Add(new(form.UIFormAssetName, form.Logic, Clock.UnscaledTime));
            Existence.End(form);
        }
    }

    private void Discard(string assetName, UIFormLogic logic, bool recycles)
    {
        _locked.Remove(logic);
        if (logic.Alive())
        {
            if (recycles)
                logic.OnRecycle();
            logic.SceneObject.Destroy();
        }
        AssetsFactory.Instance.UnloadAsset(assetName);
    }

    private readonly record struct Stored(string AssetName, UIFormLogic Logic, float Since);
}
