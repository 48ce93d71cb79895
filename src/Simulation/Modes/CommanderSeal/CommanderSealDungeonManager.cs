namespace CSCommon.CommanderSealDungeon.Data;

/// <summary>The tables of the runs, and their units.</summary>
public class CommanderSealDungeonManager
{
    private readonly DesignTable<CommanderSealData> _commanderSealDataConfig =
        new("CommanderSealDef", CommanderSealData.Columns, cells => new CommanderSealData(cells));

    private readonly DesignTable<CommanderSealMonsterData> _commanderSealMonsterConfig =
        new("CommanderSealMonsterDef", CommanderSealMonsterData.Columns, cells => new CommanderSealMonsterData(cells));

    private readonly DesignTable<GroupSealDef> _groupSealDefConfig =
        new("GroupSealDef", GroupSealDef.Columns, cells => new GroupSealDef(cells));

    private readonly GroupedTable<CommanderSealSpawnData> _commanderSealSpawnConfig =
        new("CommanderSealSpawnDef", CommanderSealSpawnData.Columns, cells => new CommanderSealSpawnData(cells));

    private readonly List<CommanderSealMonsterData> _roleList = [];

    public CommanderSealData? GetCommanderSealDataData(int id) => _commanderSealDataConfig.Find(id, "CommanderSealDef: no row ");

    public GroupSealDef? GetGroupSealData(int id) => _groupSealDefConfig.Find(id, "GroupSealDef: no row ");

    /// <summary>The waves in the order in which they come.</summary>
    public List<CommanderSealSpawnData> GetCommanderSealSpawnData(int id) => _commanderSealSpawnConfig.Find(id, "CommanderSealSpawnDef: no row ") ?? [];

    public CommanderSealMonsterData? GetCommanderSealMonsterConfig(int id) => _commanderSealMonsterConfig.Get(id);

    public CommanderSealMonsterData? AddSoldierData(uint id, int serialNum)
    {
        CommanderSealMonsterData? unit = _commanderSealMonsterConfig.Find(serialNum, "CommanderSealMonsterDef: no row ")?.Clone();
        if (unit == null)
            return null;
        unit.Id = id;
        unit.Hp = unit.MaxHp;
        _roleList.Add(unit);
        return unit;
    }

    public void RemoveRole(CommanderSealMonsterData unit) => _roleList.Remove(unit);
}
