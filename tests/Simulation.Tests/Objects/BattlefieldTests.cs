using CSCommon.Box;
using CSCommon.Building;
using CSCommon.Building.Category;
using CSCommon.Building.Data;
using CSCommon.Prop;
using CSCommon.SafeArea;
using CSCommon.SoldierSpawner;
using Ombrel.Simulation.Tests.Monster;

namespace Ombrel.Simulation.Tests.Objects;

/// <summary>Troops on an open field with free soldiers, props, boxes and buildings, their rows as short as the tables allow.</summary>
public sealed class BattlefieldTests : IDisposable
{
    private const string Drops = """
        1|Exp|1|0|1|0|0|0|0||0||0|0|0,0|10|0|0|0||0|0|0
        2|Kept|1|0|0|1|0|0|4||0||0|0|0,0|0|0|0|0||0|0|0
        3|Kept|1|0|0|1|0|0|1||0||0|0|0,0|0|0|0|0||0|0|0
        5|Piece|1|1|0|0|1|0|0||0||0|0|0,0|0|0|0|0||0|0|0
        6|Piece|1|1|0|0|1|0|0||0||0|0|0,0|0|0|0|0||0|0|0
        7|Whole|1|1|0|0|1|0|0||0||0|0|0,0|0|0|0|0||0|0|0
        8|Soldiers|1|0|1|0|0|0|0||0|10,10|0|0|0,0|0|0|0|0||0|0|0
        9|Laid|1|0|0|0|0|0|0||0||0|0|0,0|0|0|0|31||0|0|0
        10|Coin|1|0|0|0|0|1|0||0||0|0|0,0|0|0|0|0||0|0|0
        """;

    private static readonly (string, string)[] Tables =
    [
        ("Misc", "1|9101000\n2|800,1500,1000,12000\n12|1500,1500\n14|12000,500,5000\n15|5000,1000,0\n38|0,0,500,500,1000,100,8000,20000\n76|3000\n97|3000\n102|1000,10000,2000\n149|5000,10000\n206|200000,200000,200000\n208|5000000"),
        ("SafeArea", "9|0|0|10000,0|0"),
        ("SoldierConverter", "0|10|2|500\n10|20|4|1000"),
        ("DropProp", Drops),
        ("PropCombine", "5,6|3|1000,7000"),
        ("Box", "1|b"),
        ("BoxItem", "1|5|0|10|0|0\n1|6|0|10|5|3"),
        ("BoxSpawner", "1|0|0|2,4|0|20000,5000,25000,5000,30000,5000,35000,5000,40000,5000|1,100|0|0\n2|0|0|5,5|0|20000,5000,25000,5000|1,100|0|0\n3|0|1000||0|20000,5000|1,100|0|7\n4|0|0|3,3|-1||1,100|0|0"),
        ("BuildingGroup", "31|4000,1000||31000,1000|\n32|1000|1000,2000|32000,1000|20000,20000"),
    ];

    private readonly FightField _field = new("", Tables);
    private readonly HeardScripts _scripts = new();

    public BattlefieldTests()
    {
        HostLuaBridge.Functions = _scripts;
        Soldiers.UpdateMapSize(new fix2(60, 40));
    }

    private SoldierSpawnerProxy Soldiers => _field.Game.Get<SoldierSpawnerProxy>();
    private PropProxy Props => _field.Game.Get<PropProxy>();
    private BoxProxy Boxes => _field.Game.Get<BoxProxy>();

    public void Dispose() => _field.Dispose();

    [Fact]
    public void FreeSoldiersJoinWhoComesNear()
    {
        TroopData troop = _field.Troop(1, 20, 2);
        // The reach is an ellipse: 3 along x, 2.4 along z.
        Soldiers.SpawnSoldier(22.9f, 20, 0);
        Soldiers.SpawnSoldier(20, 22.3f, 0);
        Soldiers.SpawnSoldier(20, 22.5f, 0);
        Soldiers.SpawnSoldier(22.5f, 22, 0);
        _field.Step();
        Assert.Equal(2, troop.Soldiers.Count);
        _field.Step();
        Assert.Equal(4, troop.Soldiers.Count);
        Assert.Equal(2, Soldiers.Manager.Soldiers.Count);
        Assert.All(troop.Soldiers, soldier => Assert.Same(troop, soldier.Group));

        Soldiers.SuckSoldier(troop, 10, 1);
        Assert.Single(Soldiers.Manager.Soldiers, soldier => soldier.Group == troop);
        _field.Step(20);
        Assert.Equal(5, troop.Soldiers.Count);
        Assert.Single(Soldiers.Manager.Soldiers);
    }

    [Fact]
    public void ADefeatedTroopLeavesSoldiersThatWalkToTheWinner()
    {
        TroopData winner = _field.Troop(1, 10, 2);
        TroopData loser = _field.Troop(2, 30, 3);
        foreach (SoldierData soldier in (SoldierData[])[winner.Heroes[0].Mercenary!, .. loser.Soldiers])
        {
            soldier.PowerFactor = 1;
            _field.Game.Get<RoleProxy>().UpdatePower(soldier);
        }
        winner.CalculateInitialSoldierPower();
        _field.Groups.UpdateGroupPower(loser, true);
        int worth = (int)(loser.HistoryMaxPower / winner.InitialSoldierPower);
        Assert.InRange(worth, 1, 20);
        int left = worth <= 10 ? 2 + worth / 2 : 4 + worth - 10;
        Soldiers.SpawnDefeatedSoldier(winner, loser);
        Assert.Equal(2 + left, winner.Soldiers.Count);
        SoldierData newcomer = winner.Soldiers[^1];
        Assert.True(Soldiers.IsWaitingSpawn(newcomer));
        Assert.True(newcomer.Position.x > 20);
        _field.Step(60);
        Assert.False(Soldiers.IsWaitingSpawn(newcomer));
        Assert.True(newcomer.Position.x < 15, $"still at {newcomer.Position}");
    }

    [Fact]
    public void TheSlotFreedLastIsSearchedFirst()
    {
        TroopData troop = _field.Troop(1, 20, 0);
        for (int i = 0; i < 3; i++)
            Props.AddProp(troop, troop.Position, 2);
        _field.Step(30);
        Assert.Equal(["AddPropToShortcut 1 20 2", "AddPropToShortcut 1 21 2", "AddPropToShortcut 1 22 2"], Heard("AddPropToShortcut"));
        Props.AddProp(troop, troop.Position, 2);
        _field.Step(30);
        Assert.Single(Props.PropList);
        // What needs no slot is taken all the same.
        Props.AddProp(troop, troop.Position, 10);
        _field.Step(30);
        Assert.Single(Props.PropList);

        Props.UseShortcut(troop, 20);
        Props.UseShortcut(troop, 22);
        _field.Step(30);
        Assert.Empty(Props.PropList);
        Props.AddProp(troop, troop.Position, 2);
        _field.Step(30);
        _scripts.Heard.Clear();
        for (int i = 0; i < 3; i++)
            Props.UseShortcut(troop, CSCommon.Prop.Data.DropData.UsageEnum.ChasingOrEscape);
        Assert.Equal(["RemovePropFromShortcut 1 22 2", "RemovePropFromShortcut 1 21 2", "RemovePropFromShortcut 1 20 2"], Heard("RemovePropFromShortcut"));
    }

    [Fact]
    public void EnoughPiecesBecomeAWhole()
    {
        TroopData troop = _field.Troop(1, 20, 0);
        Props.AddProp(troop, null, troop.Position, 5, 2);
        Props.AddProp(troop, null, troop.Position, 6, 2);
        SortedDictionary<CSCommon.Prop.Data.DropData, int> bag = Props.Manager.GetBag(troop)!;
        Assert.Equal([(6, 1), (7, 1)], bag.Select(entry => (entry.Key.Id, entry.Value)));
        Assert.Equal(["RemovePropFromBag 1 5 2", "RemovePropFromBag 1 6 1"], Heard("RemovePropFromBag"));

        // The winner gets them all.
        TroopData winner = _field.Troop(2, 25, 0);
        Props.KillTroop(winner, troop);
        Assert.Null(Props.Manager.GetBag(troop));
        Assert.Equal(2, Props.Manager.GetBag(winner)!.Count);
    }

    [Fact]
    public void WhoeverHurtTheTargetHasAPartInTheGain()
    {
        TroopData killer = _field.Troop(1, 20, 0);
        TroopData ally = _field.Troop(2, 22, 0);
        TroopData stranger = _field.Troop(3, 24, 0);
        TroopData target = _field.Troop(4, 26, 0);
        ally.Camp = killer.Camp;
        killer.Teammate.Add(ally);
        ally.Teammate.Add(killer);
        stranger.Teammate.Add(stranger);
        target.RecordDamage(killer, fix.Zero, 65);
        target.RecordDamage(ally, fix.Zero, 35);
        target.RecordDamage(stranger, fix.Zero, 100);
        Props.AddProp(killer, target, target.Position, 8, 1);
        Assert.Equal((7, 3, 0), (killer.Soldiers.Count, ally.Soldiers.Count, stranger.Soldiers.Count));
    }

    [Fact]
    public void BoxesStandWhereTheRowSaysAndHoldWhatDidNotComeForLong()
    {
        Boxes.SetSpawner(1);
        _field.Step();
        Assert.InRange(Boxes.Manager.Boxes.Count, 2, 3);
        Assert.Equal(Boxes.Manager.Boxes.Count, Boxes.Manager.Boxes.Select(box => box.Position.x).Distinct().Count());
        Boxes.Clear();
        Boxes.SetSpawner(3);
        _field.Step();
        Assert.Single(Boxes.Manager.Boxes);
        _field.Step(9);
        Assert.Empty(Boxes.Manager.Boxes);
        Assert.Equal(["AddTreasureBox 1 7", "RemoveTreasureBox 1"], Heard("TreasureBox").Select(line => line[..int.Min(line.Length, 19)].TrimEnd()));

        TroopData troop = _field.Troop(1, 20, 0);
        int[] found = new int[9];
        int longest = 0;
        for (int i = 0; i < 60; i++)
        {
            _scripts.Heard.Clear();
            Boxes.AddBox(2, troop.Position, false);
            _field.Step(2);
            string item = Assert.Single(Heard("AddPropToBag"), line => !line.Contains(" 7 "));
            found[item[^3] - '0']++;
            longest = item.Contains(" 6 ") ? 0 : int.Max(longest, longest + 1);
            Assert.InRange(longest, 0, 2);
        }
        Assert.True(found[5] > 10 && found[6] > found[5], $"{found[5]} {found[6]}");
    }

    /// <summary>Fewer than one ninth of the field is told and means all of it.</summary>
    [Fact]
    public void BoxesComeWithoutAPartOfTheFieldForThem()
    {
        _field.Game.Get<SafeAreaProxy>().SetPoisonInfo(new() { Id = 9, IsCircular = true });
        Boxes.SetSpawner(4);
        _field.Step();
        Assert.Equal(3, Boxes.Manager.Boxes.Count);
        Assert.Single(_field.Game.Complaints);
    }

    [Fact]
    public void ABarracksTrainsForWhoHoldsItUntilItIsEmpty()
    {
        HashSet<RoleData?> marked = [];
        _field.Game.Facade.AddEventListener(MEventType.AddBuffIcon, _ => marked.Add(MEventType.BuffIconParam.Role), 0);
        _field.Game.Facade.AddEventListener(MEventType.RemoveBuffIcon, _ => marked.Remove(MEventType.BuffIconParam.Role), 0);
        BuildingBarracks barracks = Place<BuildingBarracks>("7000,500,3000,10000", icon: "camp");
        TroopData troop = _field.Troop(1, 20, 0);
        TroopData late = _field.Troop(2, 20, 0);
        late.Camp = troop.Camp;
        _field.Step();
        Assert.Equal(2, marked.Count);
        int[] counts = new int[4];
        for (int i = 0; i < 4; i++)
        {
            _field.Step(5);
            counts[i] = troop.Soldiers.Count;
        }
        Assert.Equal([3, 6, 9, 10], counts);
        Assert.Empty(late.Soldiers);
        Assert.Null(Buildings.GetBuilding(barracks.Id));
        Assert.Empty(marked);
        Assert.Equal(["OccupyBarracks 1 1", "UpdateBarracksSoldiers 1 9"], Heard("Barracks")[1..3]);
        Assert.Equal("RemoveBarracks 1", Heard("Barracks")[^1]);
    }

    [Fact]
    public void ABarracksThatWasLeftTrainsForTheNext()
    {
        Place<BuildingBarracks>("7000,500,3000,10000");
        TroopData first = _field.Troop(1, 20, 0);
        TroopData second = _field.Troop(2, 40, 0);
        second.Camp = first.Camp;
        _field.Step();
        first.Position = TroopField.At(40, 35);
        _field.Step();
        second.Position = TroopField.At(20, 20);
        _field.Step(8);
        Assert.Equal((0, 3), (first.Soldiers.Count, second.Soldiers.Count));
    }

    private BuildingProxy Buildings => _field.Game.Get<BuildingProxy>();

    /// <summary>A building with a reach of 4 in the middle of the troops' row.</summary>
    private T Place<T>(string kind, string goes = "", string icon = "") where T : BuildingBase
    {
        var data = new BuildingData(new(["1", "b", "0", "", "", icon, kind, "0", "0", "4000", "0", "0,0", "0,0", "1", "", "0", "0"]));
        var group = new BuildingGroupData(new(["1", "1000", goes, "1000,1000", "20000,20000"]));
        return Assert.IsType<T>(Buildings.SpawnBuilding(group, data, TroopField.At(20, 20), null, true));
    }

    private List<string> Heard(string name) => _scripts.Heard.FindAll(line => line.Split(' ')[0].Contains(name));

    [Fact]
    public void ASwampSlowsTheMoreTheLongerAndWearsOff()
    {
        Place<BuildingSwamp>("3000,-200,2000,-100,3000,1000");
        TroopData troop = _field.Troop(1, 20, 0);
        _field.Step(70);
        Assert.Equal(0.5f, (float)troop.SpeedScale, 1e-6f);
        troop.Position = TroopField.At(50, 20);
        _field.Step();
        Assert.Equal(0.7f, (float)troop.SpeedScale, 1e-6f);
        _field.Step(10);
        Assert.Equal(0.8f, (float)troop.SpeedScale, 1e-6f);
        _field.Step(20);
        Assert.Equal(1f, (float)troop.SpeedScale, 1e-6f);
    }

    [Fact]
    public void ASwampThatIsTakenAwayLeavesNothingBehind()
    {
        BuildingSwamp swamp = Place<BuildingSwamp>("3000,-200,2000,-100,3000,1000");
        TroopData troop = _field.Troop(1, 20, 0);
        _field.Step(50);
        Buildings.RemoveBuilding(swamp);
        Assert.Equal(1f, (float)troop.SpeedScale, 1e-6f);
    }

    [Fact]
    public void PoisonHurtsMoreWithTimeAndHeroesWithoutSoldiersMost()
    {
        _field.Game.Get<SafeAreaProxy>().SetPoisonInfo(
            new() { Id = 9, IsCircular = true, DamageToSoldier = 2, DamageToHero = 2, DamageFactor = new(0.02f, 0.02f) });
        TroopData troop = _field.Troop(1, 5, 1), resistant = _field.Troop(2, 10, 1), heroes = _field.Troop(3, 50, 0);
        resistant.Camp = heroes.Camp = troop.Camp;
        resistant.PoisonFactor = 0.25f;
        float[] Lost() => [.. new RoleData[] { troop.Soldiers[0], resistant.Soldiers[0], heroes.Heroes[0], troop.Heroes[0] }
            .Select(unit => MathF.Round(unit.MaxHp - unit.Hp, 2))];
        _field.Step();
        Assert.Equal([4, 3, 8, 0], Lost());
        // The next hit comes after 12 seconds, in the third step of 5.
        _field.Step(119);
        Assert.Equal([4, 3, 8, 0], Lost());
        _field.Step();
        Assert.Equal([4 + 8, 3 + 6, 8 + 16, 0], Lost());
    }

    [Fact]
    public void AStormHurtsTheSoldiersAndSparesTheHero()
    {
        Place<BuildingSnowstorm>("2000,0,2000,100");
        TroopData troop = _field.Troop(1, 20, 2);
        _field.Step(19);
        Assert.All(troop.Soldiers, soldier => Assert.Equal(soldier.MaxHp, soldier.Hp));
        _field.Step();
        Assert.All(troop.Soldiers, soldier => Assert.Equal(90f, (float)soldier.Hp, 0.01f));
        Assert.Equal(troop.Heroes[0].MaxHp, troop.Heroes[0].Hp);
    }

    [Fact]
    public void AQuicksandStunsAgainAndAgainAndThrowsSoldiers()
    {
        Place<BuildingQuicksand>("1000,-500,1000,500,2000,3000,3000");
        TroopData troop = _field.Troop(1, 20, 0);
        var stunned = new List<bool>();
        for (int i = 0; i < 30; i++)
        {
            _field.Step();
            stunned.Add(troop.IsStun);
        }
        Assert.Equal([9, 24], Enumerable.Range(1, 29).Where(i => stunned[i] && !stunned[i - 1]));
        Assert.Equal(10, stunned.Count(isStunned => isStunned));
        Assert.Equal(3, troop.Soldiers.Count);
        troop.Position = TroopField.At(50, 20);
        _field.Step();
        Assert.False(troop.IsStun);
        Assert.Equal(fix.One, troop.SpeedScale);
    }

    /// <summary>The newcomer is let go, too, and so has a stun to spare: every client computes it so.</summary>
    [Fact]
    public void WhoJoinsATroopThatQuicksandHoldsIsSparedTheNextStun()
    {
        Place<BuildingQuicksand>("1000,-500,1000,500,2000,0,3000");
        TroopData troop = _field.Troop(1, 20, 1);
        _field.Step(11);
        Assert.True(troop.IsStun);
        SoldierData newcomer = _field.Troops.AddSoldier(troop, 0, 9101, 1, troop.Position, fix.Zero)!;
        _field.Step(7);
        Assert.False(troop.IsStun);
        _field.Groups.Stun(newcomer, true);
        Assert.False(newcomer.IsStun);
        _field.Groups.Stun(newcomer, true);
        Assert.True(newcomer.IsStun);
    }

    [Fact]
    public void AMineSparesTheCampOfWhoLaidIt()
    {
        BuildingMine mine = Place<BuildingMine>("9000,3000,1000,200,0");
        TroopData owner = _field.Troop(1, 20, 1);
        mine.OwnerId = owner.Id;
        _field.Step(3);
        Assert.NotNull(Buildings.GetBuilding(mine.Id));
        TroopData enemy = _field.Troop(2, 21, 1);
        _field.Step();
        Assert.Equal(80f, (float)enemy.Soldiers[0].Hp, 0.01f);
        Assert.Equal(owner.Soldiers[0].MaxHp, owner.Soldiers[0].Hp);
        Assert.Empty(Buildings.GetBuilding(BuildingData.TypeEnum.Mine)!);
    }

    [Fact]
    public void ATeleporterCarriesATroopAndLetsItGo()
    {
        Place<BuildingTransport>("8000,1000,3000,50000,30000");
        TroopData troop = _field.Troop(1, 20, 0);
        _field.Step();
        Assert.True(troop is { IsTransporting: true, IsInvincible: true, CanMove: false });
        _field.Step(11);
        TroopField.Near(50, 30, troop.Position);
        Assert.True(troop.IsInvincible);
        _field.Step(55);
        Assert.True(troop is { IsTransporting: false, IsInvincible: false, CanMove: true });
        Assert.Empty(Buildings.GetBuilding(BuildingData.TypeEnum.Transport)!);
    }

    [Fact]
    public void ATroopOnItsWayIsFreeWhenTheTeleporterIsTakenAway()
    {
        BuildingTransport transport = Place<BuildingTransport>("8000,5000,2000");
        TroopData troop = _field.Troop(1, 20, 0);
        _field.Step();
        Buildings.RemoveBuilding(transport);
        Assert.True(troop is { IsTransporting: false, IsInvincible: false, CanMove: true });
    }

    [Fact]
    public void ASpringHealsAndAnAltarGivesBackTheLost()
    {
        Place<BuildingSpringWater>("4000,1000,100");
        Place<BuildingAltar>("6000,1000");
        TroopData troop = _field.Troop(1, 20, 0);
        troop.Heroes[0].Hp = 50;
        troop.DeadSoldierStar.Enqueue(1);
        troop.DeadSoldierStar.Enqueue(1);
        _field.Step(10);
        Assert.Equal(60f, (float)troop.Heroes[0].Hp, 0.01f);
        Assert.Single(troop.Soldiers);
        _field.Step(30);
        Assert.Equal(2, troop.Soldiers.Count);
    }

    [Fact]
    public void AVillageKeepsItsNumberOfFreeSoldiers()
    {
        Place<BuildingVillage>("5000,1000,3000,5000", "1000,4000");
        _field.Step(30);
        Assert.Equal(6, Soldiers.Manager.Soldiers.Count);
        _field.Step(10);
        Assert.Empty(Buildings.GetBuilding(BuildingData.TypeEnum.Village)!);
        Assert.Equal(6, Soldiers.Manager.Soldiers.Count);
    }
}
