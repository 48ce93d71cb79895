using ClientOnly.Movement;
using Motion;
using Ombrel.Kernal;

namespace ClientOnly.Recruit;

/// <summary>Soldiers and heroes that join a troop from elsewhere come flying.</summary>
public sealed class RecruitMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private readonly MotionMediator.MotionParams _motionParams = new();
    private readonly List<RecruitEffect> _recruitList = [];
    private readonly List<RecruitEffect> _recruitPool = [];
    private MotionMediator _motionMediator = null!;
    private EffectProxy _effectProxy = null!;
    private RoleMediator _roleMediator = null!;
    private EffectMediator _effectMediator = null!;

    public override void Start()
    {
        _motionMediator = RetrieveMediator<MotionMediator>()!;
        _effectProxy = RetrieveProxy<EffectProxy>();
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        _effectMediator = RetrieveMediator<EffectMediator>()!;
        AddEventListener(MEventType.AddRecruitEffect, OnAddRecruitEffect, 0);
        AddEventListener(MEventType.RemoveRecruitEffect, args => Remove(args.GetData<RoleData>()), 0);
        AddEventListener(MEventType.ExitScene, _ => ExitScene(), 0);
    }

    private void OnAddRecruitEffect(MEventArgs args)
    {
        MEventType.RecruitParamClass param = args.GetData<MEventType.RecruitParamClass>();
        if (param.Effect == 0 || CreateEffect(param.Effect) is not { } effect)
            return;
        _recruitList.Add(effect);
        effect.Init(param);
        effect.Enable();

        _motionParams.Clear();
        _motionParams.Source = effect;
        _motionParams.Destination = param.Destination;
        if (param.IsDefeatedSoldier)
        {
            _motionParams.Pattern = Pattern.Parabola;
            _motionParams.Wave = new(0.3f, 2f);
        }
        else
        {
            _motionParams.Pattern = param.Pattern ?? Pattern.Destination;
        }
        if (_motionParams.Pattern != Pattern.Destination)
            _motionParams.Duration = param.Duration;
        // The event's record is filled anew for the next flight.
        RoleData? soldier = param.IsDefeatedSoldier ? param.Role : null;
        _motionParams.EndCallback = _ => MoveEnd(effect, soldier);
        _motionMediator.Move(_motionParams);
    }

    private RecruitEffect? CreateEffect(int effectId)
    {
        int free = _recruitPool.FindIndex(effect => effect.Data.Id == effectId);
        if (free >= 0)
        {
            RecruitEffect used = _recruitPool[free];
            _recruitPool.RemoveAt(free);
            return used;
        }
        return _effectProxy.Manager.GetEffectConfig(effectId) is { } data ? new RecruitEffect(data, Layers[0]) : null;
    }

    private void MoveEnd(RecruitEffect effect, RoleData? soldier)
    {
        if (soldier != null)
        {
            _roleMediator.ShowRole(soldier);
            if (_roleMediator.GetRole(soldier.Id) is { } view)
                _effectMediator.AddEffect(view, Config.EffectSpawnDefeatedSoldier);
        }
        effect.Disable();
        if (_recruitList.Remove(effect))
            _recruitPool.Add(effect);
    }

    private void Remove(RoleData owner)
    {
        for (int i = _recruitList.Count - 1; i >= 0; i--)
        {
            RecruitEffect effect = _recruitList[i];
            if (effect.Owner != owner)
                continue;
            _recruitList.RemoveAt(i);
            effect.Disable();
            _motionMediator.Stop(effect);
            _recruitPool.Add(effect);
        }
    }

    private void ExitScene()
    {
        _motionParams.Clear();
        foreach (RecruitEffect effect in _recruitList)
        {
            _motionMediator.Stop(effect);
            effect.Destroy();
        }
        _recruitList.Clear();
        foreach (RecruitEffect effect in _recruitPool)
            effect.Destroy();
        _recruitPool.Clear();
    }
}
