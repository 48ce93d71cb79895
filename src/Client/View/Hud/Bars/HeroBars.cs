namespace ClientOnly.HUD;

/// <summary>The bars that scripts have hung above units. A bar goes with its unit.</summary>
public sealed class HeroBars : Component
{
    [Stored] private HeroBar? _template;

    private static HeroBars? _instance;

    private readonly List<HeroBar> _bars = [];
    private readonly Stack<HeroBar> _unused = [];

    public static void Add(Role role, string name)
    {
        if (!_instance.Alive())
            return;
        HeroBar bar = _instance._unused.Count > 0
            ? _instance._unused.Pop()
            : _instance._template!.SceneObject.Clone(_instance.Transform).GetComponent<HeroBar>()!;
        bar.Show(role, name);
        _instance._bars.Add(bar);
    }

    public static void Remove(uint unitId)
    {
        if (!_instance.Alive())
            return;
        int index = _instance._bars.FindIndex(bar => bar.IsOf(unitId));
        if (index >= 0)
            _instance.Release(index);
    }

    protected override void OnCreated() => _instance = this;

    // After the camera has moved.
    protected override void OnLateFrame()
    {
        bool isMapShown = HostLuaBridge.Facade?.RetrieveMediator<MapMediator>() is { IsLoadSceneDone: true };
        for (int i = _bars.Count - 1; i >= 0; i--)
        {
            if (_bars[i].IsOver)
                Release(i);
            else
                _bars[i].Follow(isMapShown);
        }
    }

    /// <summary>The battle is over.</summary>
    protected override void OnDisabled()
    {
        for (int i = _bars.Count - 1; i >= 0; i--)
            Release(i);
    }

    private void Release(int index)
    {
        HeroBar bar = _bars[index];
        bar.SceneObject.SetActive(false);
        _bars.RemoveAt(index);
        _unused.Push(bar);
    }
}
