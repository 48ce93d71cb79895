namespace CSCommon.CommanderSealDungeon;

// Waves appear in front of the squad; it marches, charges, fights and regroups until it has won or is gone.
public partial class DungeonFight
{
    private static readonly fix SpawnDistance = 15;
    private static readonly fix RegroupShare = fix.FromRaw(2576980377);
    private static readonly fix FightSpeed = 2;

    private readonly List<Soldier> _tempDeadMyList = [];
    private List<CommanderSealSpawnData> _spawnList = [];
    private int _spawnIndex;
    private FightState _fightState;
    private fix3 _attackTargetPoint;
    private fix _preMoveElapse;
    private bool _isWon;

    /// <summary>The stars of a won run.</summary>
    public int GameOverStage { get; private set; }

    /// <summary>Everybody fights for himself.</summary>
    public bool IsAutoFight { get; private set; }

    /// <param name="type">1 for the enemies, else the squad.</param>
    public fix GetSoldierTotalHP(int type) => type == 1 ? GetEnemySoldierNum() : MySoldiers.Count;

    public void EnterFight() => _fightState = FightState.Fight;

    private void SpawnSoldiers()
    {
        bool isLast = _spawnIndex >= _spawnList.Count;
        if (!isLast && _spawnList[_spawnIndex].SpawnPoint.z - _offsetPos.z >= SpawnDistance)
            return;
        DropItemsLeftBehind();
        if (isLast)
            return;
        CommanderSealSpawnData wave = _spawnList[_spawnIndex];
        bool hasSoldiers = false;
        EnemySoldier? gate = null;
        foreach (CommanderSealSpawnData.FollowerData follower in wave.FollowerList)
        {
            if (SpawnEnemy(follower) is not { } enemy)
                continue;
            hasSoldiers |= enemy.IsSoldier;
            if (enemy.SoldierData.SoldierType != CommanderSealMonsterData.DataType.ObstacleNumber)
                continue;
            if (gate == null)
                gate = enemy;
            else
                (gate.GropEnemySoldier, enemy.GropEnemySoldier) = (enemy, gate);
        }
        if (hasSoldiers)
            TellEnemies(wave.SpawnPoint);
        if (_spawnIndex > 0)
            HostLuaBridge.UpdateCommanderSealProgress(_spawnIndex);
        _spawnIndex++;
    }

    private void TellEnemies(fix3 position) =>
        proxy.DispatchEvent(MEventType.ChangeEnemyPosCommanderSealDungeon, new EnemyPosNum(position, GetEnemySoldierNum()));

    private void UpdateMySoldierAction(fix deltaTime)
    {
        switch (_fightState)
        {
            case FightState.Move:
                UpdateShoot();
                Move(_moveSpeed, true);
                break;
            case FightState.Fight:
                UpdateShoot();
                if (IsAutoFight)
                    AutoFight();
                else
                    Charge();
                break;
            case FightState.FightEnd:
                LayoutMySoldiers(MySoldiers.Count, false);
                _fightState = FightState.PreMove;
                _preMoveElapse = fix.Zero;
                SetSpeed(SoldierSpeed);
                StopMove();
                break;
            case FightState.PreMove:
                Regroup(deltaTime);
                break;
            case FightState.GameOver:
                Move(_moveSpeed * (fix)4, true);
                if (_offsetPos.z > _mapData.Size.y - _offsetB + fix.Two)
                    Finish(GameOverStage);
                break;
        }
    }

    private void Charge()
    {
        if (_attackTargetPoint == fix3.zero)
        {
            if (FindNearEnemy() is not { } target)
            {
                _fightState = FightState.FightEnd;
                IsAutoFight = false;
                return;
            }
            _attackTargetPoint = target.SoldierData.Position;
        }
        fix3 way = _attackTargetPoint - _offsetPos;
        bool isThere = way.lengthSquared < fix.Half;
        if (!Move(way.normalized * MySoldiers[0].SoldierData.Speed, true) && !isThere)
            return;
        _attackTargetPoint = fix3.zero;
        _lastMeeting = _stageProxy.Time;
        IsAutoFight = true;
        SetSpeed(SoldierSpeed * fix.Two);
    }

    private void AutoFight()
    {
        foreach (Soldier soldier in MySoldiers)
        {
            soldier.SoldierData.Speed = FightSpeed;
            soldier.AutoFight(FindNearEnemy());
        }
        if (GetEnemySoldierNum() > 0)
            return;
        IsAutoFight = false;
        _fightState = FightState.FightEnd;
    }

    /// <summary>The middle marches on while everybody walks back to his place.</summary>
    private void Regroup(fix deltaTime)
    {
        Move(_moveSpeed, false);
        if (_preMoveElapse < fix.One)
        {
            foreach (Soldier soldier in MySoldiers)
            {
                CommanderSealMonsterData data = soldier.SoldierData;
                data.Position = fix3.Lerp(data.Position, data.Position1 + _offsetPos, RegroupShare);
            }
            _preMoveElapse += deltaTime;
            return;
        }
        _fightState = _isWon ? FightState.GameOver : FightState.Move;
        PlaceSoldiers();
    }

    private void SetSpeed(fix speed)
    {
        foreach (Soldier soldier in MySoldiers)
            soldier.SoldierData.Speed = speed;
    }

    // Nobody has arrows, but everybody draws the time of his next shot.
    private void UpdateShoot()
    {
        fix time = _stageProxy.Time;
        foreach (Soldier soldier in MySoldiers)
        {
            CommanderSealMonsterData data = soldier.SoldierData;
            if (time - data.LastShootTime >= data.ShootInterval)
                data.LastShootTime = proxy.Random.NextFix(time - fix.One, time + fix.One);
        }
    }

    private void ChangeMySoldiers(int effectType, int num)
    {
        int count = MySoldiers.Count;
        switch (effectType)
        {
            case 10:
                AddMySoldier(num);
                break;
            case 11:
                ReduceSoldier(num);
                break;
            case 12:
                AddMySoldier((num - 1) * count);
                break;
            case 13:
                ReduceSoldier(count - fixMath.ceilToInt((fix)count / num));
                break;
        }
    }

    private void AddMySoldier(int num)
    {
        LayoutMySoldiers(num + MySoldiers.Count, true);
        proxy.DispatchEvent(MEventType.ChangeSoldierNumCommanderSealDungeon, true);
    }

    private void ReduceSoldier(int num)
    {
        if (MySoldiers.Count == 0)
            return;
        for (int i = MySoldiers.Count - 1; i >= 0 && num > 0; i--)
        {
            if (MySoldiers[i].IsDead)
                continue;
            DieMySoldier(MySoldiers[i]);
            num--;
        }
        proxy.DispatchEvent(MEventType.ChangeSoldierNumCommanderSealDungeon, false);
    }

    private void DieMySoldier(Soldier soldier)
    {
        if (soldier.IsDead)
            return;
        soldier.IsDead = true;
        _tempDeadMyList.Add(soldier);
    }

    private void DieMySoldiers()
    {
        if (_tempDeadMyList.Count == 0)
            return;
        foreach (Soldier soldier in _tempDeadMyList)
        {
            MySoldiers.Remove(soldier);
            proxy.DispatchEvent(MEventType.RemoveRoleFromMap, soldier.SoldierData);
            soldier.Clear();
            Manager.RemoveRole(soldier.SoldierData);
        }
        _tempDeadMyList.Clear();
        if (Manager.GetCommanderSealMonsterConfig(_curGroupSealDef.SoldierID) is { } kind)
            ResetOriginOffset(kind);
        foreach (Soldier soldier in MySoldiers)
            Extend(soldier.SoldierData);
        CheckOver();
    }

    /// <summary>The run is lost without soldiers, and won without enemies after the last wave.</summary>
    private void CheckOver()
    {
        if (MySoldiers.Count == 0)
        {
            Finish(_spawnIndex > 1 ? GetLastStar() : 0);
            return;
        }
        if (_isWon || _spawnIndex == 0 || _spawnIndex < _spawnList.Count || GetEnemySoldierNum() > 0)
            return;
        _isWon = true;
        GameOverStage = _spawnList[^1].Stage;
        // Out of a fight the squad regroups first.
        if (_fightState == FightState.Move)
            _fightState = FightState.GameOver;
    }

    /// <summary>The last two waves don't count.</summary>
    private int GetLastStar()
    {
        for (int i = _spawnIndex - 3; i >= 0; i--)
        {
            if (_spawnList[i].Stage >= 1)
                return _spawnList[i].Stage;
        }
        return 0;
    }

    private void Finish(int stage)
    {
        StopMove();
        proxy.CheckDungeonPass(stage, MySoldiers.Count);
    }
}
