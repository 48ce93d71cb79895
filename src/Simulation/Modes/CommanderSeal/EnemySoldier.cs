namespace CSCommon.CommanderSealDungeon;

/// <summary>What stands in the squad's way: soldiers, gates and obstacles.</summary>
public class EnemySoldier : Soldier
{
    /// <summary>The other gate of a choice.</summary>
    public EnemySoldier? GropEnemySoldier { get; set; }

    public bool IsSoldier => SoldierData.SoldierType == CommanderSealMonsterData.DataType.Solider;

    public override void Init(CommanderSealMonsterData data, RoleProxy roleProxy)
    {
        base.Init(data, roleProxy);
        GropEnemySoldier = null;
    }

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
