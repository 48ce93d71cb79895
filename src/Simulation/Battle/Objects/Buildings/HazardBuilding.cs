using CSCommon.Building.Data;
using BoxData = CSCommon.Box.Data.BoxData;

namespace CSCommon.Building.Category;

/// <summary>A place that hurts, and where a treasure box lies now and then.</summary>
public abstract class HazardBuilding : BuildingBase
{
    private BoxProxy _boxProxy = null!;
    private fix _spawnDropTime;

    protected FightProxy Fight { get; private set; } = null!;

    /// <summary>The box that it has left on its spot.</summary>
    public BoxData? Box { get; private set; }

    /// <summary>The place of the drop's numbers in the row: least and most seconds in between, and the boxes' timeline.</summary>
    protected abstract int DropPlace { get; }

    /// <summary>A box leaps out.</summary>
    protected virtual bool PopsUp => false;

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _boxProxy = proxy.RetrieveProxy<BoxProxy>();
        Fight = proxy.RetrieveProxy<FightProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        Box = null;
        _spawnDropTime = fix.Zero;
    }

    /// <summary>A box goes with its building.</summary>
    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
        {
            _boxProxy.RemoveBox(Box);
            return true;
        }
        SpawnBox(deltaTime);
        return false;
    }

    private void SpawnBox(fix deltaTime)
    {
        if (Box != null || Data.Params.Length != DropPlace + 3)
            return;
        int dropId = fix.FloorToInt(Data.Params[DropPlace + 2]);
        if (dropId == 0)
            return;
        _spawnDropTime -= deltaTime;
        if (_spawnDropTime > fix.Zero)
            return;
        _spawnDropTime = _boxProxy.Random.NextFix(Data.Params[DropPlace], Data.Params[DropPlace + 1]);
        Box = _boxProxy.AddBox(dropId, Position, PopsUp);
    }

    /// <summary>Forgets its box; false when it was another's.</summary>
    public bool RemoveBox(BoxData box)
    {
        if (Box != box)
            return false;
        Box = null;
        return true;
    }

    /// <summary>Whether somebody else stands inside.</summary>
    public bool HasGroup(GroupData? ignore) =>
        NearbyGroup.Count > 1 || (NearbyGroup.Count == 1 && (ignore == null || NearbyGroup[0] != ignore));

    /// <summary>Hurts the followers, and the leaders only when there are none.</summary>
    /// <param name="share">Of each unit's hit points.</param>
    protected void TakeDamage(GroupData group, fix share, FightCalculator.DamageType type)
    {
        List<RoleData> roles = group.Followers.Count > 0 ? group.Followers : group.Leaders;
        for (int i = roles.Count - 1; i >= 0; i--)
        {
            // One death may take others along.
            if (i < roles.Count && !roles[i].IsDead)
            {
                Fight.Calculator.TakeDamage(
                    FightCalculator.TakeDamageParams.CreateDamage(roles[i], roles[i].MaxHp * share, null).WithDamageType(type));
            }
        }
    }
}
