using ClientOnly.Movement;
using CSCommon.Motion;
using Ombrel.Kernal;

namespace ClientOnly.Pickups;

/// <summary>
/// Shows the things of one sort that lie on the map: a view for each, hidden ones kept by kind for the next, and the
/// battle's movements drawn smoothly.
/// </summary>
public abstract class PickupMediator<TThing, TKind, TView>(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
    where TThing : class
    where TKind : notnull
    where TView : PickupView
{
    private readonly Dictionary<TKind, Queue<TView>> _cache = [];
    private readonly MotionMediator.MotionParams _motionParams = new();
    private GroupsMediator? _groupsMediator;

    protected Dictionary<TThing, TView> Views { get; } = [];
    protected MotionMediator MotionMediator { get; private set; } = null!;

    public override void Start()
    {
        MotionMediator = RetrieveMediator<MotionMediator>()!;
        _groupsMediator = RetrieveMediator<GroupsMediator>();
        AddEventListener(MEventType.ExitScene, _ => ExitScene(), 0);
    }

    protected abstract TKind KindOf(TThing thing);

    protected abstract TView Create(TThing thing);

    protected TView Show(TThing thing, fix3 position)
    {
        TView view = _cache.TryGetValue(KindOf(thing), out Queue<TView>? free) && free.TryDequeue(out TView? used) ? used : Create(thing);
        view.Enable();
        view.Position = position.ToFloatVec();
        Views[thing] = view;
        return view;
    }

    protected void Remove(TThing thing)
    {
        if (!Views.Remove(thing, out TView? view))
            return;
        MotionMediator.Stop(view);
        view.Disable();
        Keep(thing, view);
    }

    protected void Keep(TThing thing, TView view)
    {
        if (!_cache.TryGetValue(KindOf(thing), out Queue<TView>? free))
            _cache.Add(KindOf(thing), free = []);
        free.Enqueue(view);
    }

    /// <summary>The view flies as the battle has the thing fly; after a group it flies to where the group is drawn.</summary>
    protected void Move(MEventArgs args)
    {
        MotionProxy.MotionParams motion = args.GetData<MotionProxy.MotionParams>();
        if (motion.Source is not TThing thing || !Views.TryGetValue(thing, out TView? view))
            return;
        view.Speed = (float)motion.Source.Speed;
        _motionParams.Take(view, motion, motion.Target is GroupData group ? _groupsMediator?.GetGroup(group) : null);
        MotionMediator.Move(_motionParams);
    }

    protected void Stop(TThing thing)
    {
        if (Views.TryGetValue(thing, out TView? view))
            MotionMediator.Stop(view);
    }

    protected virtual void ExitScene()
    {
        _motionParams.Clear();
        foreach (TView view in Views.Values)
        {
            MotionMediator.Stop(view);
            view.Destroy();
        }
        Views.Clear();
        foreach (Queue<TView> free in _cache.Values)
        {
            foreach (TView view in free)
                view.Destroy();
        }
        _cache.Clear();
    }
}
