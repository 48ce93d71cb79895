namespace ClientOnly.Fight.View;

/// <summary>Drags the caster's pets to it along lines, smaller and smaller.</summary>
public sealed partial class FightSacrificePetsView : FightBaseView
{
    private readonly Stack<PetLinkView> _viewPool = [];
    private readonly List<PetLinkView> _petLinkViews = [];
    private readonly SchedulerCallback _schedulerCallback;
    private FightSacrificePets? _fightSacrificePets;

    public FightSacrificePetsView() => _schedulerCallback = OnUpdate;

    public override void StartFight(Role attacker, FightBase fightBase)
    {
        _fightSacrificePets = (FightSacrificePets)fightBase;
        _fightSacrificePets.OnPetLinkDestroyed += OnPetLinkDestroyed;
        RepeatCall(0f, _schedulerCallback);
        // All bonds begin with the attack.
        for (int i = 0; i < _fightSacrificePets.PetLinks.Count; i++)
            OnPetLinkCreated(_fightSacrificePets.PetLinks[i]);
        EndWithLastLink();
    }

    public override void StopFight()
    {
        foreach (PetLinkView view in _petLinkViews)
        {
            EffectMediator.RemoveEffect(view.EffectView);
            view.Clear();
        }
        _petLinkViews.Clear();
        _viewPool.Clear();
        Leave();
    }

    private void OnPetLinkCreated(FightSacrificePets.PetLink petLink)
    {
        if (petLink.EffectId == 0)
        {
            Log.Warning("没有设置连线特效ID，请在技能参数中配置或在FightSacrificePetsView中设置DefaultLinkEffectId");
            return;
        }
        if (RoleMediator.GetRole(petLink.Pet.Id) is not { } pet || EffectMediator.AddEffect(Attacker, petLink.EffectId) is not { } effect)
            return;
        if (petLink.EffectId2 != 0)
            EffectMediator.AddEffect(pet, petLink.EffectId2);
        PetLinkView view = _viewPool.TryPop(out PetLinkView? free) ? free : new PetLinkView();
        view.Init(petLink, effect, Attacker, pet);
        _petLinkViews.Add(view);
    }

    private void OnPetLinkDestroyed(FightSacrificePets.PetLink petLink)
    {
        for (int i = 0; i < _petLinkViews.Count; i++)
        {
            PetLinkView view = _petLinkViews[i];
            if (view.PetLink != petLink)
                continue;
            EffectMediator.RemoveEffect(view.EffectView);
            _petLinkViews.RemoveAt(i);
            view.Clear();
            _viewPool.Push(view);
            break;
        }
        EndWithLastLink();
    }

    private void EndWithLastLink()
    {
        if (_petLinkViews.Count > 0)
            return;
        Leave();
        FightMediator.FightEnd(this);
    }

    private void Leave()
    {
        CancelCallback(_schedulerCallback);
        if (_fightSacrificePets != null)
            _fightSacrificePets.OnPetLinkDestroyed -= OnPetLinkDestroyed;
        _fightSacrificePets = null;
    }

    private void OnUpdate(float elapsed)
    {
        for (int i = 0; i < _petLinkViews.Count; i++)
            _petLinkViews[i].Update(elapsed);
    }
}
