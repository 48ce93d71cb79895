using Protocol;

namespace CSCommon.Stage;

/// <summary>
/// Line-up against line-up. The fallen side brings its next one, the survivor fights on with its wounds; who has none
/// left has lost. Every round has its own records of what the heroes did.
/// </summary>
public abstract class RoundBattleProxy<TConfig>(GameFacade facade) : AutoBattleProxy<TConfig>(facade)
    where TConfig : class, IBattleConfig
{
    private readonly HeroRecorder _statistics = new();

    protected int Round { get; private set; }
    protected int MyLineupIndex { get; private set; }
    protected int EnemyLineupIndex { get; private set; }

    protected bool EnemyTroopLives => EnemyTroops is [{ IsDead: false }, ..];

    protected virtual int EnemyLineupCount => LineupCount(1);

    public override void Clear()
    {
        base.Clear();
        _statistics.Clear();
        Round = MyLineupIndex = EnemyLineupIndex = 0;
    }

    protected override void TroopsCreated()
    {
        AddRecorder();
        RoundStarted();
        base.TroopsCreated();
    }

    /// <summary>Adds the round to the result. What the records gather later shows in its lists.</summary>
    protected abstract (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound();

    private bool IsOwn(RoleData unit) => MyTroops.Count > 0 && unit.Group == MyTroops[0];

    private void AddRecorder()
    {
        _statistics.Clear();
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
        {
            if (troop.FightsOn)
                _statistics.Add(troop);
        }
        (RepeatedField<CsArenaRecordHeros> self, RepeatedField<CsArenaRecordHeros> enemy) = AddRound();
        _statistics.FillProtocol(IsOwn, self, enemy);
    }

    /// <summary>Both troops stand ready.</summary>
    protected virtual void RoundStarted()
    {
    }

    protected override void EnterNextRound()
    {
        Round++;
        if (!ChangeLineups())
            return;
        AddRecorder();
        EnableAi();
        RoundStarted();
    }

    /// <returns>False when the round is decided without a fight.</returns>
    protected virtual bool ChangeLineups()
    {
        if (MyTroopLives)
        {
            RecoveryState(MyTroops[0], StageProxy.SpawnPointAt(0), NorthwardRotation);
            PrepareEnemyNextLineup();
            return true;
        }
        if (EnemyTroops.Count > 0)
            RecoveryState(EnemyTroops[0], StageProxy.SpawnPointAt(1), SouthwardRotation);
        PrepareMyNextLineup();
        return true;
    }

    protected void PrepareMyNextLineup()
    {
        RemoveTroops(MyTroops);
        MyTroops.Add(CreateLineup(0, ++MyLineupIndex));
    }

    protected void PrepareEnemyNextLineup()
    {
        RemoveTroops(EnemyTroops);
        if (CreateEnemyLineup(++EnemyLineupIndex) is { } troop)
            EnemyTroops.Add(troop);
    }

    protected virtual TroopData? CreateEnemyLineup(int lineup) => CreateLineup(1, lineup);

    private void RemoveTroops(List<TroopData> side)
    {
        foreach (TroopData troop in side)
        {
            if (TroopsProxy.Manager.HasTroop(troop))
                TroopsProxy.RemoveTroop(troop);
        }
        side.Clear();
    }

    /// <summary>Ends the battle when the fallen side has no other line-up; with both fallen it is mine that counts.</summary>
    protected void EndRound()
    {
        bool won = MyTroopLives;
        bool isLast = won ? EnemyLineupIndex >= EnemyLineupCount - 1 : MyLineupIndex >= LineupCount(0) - 1;
        if (isLast)
            GameOver(won);
        else
            WaitForNextRound();
    }

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage) => _statistics.TakeDamage(attacker, target, damage);

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage) => _statistics.TakeHurt(target, damage);

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp) => _statistics.TakeHeal(attacker, hp);
}
