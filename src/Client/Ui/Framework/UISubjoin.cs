namespace ClientOnly.UI;

/// <summary>One piece of interface that is lent out: its object and what it does.</summary>
public sealed class UISubjoin
{
    private readonly Transform _poolRoot;

    public UISubjoin(int id, string assetName, SceneObject instance, SceneObject groupRoot)
    {
        (Id, AssetName, Instance, _poolRoot) = (id, assetName, instance, groupRoot.Transform);
        instance.SetActive(false);
        Logic = AddLogic(groupRoot.Name + "Logic");
    }

    /// <summary>Of the request for which it was made.</summary>
    public int Id { get; }

    public string AssetName { get; }

    public SceneObject? Instance { get; private set; }

    public IUISubjoinLogic? Logic { get; }

    /// <summary>When it was given back.</summary>
    public float IdleSince { get; private set; }

    public void OnSpawn()
    {
        Instance!.SetActive(true);
        Logic?.OnSpawn();
    }

    public void OnUnspawn()
    {
        IdleSince = Clock.Time;
        if (Instance.Alive())
        {
            if (_poolRoot.Alive())
                Instance.Transform.SetParent(_poolRoot);
            Instance.SetActive(false);
        }
        Logic?.OnUnspawn();
    }

    public void Release(bool isShutdown)
    {
        Logic?.Release(isShutdown);
        if (Instance.Alive())
            Instance.Destroy();
        Instance = null;
        AssetsFactory.Instance.UnloadAsset(AssetName);
    }

    private IUISubjoinLogic? AddLogic(string name)
    {
        if (ComponentRegistry.Find(name) is not { } type)
        {
            Log.Info($"Can not find helper type '{name}'.");
            return null;
        }
        if (!type.IsSubclassOf(typeof(IUISubjoinLogic)))
        {
            Log.Info($"Type '{typeof(IUISubjoinLogic).FullName}' is not assignable from '{type.FullName}'.");
            return null;
        }
        var logic = (IUISubjoinLogic)(Instance!.GetComponent(type) ?? Instance.AddComponent(type));
        logic.Create(Id);
        return logic;
    }
}
