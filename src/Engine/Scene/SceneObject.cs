namespace Ombrel.Engine;

/// <summary>A node of the scene tree: a name, a place and components.</summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> _components = [];
    private bool _asleep, _destroying;

    internal SortingGroup? SortingGroup;

    /// <summary>Without a parent, or below one that is gone, it stands at the root of the active scene.</summary>
    public SceneObject(string name, Transform? parent = null, bool rect = false)
        : this(name, parent, SceneManager.SceneOf(parent), rect, asleep: false) { }

    /// <summary>An object made asleep counts as inactive until <see cref="WakeUp"/>: its components can be filled first.</summary>
    internal SceneObject(string name, Transform? parent, Scene scene, bool rect, bool asleep)
    {
        Name = name;
        _asleep = asleep;
        Scene = scene;
        Transform = rect ? new RectTransform() : new Transform();
        Transform.SceneObject = this;
        _components.Add(Transform);
        if (parent.Alive())
            Transform.SetParent(parent, keepWorldPlacement: false);
        else
            Scene.AddRoot(Transform);
        RefreshActive();
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>0 to 31; children do not follow.</summary>
    public int Layer { get; set; }

    public Scene Scene { get; private set; }

    public Transform Transform { get; private set; }

    public RectTransform? RectTransform => Transform as RectTransform;

    /// <summary>Its own switch; it is only seen when all its parents are on too.</summary>
    public bool ActiveSelf { get; private set; } = true;

    public bool ActiveInHierarchy { get; private set; }

    public IReadOnlyList<Component> Components => _components;

    /// <summary>The absolute path, by which <see cref="Find"/> finds it again.</summary>
    public string Path => Transform.Parent == null ? "/" + Name : $"{Transform.Parent.SceneObject.Path}/{Name}";

    /// <summary>By absolute path ("/Scene/Units") or by name, in all scenes, inactive objects too.</summary>
    public static SceneObject? Find(string path)
    {
        foreach (Scene scene in SceneManager.AllScenes)
        {
            if (scene.Find(path) is { } found)
                return found;
        }
        return null;
    }

    public static SceneObject? FindWithTag(string tag)
    {
        foreach (Scene scene in SceneManager.AllScenes)
        {
            foreach (Transform root in scene.RootTransforms)
            {
                if (FindWithTag(root, tag) is { } found)
                    return found;
            }
        }
        return null;
    }

    public void SetActive(bool active)
    {
        if (ActiveSelf == active || IsDestroyed)
            return;
        ActiveSelf = active;
        RefreshActive();
    }

    public T AddComponent<T>() where T : Component, new() => (T)Add(new T());

    /// <summary>The type needs a constructor without arguments.</summary>
    public Component AddComponent(Type type) => Add((Component)Activator.CreateInstance(type)!);

    /// <summary>The first component that is a <typeparamref name="T"/>, which may be an interface too.</summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (Component component in _components)
        {
            if (component is T found && component.Alive())
                return found;
        }
        return null;
    }

    public Component? GetComponent(Type type)
    {
        foreach (Component component in _components)
        {
            if (type.IsInstanceOfType(component) && component.Alive())
                return component;
        }
        return null;
    }

    public T GetOrAddComponent<T>() where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    /// <summary>On this object or the nearest one above it.</summary>
    public T? GetComponentInParent<T>() where T : class
    {
        for (Transform? node = Transform; node != null; node = node.Parent)
        {
            if (node.SceneObject.GetComponent<T>() is { } found)
                return found;
        }
        return null;
    }

    /// <summary>On this object or below it, depth first.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class =>
        (T?)(object?)GetComponentInChildren(typeof(T), includeInactive);

    public Component? GetComponentInChildren(Type type, bool includeInactive = false)
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;
        if (GetComponent(type) is { } own)
            return own;
        foreach (Transform child in Transform.Children)
        {
            if (child.SceneObject.GetComponentInChildren(type, includeInactive) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>Adds all components on this object and below it to the list, depth first.</summary>
    public void GetComponentsInChildren<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return;
        foreach (Component component in _components)
        {
            if (component is T match && component.Alive())
                found.Add(match);
        }
        foreach (Transform child in Transform.Children)
            child.SceneObject.GetComponentsInChildren(found, includeInactive);
    }

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return found;
    }

    /// <summary>A copy with everything below it: placement, active flags and the components' stored fields.</summary>
    public SceneObject Clone(Transform? parent = null) => TemplateCapture.Take(this).Instantiate(parent);

    /// <summary>Sets the layer of this object and of everything below it.</summary>
    public void SetLayerOfTree(int layer)
    {
        Layer = layer;
        foreach (Transform child in Transform.Children)
            child.SceneObject.SetLayerOfTree(layer);
    }

    /// <summary>At the end of the frame, or so many seconds of game time later.</summary>
    public void Destroy(float seconds = 0f) => SceneManager.DestroyLater(this, seconds);

    /// <summary>At once, with everything below it.</summary>
    public void DestroyNow()
    {
        if (IsDestroyed || _destroying)
            return;
        BeginDestroying();
        Transform.Detach();
        EndDestroying();
    }

    internal void Remove(Component component)
    {
        if (component is Transform)
        {
            Log.Error($"{Path} cannot lose its transform");
            return;
        }
        component.DestroyNow();
        _components.Remove(component);
    }

    internal void WakeUp()
    {
        _asleep = false;
        RefreshActive();
    }

    internal void MoveToScene(Scene scene)
    {
        if (Scene == scene)
            return;
        Scene = scene;
        foreach (Transform child in Transform.Children)
            child.SceneObject.MoveToScene(scene);
    }

    internal void RefreshActive()
    {
        if (IsDestroyed || _destroying)
            return;
        bool active = ActiveSelf && !_asleep && (Transform.Parent?.SceneObject.ActiveInHierarchy ?? true);
        if (active == ActiveInHierarchy)
            return;
        MarkActive(active);
        DeliverActive();
    }

    private Component Add(Component component)
    {
        if (component is RectComponent && RectTransform == null)
            Add(new RectTransform());
        component.SceneObject = this;
        if (component is Transform transform)
        {
            if (component.GetType() == Transform.GetType() || component.GetType() == typeof(Transform))
                return Transform;
            Transform old = Transform;
            transform.TakeOver(old);
            Transform = transform;
            _components[0] = transform;
            old.DestroyNow();
        }
        else
        {
            _components.Add(component);
        }
        component.Refresh();
        return component;
    }

    private void MarkActive(bool active)
    {
        ActiveInHierarchy = active;
        foreach (Transform child in Transform.Children)
        {
            SceneObject below = child.SceneObject;
            bool belowActive = active && below.ActiveSelf && !below._asleep;
            if (below.ActiveInHierarchy != belowActive)
                below.MarkActive(belowActive);
        }
    }

    /// <summary>Callbacks may change the tree while this walks it: each component only follows the state it finds.</summary>
    private void DeliverActive()
    {
        for (int i = 0; i < _components.Count; i++)
        {
            _components[i].Refresh();
            if (!ActiveInHierarchy && i < _components.Count)
                _components[i].OnObjectInactive();
        }
        List<Transform> children = Transform.Children;
        for (int i = 0; i < children.Count; i++)
            children[i].SceneObject.DeliverActive();
    }

    private void BeginDestroying()
    {
        _destroying = true;
        for (int i = 0; i < _components.Count; i++)
            _components[i].DestroyNow();
        List<Transform> children = Transform.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (!children[i].SceneObject._destroying)
                children[i].SceneObject.BeginDestroying();
        }
    }

    private void EndDestroying()
    {
        IsDestroyed = true;
        Existence.End(this);
        ActiveInHierarchy = false;
        foreach (Transform child in Transform.Children)
            child.SceneObject.EndDestroying();
    }

    private static SceneObject? FindWithTag(Transform node, string tag)
    {
        if (node.SceneObject.Tag == tag)
            return node.SceneObject;
        foreach (Transform child in node.Children)
        {
            if (FindWithTag(child, tag) is { } found)
                return found;
        }
        return null;
    }
}
