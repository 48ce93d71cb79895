using Protocol;

namespace CSCommon.TroopsAI;

/// <summary>Thinks for the robots, and for players' troops on automatic play.</summary>
public partial class TroopsAIProxy(GameFacade facade) : Proxy(facade)
{
    // By troop id, rising: the order in which they think.
    private readonly List<TroopBehaviour> _behaviours = [];
    private SkillProxy _skillProxy = null!;
    private StageProxy _stageProxy = null!;
    private SafeAreaProxy _safeAreaProxy = null!;

    public TroopsAIManager Manager { get; } = new();

    public override void Start()
    {
        _skillProxy = RetrieveProxy<SkillProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
    }

    public override void Clear()
    {
        _behaviours.Clear();
        Manager.Clear();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished || _stageProxy.Time < _stageProxy.Mode.RobotAwake)
            return;
        for (int i = 0; i < _behaviours.Count; i++)
            _behaviours[i].Update(deltaTime);
    }

    /// <summary>A troop keeps the first AI that it is given.</summary>
    public void AddAI(TroopData troop, int aiId)
    {
        int place = PlaceOf(troop);
        if (aiId == 0 || place >= 0 || Manager.GetAIConfig(aiId) is not { } config)
            return;
        troop.IsControlByAI = true;
        TroopBehaviour behaviour = new(this);
        behaviour.Init(troop, config);
        _behaviours.Insert(~place, behaviour);
    }

    public void RemoveAI(TroopData troop)
    {
        int place = PlaceOf(troop);
        if (place < 0)
            return;
        TroopBehaviour behaviour = _behaviours[place];
        troop.IsControlByAI = false;
        behaviour.Stop();
        _behaviours.RemoveAt(place);
    }

    /// <summary>Holds a troop back, or lets it go.</summary>
    public void PauseAI(TroopData troop, bool pause)
    {
        if (BehaviourOf(troop) is { } behaviour)
            behaviour.Pause = pause;
    }

    /// <summary>Turns a troop that an AI leads on a group.</summary>
    public void SelectTarget(TroopData troop, GroupData target) => BehaviourOf(troop)?.SelectTarget(target);

    /// <summary>A unit was hit: its troop may strike back, and the teammates of both sides may join in.</summary>
    public void HitTroop(TroopData? attacker, RoleData target)
    {
        if (attacker == null || target.Group is not TroopData { IsDead: false } troop || attacker.Target != troop
            || BehaviourOf(troop) is not { } behaviour)
        {
            return;
        }
        if (!attacker.IsStealth)
        {
            behaviour.SomeBodyHitMe(attacker, target);
            for (int i = 0; i < troop.Teammate.Count; i++)
                BehaviourOf(troop.Teammate[i])?.SomeBodyHitTeammate(attacker);
        }
        for (int i = 0; i < attacker.Teammate.Count; i++)
            BehaviourOf(attacker.Teammate[i])?.TeammateHitSomeBody(troop);
    }

    private TroopBehaviour? BehaviourOf(TroopData troop)
    {
        int place = PlaceOf(troop);
        return place < 0 ? null : _behaviours[place];
    }

    /// <returns>The complement of the place where it belongs for a troop without an AI.</returns>
    private int PlaceOf(TroopData troop)
    {
        int low = 0;
        int high = _behaviours.Count - 1;
        while (low <= high)
        {
            int middle = (low + high) / 2;
            uint id = _behaviours[middle].Owner!.Id;
            if (id == troop.Id)
                return middle;
            if (id < troop.Id)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return ~low;
    }
}
