using Protocol;

namespace CSCommon.Stage;

/// <summary>All line-ups of the player against all of one opponent. The result tells what every hero did.</summary>
public abstract class LineupBattleProxy(GameFacade facade) : AutoBattleProxy<DuelPlusProxy.DuelConfig>(facade)
{
    private readonly HeroRecorder _statistics = new();

    public int CameraSize => Current?.CameraSize ?? 0;

    /// <summary>How many each hero has at the start.</summary>
    protected virtual int Soldiers => Current!.InitialSoldiers;

    public override void Clear()
    {
        base.Clear();
        _statistics.Clear();
    }

    protected override void CreateTroops()
    {
        OrderParticipants();
        CreateLineups(MyTroops, 0, Config.BlueCamp, Soldiers, 0, NorthwardRotation);
        CreateEnemies();
        AddRecorder();
    }

    protected virtual void CreateEnemies() =>
        CreateLineups(EnemyTroops, 1, Config.RedCamp, Soldiers, FirstEnemySpawnPoint, SouthwardRotation);

    protected virtual void AddRecorder()
    {
        List<TroopData> troops = TroopsProxy.Manager.Troops;
        for (int i = 0; i < troops.Count; i++)
        {
            if (!troops[i].IsDead)
                _statistics.Add(troops[i], i, troops[i].StandardPower);
        }
        (RepeatedField<CsArenaRecordHeros> self, RepeatedField<CsArenaRecordHeros> enemy) = AddRound();
        _statistics.FillProtocol(unit => unit.Group?.Camp == Config.BlueCamp, self, enemy);
    }

    /// <summary>Both sides of the result's one round; what the records gather later shows there.</summary>
    protected abstract (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound();

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage) => _statistics.TakeDamage(attacker, target, damage);

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage) => _statistics.TakeHurt(target, damage);

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp) => _statistics.TakeHeal(attacker, hp);
}
