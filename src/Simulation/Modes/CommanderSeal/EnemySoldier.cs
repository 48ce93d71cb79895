namespace CSCommon.CommanderSealDungeon;

/// <summary>What stands in the squad's way: soldiers, gates and obstacles.</summary>
public class EnemySoldier(CommanderSealMonsterData data, RoleProxy roleProxy) : Soldier(data, roleProxy)
{
    /// <summary>The other gate of a choice.</summary>
    public EnemySoldier? GropEnemySoldier { get; set; }

    public bool IsSoldier => SoldierData.SoldierType == CommanderSealMonsterData.DataType.Solider;

    public void EnterFrame(DungeonFight fight)
    {
        fight.CollisionTest(this);
        if (!IsSoldier)
            return;
        if (_target is not { IsDead: false })
        {
            _target = fight.FindNearPlayer(this);
            if (_target == null)
            {
                StopMove();
                return;
            }
            fight.EnterFight();
        }
        FollowTarget();
    }
}
