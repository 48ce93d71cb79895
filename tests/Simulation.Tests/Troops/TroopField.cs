namespace Ombrel.Simulation.Tests.Troops;

/// <summary>
/// An open field of 60 x 40 on which a battle runs. Heroes are 1 x 1, soldiers 0.8 long and 1 wide; three soldiers stand
/// side by side. Troops move at 4 and attack from 4 away.
/// </summary>
public sealed class TroopField : IDisposable
{
    // The sample table's rows, all with one spacing.
    private static readonly int[] Sizes = [5, 10, 20, 30, 40, 60, 100, 150];

    private readonly int _attributes;

    public TroopField(params (string Table, string Rows)[] tables) : this(3, tables)
    {
    }

    public TroopField(int sideBySide, params (string Table, string Rows)[] tables)
    {
        Game = new TestGame([
            ("HeroItemDef", "9001|h|1|500|1000,1000|500|1|1000|100|1|0|0|0|0|0|0|0|0|0|\n9002|h|1|500|1000,1000|500|1|1000|100|1|0|0|0|0|0|0|0|0|0|"),
            ("SoliderItemDef", "9101|100|s|1|0|350|800,1000|400|1|1000|0|0|0|0|0||1000|8000\n9102|300|s|1|0|350|800,1000|400|1|1000|0|0|0|0|0||1000|8000"),
            ("Formation", string.Join('\n', Sizes.Select(size => FormationRow(size, sideBySide)))),
            .. tables,
        ]);
        Game.Facade.LogicFrame.SetRandomSeed(1);
        _attributes = Game.Get<RoleProxy>().Manager.SaveCsAttribute(
            [new CsAttrAtom { Id = (int)Properties.Property.MaxHp, Value = 100 }, new CsAttrAtom { Id = (int)Properties.Property.Damage, Value = 10 }]);
        Game.Get<MapProxy>().Manager.SetCurrentMapData(
            new MapData(new(["1", "m", "60000,40000", "1000", "", "0,0", "0", "0", "", "10000,10000", "", "", "", ""]), null));
        Groups.UpdateMapSize(new fix2(60, 40));
        Game.Get<GameStateProxy>().IsFinished = false;
    }

    public static string FormationRow(int size, int sideBySide) =>
        $"{size}|{sideBySide}|1000|1000|500|300|300|500|3000|4000|8000|3000|10000|15000|12000|1000|10000|10|4000|3000|4000";

    public TestGame Game { get; }
    public TroopsProxy Troops => Game.Get<TroopsProxy>();
    public GroupAdapterProxy Groups => Game.Get<GroupAdapterProxy>();
    public StageProxy Stage => Game.Get<StageProxy>();

    /// <summary>A troop that faces +x, its members in their places.</summary>
    public TroopData Troop(uint id, int camp, fix3 point, int soldiers, int heroes = 1)
    {
        TroopData troop = Troops.AddTroop(false, id, "t" + id, null, null, camp, point, fix.Zero);
        for (int i = 0; i < heroes; i++)
            Troops.AddHero(troop, 9001 + i, _attributes, 1, 1, i, 9101 + i, 1, _attributes, null, 0, null, null);
        for (int i = 0; i < soldiers; i++)
            Soldier(troop);
        Groups.SyncPositionAndRotation(troop);
        return troop;
    }

    public SoldierData Soldier(TroopData troop, int type = 9101) =>
        Troops.AddSoldier(troop, _attributes, type, 1, troop.Position, fix.Zero)!;

    public void Dispose() => Game.Dispose();

    public static fix3 At(double x, double z) => new((fix)x, fix.Zero, (fix)z);

    /// <summary>Thousandths that are no whole 2^-32 leave a tiny difference.</summary>
    public static void Near(double x, double z, fix3 actual)
    {
        Assert.Equal(x, actual.x, 1e-6);
        Assert.Equal(z, actual.z, 1e-6);
    }
}
