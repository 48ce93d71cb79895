namespace CSCommon.CommanderSealDungeon;

// Enemies, gates and obstacles, and what happens when the squad runs into them.
public partial class DungeonFight
{
    private static readonly fix ArrowReach = 12;
    private static readonly fix LongestQuiet = 3;

    private readonly List<EnemySoldier> _enemySoldiers = [];
    private readonly List<EnemySoldier> _tempDeadEnemyList = [];
    private readonly List<EnemySoldier> _tempDeadItemList = [];
    private readonly List<ArrowBullet> _arrowBulletList = [];

    private fix _lastMeeting;

    /// <summary>
    /// In a melee soldiers may leave the ground where the squad is looked for, and stand before their enemies for ever. From
    /// then on they are looked for everywhere, until the melee ends.
    /// </summary>
    private bool IsStuck => IsAutoFight && _stageProxy.Time - _lastMeeting > LongestQuiet;

    private int GetEnemySoldierNum()
    {
        int count = 0;
        foreach (EnemySoldier enemy in _enemySoldiers)
            count += enemy.IsSoldier ? 1 : 0;
        return count;
    }

    private EnemySoldier? SpawnEnemy(CommanderSealSpawnData.FollowerData follower)
    {
        if (AddUnit(follower.Id) is not { } data)
            return null;
        data.Position = follower.Point;
        data.Rotation = -fixMath.PiOver2;
        var enemy = new EnemySoldier(data, _roleProxy);
        if (enemy.IsSoldier)
        {
            data.Speed = FightSpeed;
            proxy.DispatchEvent(MEventType.AddRoleToMap, data);
            proxy.RogueHooks.OnRoleAddedToMap?.Invoke(data);
        }
        else if (data.SoldierType is CommanderSealMonsterData.DataType.ObstacleNumber or CommanderSealMonsterData.DataType.ObstacleNoHp)
        {
            proxy.DispatchEvent(MEventType.AddCommanderSealDungeonItem, data);
        }
        _enemySoldiers.Add(enemy);
        return enemy;
    }

    /// <summary>Whom an enemy goes for. On the march only those beside the squad take notice.</summary>
    public Soldier? FindNearPlayer(EnemySoldier attacker)
    {
        if (MySoldiers.Count == 0)
            return null;
        fix z = attacker.SoldierData.Position.z;
        if (_fightState != FightState.Fight
            && (z >= _offsetPos.z + _offsetT + fix.Two || z <= _offsetPos.z + _offsetB - fix.Two))
        {
            return null;
        }
        return MySoldiers[proxy.Random.NextInt(0, MySoldiers.Count)];
    }

    private EnemySoldier? FindNearEnemy()
    {
        foreach (EnemySoldier enemy in _enemySoldiers)
        {
            if (enemy is { IsSoldier: true, IsDead: false })
                return enemy;
        }
        return null;
    }

    /// <summary>A unit meets one soldier a frame at most.</summary>
    public void CollisionTest(EnemySoldier unit)
    {
        if (MySoldiers.Count == 0)
            return;
        RectFix box = unit.Box;
        fix width = _offsetR - _offsetL;
        var squad = new RectFix(_offsetPos.x - width / fix.Two, _offsetPos.z - width, width, width * fix.Two);
        if (!(IsStuck && unit.IsSoldier) && !box.Overlaps(squad))
        {
            LeaveBehind(unit);
            return;
        }
        foreach (Soldier soldier in MySoldiers)
        {
            if (soldier.IsDead || !soldier.Box.Overlaps(box))
                continue;
            Meet(soldier, unit);
            return;
        }
    }

    private void Meet(Soldier soldier, EnemySoldier unit)
    {
        if (!IsStuck)
            _lastMeeting = _stageProxy.Time;
        switch (unit.SoldierData.SoldierType)
        {
            case CommanderSealMonsterData.DataType.Solider or CommanderSealMonsterData.DataType.Hero:
                Clash(soldier.SoldierData, unit.SoldierData);
                if (unit.SoldierData.IsDead)
                    Die(unit);
                if (soldier.SoldierData.IsDead)
                    DieMySoldier(soldier);
                break;
            case CommanderSealMonsterData.DataType.ObstacleNumber:
                if (unit.IsDead || unit.GropEnemySoldier is { IsDead: true })
                    break;
                Die(unit);
                // The other gate does nothing any more, and goes when it is left behind.
                if (unit.GropEnemySoldier != null)
                    unit.GropEnemySoldier.IsDead = true;
                ChangeMySoldiers(unit.SoldierData.Effect, unit.SoldierData.EffectCount);
                break;
            case CommanderSealMonsterData.DataType.ObstacleNoHp:
                soldier.SoldierData.Hp = fix.Zero;
                DieMySoldier(soldier);
                break;
        }
    }

    /// <summary>Both lose what the stronger has more; equals both fall.</summary>
    private static void Clash(CommanderSealMonsterData mine, CommanderSealMonsterData enemy)
    {
        fix difference = fix.Abs(mine.Hp - enemy.Hp);
        if (difference == fix.Zero)
            difference = mine.Hp;
        enemy.Hp -= difference;
        mine.Hp -= difference;
    }

    private void Die(EnemySoldier unit)
    {
        if (_tempDeadEnemyList.Contains(unit))
            return;
        unit.IsDead = true;
        _tempDeadEnemyList.Add(unit);
    }

    private void LeaveBehind(EnemySoldier unit)
    {
        fix line = _offsetPos.z - _offsetR - (fix)5 / 2;
        if (unit.SoldierData.Position.z >= line)
        {
            if (unit.IsSoldier)
                TestBullets(unit);
            return;
        }
        if (unit.IsSoldier || _tempDeadItemList.Contains(unit))
            return;
        unit.IsDead = true;
        _tempDeadItemList.Add(unit);
    }

    private void DieEnemySoldiers()
    {
        if (_tempDeadEnemyList.Count == 0)
            return;
        foreach (EnemySoldier enemy in _tempDeadEnemyList)
        {
            _enemySoldiers.Remove(enemy);
            _tempDeadItemList.Remove(enemy);
            RemoveUnit(enemy);
        }
        _tempDeadEnemyList.Clear();
        TellEnemies(fix3.zero);
        if (GetEnemySoldierNum() == 0)
            CheckOver();
    }

    private void DropItemsLeftBehind()
    {
        foreach (EnemySoldier item in _tempDeadItemList)
        {
            _enemySoldiers.Remove(item);
            RemoveUnit(item);
        }
        _tempDeadItemList.Clear();
    }

    private void RemoveUnit(EnemySoldier unit)
    {
        proxy.DispatchEvent(unit.IsSoldier ? MEventType.RemoveRoleFromMap : MEventType.RemoveCommanderSealDungeonItem, unit.SoldierData);
        unit.Clear();
        Manager.RemoveRole(unit.SoldierData);
    }

    // ---- arrows, of which nobody shoots any yet

    private void UpdateBullets()
    {
        for (int i = _arrowBulletList.Count - 1; i >= 0; i--)
        {
            ArrowBullet arrow = _arrowBulletList[i];
            arrow.Position += new fix3(fix.Zero, fix.Zero, fix.One);
            if (arrow.Position.z - arrow.SPosition.z > ArrowReach)
                RemoveArrow(arrow);
        }
    }

    private void RemoveArrow(ArrowBullet arrow)
    {
        _arrowBulletList.Remove(arrow);
        proxy.DispatchEvent(MEventType.RemoveBulletCommanderSealDungeon, arrow);
    }

    private void TestBullets(EnemySoldier unit)
    {
        RectFix box = unit.Box;
        for (int i = _arrowBulletList.Count - 1; i >= 0; i--)
        {
            ArrowBullet arrow = _arrowBulletList[i];
            fix3 position = arrow.Position;
            var area = new RectFix(position.x - arrow.Height * fix.Half, position.z - arrow.Width * fix.Half, arrow.Height, arrow.Width);
            if (!area.Overlaps(box))
                continue;
            RemoveArrow(arrow);
            unit.SoldierData.Hp -= arrow.Attack;
            if (unit.SoldierData.IsDead)
                Die(unit);
            proxy.DispatchEvent(MEventType.ArrowBulletKillCommanderSealDungeon, unit.SoldierData);
        }
    }
}
