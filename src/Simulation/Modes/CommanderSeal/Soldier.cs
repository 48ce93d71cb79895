namespace CSCommon.CommanderSealDungeon;

/// <summary>A soldier of the squad.</summary>
public class Soldier(CommanderSealMonsterData data, RoleProxy roleProxy)
{
    /// <summary>Who is after it, or whom it is after.</summary>
    protected Soldier? _target;

    public CommanderSealMonsterData SoldierData { get; } = data;

    /// <summary>It goes with the next frame.</summary>
    public bool IsDead { get; set; }

    /// <summary>What the unit covers on the ground.</summary>
    public RectFix Box
    {
        get
        {
            fix3 position = SoldierData.Position;
            fix width = SoldierData.Width, height = SoldierData.Height;
            return new RectFix(position.x - width / fix.Two, position.z - height / fix.Two, width, height);
        }
    }

    public void AutoFight(Soldier? target)
    {
        _target = target;
        if (target != null)
            FollowTarget();
        else
            StopMove();
    }

    /// <returns>Whether they touch.</returns>
    public bool FollowTarget()
    {
        fix3 way = _target!.SoldierData.Position - SoldierData.Position;
        fix reach = _target.SoldierData.Width / 5 + SoldierData.Width / 5;
        StopMove();
        if (way.lengthSquared < reach * reach)
            return true;
        roleProxy.MoveRoleByDirection(SoldierData, way.normalized);
        return false;
    }

    public void StopMove() => roleProxy.StopMove(SoldierData, false);

    public void Clear()
    {
        StopMove();
        _target = null;
    }
}
