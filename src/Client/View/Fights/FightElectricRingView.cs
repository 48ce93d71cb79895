namespace ClientOnly.Fight.View;

/// <summary>Draws the rings that a unit sends out, until the last one is gone.</summary>
public sealed partial class FightElectricRingView : FightBaseView
{
    private readonly Stack<RingView> _viewPool = [];
    private readonly List<RingView> _rings = [];
    private readonly SchedulerCallback _schedulerCallback;
    private FightElectricRing? _fightElectricRing;

    public FightElectricRingView() => _schedulerCallback = OnUpdate;

    public override void StartFight(Role attacker, FightBase fightBase)
    {
        _fightElectricRing = (FightElectricRing)fightBase;
        _fightElectricRing.OnRingCreated += OnRingCreated;
        _fightElectricRing.OnRingDestroyed += OnRingDestroyed;
        RepeatCall(0f, _schedulerCallback);
        for (int i = 0; i < _fightElectricRing.Rings.Count; i++)
            OnRingCreated(_fightElectricRing.Rings[i]);
        EndWithLastRing();
    }

    public override void StopFight()
    {
        foreach (RingView ring in _rings)
            EffectMediator.RemoveEffect(ring.EffectView);
        _rings.Clear();
        _viewPool.Clear();
        Leave();
    }

    private void OnRingCreated(ElectricRing ring)
    {
        int effectId = _fightElectricRing!.EffectId;
        if (effectId == 0)
        {
            Log.Warning($"expect ElectricRing obj.EffectId to be set. skill: {Skill.Id}");
            return;
        }
        if (EffectMediator.AddEffect(Attacker, effectId, ring.Center.ToFloatVec()) is not { } effect)
            return;
        Role? followRole = ring is { FollowAttachTo: true, AttachTo: { } unit } ? RoleMediator.GetRole(unit.Id) : null;
        RingView view = _viewPool.TryPop(out RingView? free) ? free : new RingView();
        view.Init(_fightElectricRing, ring, effect, followRole);
        _rings.Add(view);
    }

    private void OnRingDestroyed(ElectricRing ring)
    {
        for (int i = 0; i < _rings.Count; i++)
        {
            RingView view = _rings[i];
            if (view.ElectricRing != ring)
                continue;
            EffectMediator.RemoveEffect(view.EffectView);
            _rings.RemoveAt(i);
            view.Clear();
            _viewPool.Push(view);
            break;
        }
        EndWithLastRing();
    }

    // The battle's attack ends with its last ring, and may serve another unit then.
    private void EndWithLastRing()
    {
        if (_fightElectricRing!.Rings.Count > 0)
            return;
        Leave();
        FightMediator.FightEnd(this);
    }

    private void Leave()
    {
        CancelCallback(_schedulerCallback);
        if (_fightElectricRing == null)
            return;
        _fightElectricRing.OnRingCreated -= OnRingCreated;
        _fightElectricRing.OnRingDestroyed -= OnRingDestroyed;
        _fightElectricRing = null;
    }

    private void OnUpdate(float elapsed)
    {
        for (int i = 0; i < _rings.Count; i++)
            _rings[i].Update(elapsed);
    }
}
