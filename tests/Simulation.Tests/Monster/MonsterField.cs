using CSCommon.WildMonsterSpawner;

namespace Ombrel.Simulation.Tests.Monster;

/// <summary>
/// An open field of 60 x 40 with wild monsters of 100 hit points and 10 damage. Troops stand unless they fight; their
/// attack radius is 4.
/// </summary>
public sealed class MonsterField : IDisposable
{
    /// <summary>The kinds of monsters.</summary>
    public const int Common = 1;
    public const int Boss = 2;

    private readonly FightField _field;

    public MonsterField(string groups, params (string Table, string Rows)[] tables)
        : this(groups, MonsterRow(Common), "", tables)
    {
    }

    public MonsterField(string groups, string monsters, string skills, params (string Table, string Rows)[] tables) =>
        _field = new FightField(skills, [
            ("Monster", monsters + "\n" + MonsterRow(Boss, (12, "3"))), ("MonsterGroup", groups), ("Misc", "75|3000,2000|"), .. tables]);

    public TestGame Game => _field.Game;
    public FightField Fights => _field;
    public WildMonsterProxy Monsters => Game.Get<WildMonsterProxy>();
    public WildMonsterSpawnerProxy Spawner => Game.Get<WildMonsterSpawnerProxy>();
    public List<MonsterGroupData> Groups => Monsters.Manager.Groups;

    /// <summary>A group that stands at (20, 20), notices others from 8 away, attacks from 3 and walks 3 a second; its leader is alone.</summary>
    public static string Row(int id, params (int Column, string Text)[] cells) => With(
        $"{id}|0|0|20000,20000||0|0|3000|1000|0|1000,0,0,0||1000|0||1|0|||0|3000|5000|3000|8000|0|0", cells);

    public static string MonsterRow(int id, params (int Column, string Text)[] cells) => With(
        $"{id}|0|m|0|400|900,1200|450|500|1.4|1000|1000|100|0|0|0|{FightField.SoldierAttack}||||0,0|10000,100000|||0||0|m|0|10000|0||||||0|0|0", cells);

    public TroopData Troop(uint id, double x, int soldiers = 0) => _field.Troop(id, x, soldiers);

    /// <summary>The groups of a row, as a stage brings them.</summary>
    public MonsterGroupData Spawn(int id)
    {
        Spawner.AddMonsterGroup([id]);
        return Groups[^1];
    }

    public void Kill(RoleData role, RoleData? killer = null) => _field.Kill(role, killer);

    public void Kill(MonsterGroupData group)
    {
        foreach (RoleData monster in group.GetAllRoles().ToArray())
            Kill(monster);
    }

    public void Step(int frames = 1) => _field.Step(frames);

    public void Dispose() => _field.Dispose();

    private static string With(string row, (int Column, string Text)[] cells)
    {
        string[] all = row.Split('|');
        foreach ((int column, string text) in cells)
            all[column] = text;
        return string.Join('|', all);
    }
}
