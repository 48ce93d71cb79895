/*
 * Runs the life of a prop from its leap out of the body to its effect. PopupProp starts the leap,
 * and PopupDone then either lays the prop down for anybody or lets MoveToOwner send it after its
 * owner. EnterFrame checks the props that lie there and sends each to the first group that touches
 * it. At the end of the flight MoveEnd removes the prop, eats it or puts it into a slot. Start
 * must run first, because it fetches the other proxies and reads the flight values.
 */
using Protocol;

namespace CSCommon.Prop;

/// <summary>Props fall when units die, fly to their owner or lie about, and do something for whoever gets them.</summary>
public partial class PropProxy(GameFacade facade) : Proxy(facade)
{
    private const int EffectConfig = 38;
    private const int ExpGradeConfig = 43;
    private const int DamageKeepConfig = 76;

    /// <summary>
    /// One object serves all leaps and chases, so it is cleared and filled anew before each move.
    /// </summary>
    private readonly MotionProxy.MotionParams _motionParams = new();
    private readonly List<PropData> _propList = [];
    private PropManager? _manager;
    /// <summary>
    /// Built from null, it has only zeros until Start reads the real values.
    /// </summary>
    private PropFlight _flight = new(null);

    /// <summary>The lowest season grade at which defeated troops leave experience.</summary>
    private int _dropExpGrade;

    /// <summary>How long after its last hit an attacker still has a share.</summary>
    private fix _damageKeepTime;

    private MotionProxy _motionProxy = null!;
    private BuffProxy _buffProxy = null!;
    private SoldierSpawnerProxy _soldierSpawner = null!;
    private SkillProxy _skillProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private StageProxy _stageProxy = null!;
    private FightProxy _fightProxy = null!;
    private BuildingProxy _buildingProxy = null!;
    private EffectProxy _effectProxy = null!;
    private RogueProxy _rogueProxy = null!;

    /// <summary>The props that lie on the map for anybody.</summary>
    public List<PropData> PropList => _propList;

    /// <summary>
    /// Made on first use, which is when the configuration tables are read. Clear empties it but
    /// keeps the object, so the tables are not read again.
    /// </summary>
    public PropManager Manager => _manager ??= new PropManager();

    public override void Start()
    {
        _motionProxy = RetrieveProxy<MotionProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
        _soldierSpawner = RetrieveProxy<SoldierSpawnerProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _fightProxy = RetrieveProxy<FightProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
        _rogueProxy = RetrieveProxy<RogueProxy>();
        MiscConfig.Get(EffectConfig, out fix[]? flight);
        _flight = new PropFlight(flight);
        MiscConfig.Get(ExpGradeConfig, 0, out _dropExpGrade);
        MiscConfig.Get(DamageKeepConfig, 0, out _damageKeepTime);
    }

    public override void Clear()
    {
        _motionParams.Clear();
        _propList.Clear();
        _manager?.Clear();
        _shareWeight.Clear();
        _tmpList.Clear();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        // Backwards, so that RemoveAt does not shift a prop that is still to be checked.
        for (int i = _propList.Count - 1; i >= 0; i--)
        {
            if (IsTaken(_propList[i]))
                _propList.RemoveAt(i);
        }
    }

    /// <summary>By the first group that touches it.</summary>
    private bool IsTaken(PropData prop)
    {
        // In a mode with holes only they take props, and troops do not. If several groups touch a
        // prop, the order of this list decides.
        IReadOnlyList<GroupData> groups = _stageProxy.Mode.Holes ?? _troopsProxy.Manager.Troops;
        for (int i = 0; i < groups.Count; i++)
        {
            if (CollisionTest(groups[i], prop))
                return true;
        }
        return false;
    }

    private bool CollisionTest(GroupData group, PropData prop)
    {
        // A group with full slots leaves manual props lying. Distances are compared squared, which
        // saves a root.
        if (group.IsDead || (prop.Drop.Manual && Manager.IsShortcutFull(group))
            || (prop.Position - group.Position).lengthSquared > group.PickUpRadiusSq)
        {
            return false;
        }
        prop.Owner = group;
        MoveToOwner(prop);
        return true;
    }

    /// <summary>A new prop leaps out of the body.</summary>
    private void PopupProp(PropData prop)
    {
        _flight.Popup(this, _motionParams, prop);
        _motionParams.EndCallback = PopupDone;
        Fly();
    }

    private void Fly()
    {
        _motionProxy.Move(_motionParams);
        DispatchEvent(MEventType.MoveProp, _motionParams);
    }

    private void PopupDone(bool success, IMovable movable)
    {
        if (!success || movable is not PropData prop)
            return;
        bool isRefused = prop.Drop.Manual && prop.Owner != null && Manager.IsShortcutFull(prop.Owner);
        // Loot lies down even if its owner is alive, so the killer has to fetch it like anybody
        // else. A manual prop does so only when its owner has no free slot.
        if (isRefused || prop.Drop.LootsType != DropData.LootsEnum.None)
            LayDown(prop);
        else
            MoveToOwner(prop);
    }

    private void LayDown(PropData prop)
    {
        // No owner means free for all, and the list holds only such props. CollisionTest sets a
        // new owner when it is taken.
        prop.Owner = null;
        _propList.Add(prop);
    }

    private void MoveToOwner(PropData prop)
    {
        // The owner may have died during the leap; MoveEnd then removes the prop.
        if (prop.Owner!.IsDead)
        {
            MoveEnd(false, prop);
            return;
        }
        _motionParams.Clear();
        _motionParams.Delay = _flight.Delay;
        _motionParams.Source = prop;
        _motionParams.Pattern = Pattern.Chase;
        _motionParams.Target = prop.Owner;
        _motionParams.Acceleration = _flight.Acceleration;
        _motionParams.EndCallback = MoveEnd;
        Fly();
    }

    private void MoveEnd(bool success, IMovable movable)
    {
        var prop = (PropData)movable;
        // The success flag is not looked at: whether the owner lives and the game still runs
        // decides.
        if (prop.Owner is not { IsDead: false } || GameState.IsFinished)
            RemoveProp(prop);
        else if (UseImmediate(prop))
            EatProp(prop);
        else
            AddToShortcut(prop);
    }

    private void RemoveProp(PropData prop) => DispatchEvent(MEventType.RemoveProp, prop);

    /// <summary>Players keep what can be kept; an AI uses what helps it now.</summary>
    private static bool UseImmediate(PropData prop)
    {
        if (!prop.Drop.Manual)
            return true;
        if (prop.Owner is not TroopData { IsControlByAI: true } owner)
            return false;
        DropData.UsageEnum usage = prop.Drop.Usage;
        if (usage == DropData.UsageEnum.Immediate || (usage == DropData.UsageEnum.Poison && owner.IsStayPoison))
            return true;
        // Out of a fight, a chosen target means a chase or an escape, and only props for that help
        // now.
        if (!owner.IsAttacking)
            return owner.Target != null && usage == DropData.UsageEnum.ChasingOrEscape;
        // A prop against monsters is used while attacking a monster, but goes into a slot while
        // attacking a troop. A missing target matches neither kind.
        return usage switch
        {
            DropData.UsageEnum.Fighting => true,
            DropData.UsageEnum.AttackTroop => owner.Target is { Type: GroupData.TypeEnum.Troop },
            DropData.UsageEnum.AttackMonster => owner.Target is { Type: GroupData.TypeEnum.Monster },
            _ => false,
        };
    }

    private void AddToShortcut(PropData prop)
    {
        // The slots may have filled up during the flight; the prop then lies down again for
        // anybody.
        if (!Manager.AddToShortcut(prop, out int slotIndex))
        {
            LayDown(prop);
            return;
        }
        // Takes the prop off the map only; its kind stays in the slot.
        RemoveProp(prop);
        HostLuaBridge.AddPropToShortcut(prop.Owner!.Id, slotIndex, prop.Drop.Id);
    }

    private void EatProp(PropData prop)
    {
        DoPropImpact(prop.Owner!, prop.Drop, prop.Position, prop.ShareWeight);
        // The prop has its own effect first, even if it is then used up by a recipe.
        if (Manager.AddToBag(prop) is { } recipe)
            EatCombinedProp(prop, recipe);
        RemoveProp(prop);
    }

    private void EatCombinedProp(PropData eaten, PropCombineData recipe)
    {
        DropData? drop = Manager.GetDropData(recipe.GetNewProp(Random.Random01()));
        // A recipe that yields nothing ends here, with its ingredients already gone from the bag.
        if (Manager.AddProp(_stageProxy.AllocMemoryId(), eaten.Position, drop) is not { } prop)
            return;
        prop.Owner = eaten.Owner;
        Manager.AddToBag(prop);
        // The new prop never appears on the map. It works at once where the last ingredient was
        // eaten, and without weights its experience goes to the owner alone.
        DoPropImpact(prop.Owner!, prop.Drop, eaten.Position, null);
    }

    /// <summary>Uses the prop in a shortcut slot of the group.</summary>
    public void UseShortcut(GroupData group, int slotIndex)
    {
        if (Manager.GetShortcutProp(group, slotIndex) is not { } drop)
            return;
        // With no position a pet appears near the troop, and with no weights experience is not
        // shared.
        DoPropImpact(group, drop, fix3.zero, null);
        HostLuaBridge.RemovePropFromShortcut(group.Id, slotIndex, drop.Id);
        // Only for the observed group, and not when the fight runs by itself.
        if (group.IsObserved && !_stageProxy.AutoFight)
            _effectProxy.Vibrate(_skillProxy.VibrateParams[0], _skillProxy.VibrateParams[1]);
        Manager.RemoveShortcutProp(group, slotIndex);
    }

    /// <summary>Uses the first prop of that usage from the group's slots.</summary>
    public void UseShortcut(GroupData group, DropData.UsageEnum usage)
    {
        if (Manager.GetShortcutProp(group, usage, out int slotIndex))
            UseShortcut(group, slotIndex);
    }
}
