namespace Ombrel.Simulation.Tests.Troops;

public class FormationTests
{
    [Fact]
    public void FollowersStandInRowsBehindTheHero()
    {
        using var field = new TroopField();
        TroopData troop = field.Troop(1, 1, TroopField.At(20, 20), soldiers: 4);

        TroopField.Near(1, 0, troop.Heroes[0].LocalPosition);
        TroopField.Near(-0.9, 1.3, troop.Soldiers[0].LocalPosition);
        TroopField.Near(-0.9, 0, troop.Soldiers[1].LocalPosition);
        TroopField.Near(-0.9, -1.3, troop.Soldiers[2].LocalPosition);
        TroopField.Near(-2.2, 0, troop.Soldiers[3].LocalPosition);
        TroopField.Near(17.8, 20, troop.Soldiers[3].Position);

        troop.Rotation = fix.PiOver2;
        TroopField.Near(0, 1, troop.Heroes[0].LocalPosition);
        TroopField.Near(-1.3, -0.9, troop.Soldiers[0].LocalPosition);
    }

    // Fronts of hero blocks, each hero as x,z; a hero is 1 x 1, gaps are 0.3 across and 0.5 along.
    [Theory]
    [InlineData(2, "1,1.3 1,0")]
    [InlineData(3, "1,1.3 1,0 1,-1.3")]
    [InlineData(4, "1,1.3 1,0 1,-1.3 2.5,0")]
    [InlineData(5, "1,1.3 1,0 1,-1.3 2.5,0.65 2.5,-0.65")]
    public void HeroesStandInOneOrTwoRows(int count, string places)
    {
        var formation = new FormationData(new(TroopField.FormationRow(5, 3).Split('|')));
        var heroes = Enumerable.Range(0, count)
            .Select(_ => new HeroData(new("9001|h|1|500|1000,1000|500|1|1000|100|1|0|0|0|0|0|0|0|0|0|".Split('|')))).ToList();
        foreach (HeroData hero in heroes)
            hero.Model.ScaleModel(fix.One);

        fix depth = fix.Zero;
        MakeFormation.UpdateHeroFormation(heroes, formation, null, new fix2(3, 0), fix2.right, ref depth);

        string[] expected = places.Split(' ');
        for (int i = 0; i < count; i++)
        {
            string[] place = expected[i].Split(',');
            TroopField.Near(double.Parse(place[0]), double.Parse(place[1]), heroes[i].LocalPosition);
        }
    }

    [Fact]
    public void ARowWithoutColumnsStillPlacesEverybody()
    {
        using var field = new TroopField(sideBySide: 0);
        TroopData troop = field.Troop(1, 1, TroopField.At(20, 20), soldiers: 2);

        TroopField.Near(-0.9, 0, troop.Soldiers[0].LocalPosition);
        TroopField.Near(-2.2, 0, troop.Soldiers[1].LocalPosition);
        Assert.Contains(field.Game.Complaints, text => text.Contains("Formation"));
    }

    [Fact]
    public void ATroopTakesTheSmallestRowThatHoldsIt()
    {
        using var field = new TroopField();
        TroopData troop = field.Troop(1, 1, TroopField.At(20, 20), soldiers: 5);
        Assert.Equal(5, troop.Formation.Count);

        SoldierData sixth = field.Soldier(troop);
        Assert.Equal(10, troop.Formation.Count);

        sixth.Hp = fix.Zero;
        field.Troops.RoleDie(sixth, false, true);
        Assert.Equal(5, troop.Formation.Count);
        Assert.Equal(150, field.Troops.Manager.GetFormationConfig(1000).Count);
    }
}
