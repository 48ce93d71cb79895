namespace CSCommon.CommanderSealDungeon;

/// <summary>One run: the squad, what stands in its way, and how far it gets.</summary>
public partial class DungeonFight(CommanderSealDungeonProxy proxy)
{
    private readonly RoleProxy _roleProxy = proxy.RetrieveProxy<RoleProxy>();
    private readonly StageProxy _stageProxy = proxy.RetrieveProxy<StageProxy>();
    private CommanderSealData _commanderSealData = null!;
    private GroupSealDef _curGroupSealDef = null!;
    private MapData _mapData = null!;
    private uint _mySoldierId;

    public enum FightState
    {
        None,

        /// <summary>The squad marches.</summary>
        Move,

        /// <summary>It charges, and then everybody fights for himself.</summary>
        Fight,
        FightEnd,

        /// <summary>Everybody goes back to his place.</summary>
        PreMove,

        /// <summary>It has won, and marches off the field.</summary>
        GameOver,
    }

    public List<Soldier> MySoldiers { get; } = [];

    private CommanderSealDungeonManager Manager => proxy.Manager;

    public void Init(CommanderSealDungeonProxy.Run run, GroupSealDef group, MapData mapData)
    {
        _commanderSealData = run.Data;
        _curGroupSealDef = group;
        _mapData = mapData;
        LayoutMySoldiers(group.SoldierNumber, true);
        _fightState = FightState.Move;
        _spawnList = Manager.GetCommanderSealSpawnData(run.MonsterGroup);
        StopMove();
    }

    /// <summary>The dead of the last frame go first, so that nobody is missed while the others are walked.</summary>
    public void EnterFrame(fix deltaTime)
    {
        SpawnSoldiers();
        DieMySoldiers();
        DieEnemySoldiers();
        UpdateBullets();
        if (MySoldiers.Count > 0)
            UpdateMySoldierAction(deltaTime);
        for (int i = 0; i < _enemySoldiers.Count; i++)
            _enemySoldiers[i].EnterFrame(this);
    }

    /// <summary>The battle is left: everybody goes.</summary>
    public void Clear()
    {
        foreach (EnemySoldier enemy in _enemySoldiers)
            RemoveUnit(enemy);
        _enemySoldiers.Clear();
        foreach (Soldier soldier in MySoldiers)
        {
            Manager.RemoveRole(soldier.SoldierData);
            proxy.DispatchEvent(MEventType.RemoveRoleFromMap, soldier.SoldierData);
        }
        MySoldiers.Clear();
        foreach (ArrowBullet arrow in _arrowBulletList)
            proxy.DispatchEvent(MEventType.RemoveBulletCommanderSealDungeon, arrow);
        _arrowBulletList.Clear();
    }

    private CommanderSealMonsterData? AddUnit(int serialNumber) => Manager.AddSoldierData(_mySoldierId++, serialNumber);
}
