using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Blows up once: when an enemy steps on it, or after a time. It spares the camp of who laid it.</summary>
public class BuildingMine : BuildingBase
{
    private const int TimePlace = 4;

    private readonly List<GroupData> _hitGroups = [];
    private FightProxy _fightProxy = null!;
    private fix _fuse;
    private bool _isDead;

    public override int ParamCount => TimePlace;

    /// <summary>The square of the blast's radius. The search for groups takes it for the radius itself.</summary>
    private fix DamageRange => Data.Params[0] * Data.Params[0];

    /// <summary>The damage is a share of the hit points.</summary>
    private bool IsPercentage => Data.Params[1] == fix.One;

    private fix DamageValue => Data.Params[2];

    private bool BombWhenCollision => Data.Params[3] == fix.Zero;

    private fix Time => Data.Params.Length == TimePlace + 1 ? Data.Params[TimePlace] : fix.Zero;

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _fightProxy = proxy.RetrieveProxy<FightProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _fuse = fix.Zero;
        _isDead = false;
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime) || _isDead)
            return true;
        if (BombWhenCollision)
            return false;
        _fuse += deltaTime;
        if (_fuse < Time)
            return false;
        TakeDamage(null);
        _isDead = true;
        return true;
    }

    protected override bool PrepareGroupEnter(GroupData group) =>
        BombWhenCollision && group is not MonsterGroupData && IsAnybodyCollision(group);

    protected override void GroupEnter(GroupData group)
    {
        if (TakeDamage(group))
            _isDead = true;
    }

    /// <summary>False when somebody of the owner's camp stepped on it.</summary>
    private bool TakeDamage(GroupData? trigger)
    {
        GroupData? attacker = GroupAdapter.GetGroup(OwnerId);
        if (trigger != null && attacker != null && trigger.Camp == attacker.Camp)
            return false;
        _hitGroups.Clear();
        if (GroupAdapter.QueryGroups(Position, DamageRange) is { } groups)
            _hitGroups.AddRange(groups);
        foreach (GroupData group in _hitGroups)
        {
            if (group is MonsterGroupData || (attacker != null && group.Camp == attacker.Camp))
                continue;
            TakeDamage(attacker, group.Followers);
            TakeDamage(attacker, group.Leaders);
        }
        Effects.AddEffect(trigger, Data.EffectForTroop, Position);
        return true;
    }

    private void TakeDamage(GroupData? attacker, List<RoleData> roles)
    {
        for (int i = roles.Count - 1; i >= 0; i--)
        {
            // One death may take others along.
            if (i >= roles.Count)
                continue;
            RoleData role = roles[i];
            if (role.Group is not { IsDead: false })
                return;
            if (role.IsDead || (role.Position - Position).lengthSquared > DamageRange)
                continue;
            fix damage = IsPercentage ? DamageValue * role.MaxHp : DamageValue;
            _fightProxy.Calculator.TakeDamage(
                FightCalculator.TakeDamageParams.CreateForSkill(role, damage, attacker?.MainLeader, false));
        }
    }
}
