namespace Ombrel.Simulation.Tests.Units;

public class RoleDataTests
{
    private readonly SoldierData _unit = Soldier(career: 100);

    [Fact]
    public void BelowOneHitPointAUnitIsDead()
    {
        int changes = 0;
        _unit.HpChangeCall = () => changes++;

        _unit.Hp = 500;
        Assert.Equal((fix)100, _unit.Hp);
        _unit.Hp = fix.Half;

        Assert.True(_unit.IsDead);
        Assert.Equal(fix.Zero, _unit.Hp);
        Assert.Equal(2, changes);

        _unit.Revive(40);
        Assert.False(_unit.IsDead);
        Assert.Equal((fix)40, _unit.Hp);
    }

    [Fact]
    public void UnitsWithoutCareerKeepAnyHitPoints()
    {
        SoldierData unit = Soldier(career: 0);
        unit.Hp = -5;

        Assert.False(unit.IsDead);
        Assert.Equal((fix)(-5), unit.Hp);
        Assert.Equal(fix.One, unit.MaxHp);
    }

    [Fact]
    public void LessMaximumLowersHitPointsButNeverKills()
    {
        _unit.Hp = 100;
        _unit.MaxHp = fix.Half;

        Assert.Equal(fix.One, _unit.MaxHp);
        Assert.Equal(fix.One, _unit.Hp);
        Assert.False(_unit.IsDead);
    }

    [Fact]
    public void PowerFollowsHitPoints()
    {
        _unit.Hp = 100;
        _unit.SetTotalPower(500);
        Assert.Equal((fix)500, _unit.Power);

        _unit.Hp = 50;
        Assert.Equal((fix)250, _unit.Power);
        _unit.Hp = 1;
        Assert.Equal(fix.Zero, _unit.Power);
    }

    [Fact]
    public void ControlStatesNestAndMostEndWithDeath()
    {
        _unit.IsStun = true;
        _unit.IsStun = true;
        _unit.IsStun = false;
        _unit.IsImmobility = true;
        Assert.True(_unit.IsStun);
        Assert.False(_unit.DisableAttack);

        _unit.Hp = 0;
        Assert.False(_unit.IsStun);
        Assert.True(_unit.IsImmobility);
        Assert.True(_unit.DisableAttack);
    }

    [Fact]
    public void WhoIsAimedAtKnowsIt()
    {
        _unit.Id = 1;
        SoldierData first = Soldier(career: 100);
        SoldierData second = Soldier(career: 100);
        _unit.Target = first;
        _unit.Target = second;
        Assert.Empty(first.AttackedList);
        Assert.Equal([1u], second.AttackedList);
    }

    [Fact]
    public void SpeedScalesAddUpAlsoBelowZero()
    {
        _unit.SetInitSpeed(4);
        _unit.ChangeSpeed(-fix.One - fix.Half);
        Assert.Equal(fix.Zero, _unit.Speed);

        _unit.ChangeSpeed(fix.One);
        Assert.Equal((fix)2, _unit.Speed);
    }

    [Fact]
    public void CopiesOfATemplateShareNothingThatABattleChanges()
    {
        var template = new SoldierData(new(SoldierCells(career: 100)));
        SoldierData one = template.Clone();
        SoldierData other = template.Clone();

        one.PassiveSkillId.Add(9);
        one.Attribute.MaxHp = 3;
        one.Model.AddScale = fix.One;
        one.PassiveImpactTriggerTimeDic.Add(1, fix.One);

        Assert.Empty(other.PassiveSkillId);
        Assert.Equal(fix.Zero, other.Attribute.MaxHp);
        Assert.Equal(fix.Zero, other.Model.AddScale);
        Assert.Empty(other.PassiveImpactTriggerTimeDic);
    }

    [Fact]
    public void SoldierCoversItsModelOnTheGround()
    {
        _unit.Position = new fix3(10, 0, 20);
        _unit.UpdateBounds();

        Assert.Equal(((fix)9, 19 + fix.Half, (fix)11, 20 + fix.Half), (_unit.Bounds.x, _unit.Bounds.y, _unit.Bounds.XMax, _unit.Bounds.YMax));
    }

    [Fact]
    public void MonsterCellsScaleWithTheRow()
    {
        string[] cells = Enumerable.Repeat("", MonsterData.Columns).ToArray();
        cells[5] = "1000,3000";
        cells[6] = "500";
        cells[9] = "2000";
        cells[16] = "3,5,1001,1002;2";
        cells[21] = "500,12500;1000,12000,3000;7";
        cells[28] = "2500";
        MonsterData monster = new MonsterData(new(cells)).Clone();

        Assert.Equal(((fix)2, (fix)6, fix.One, fix.One / 4), (monster.Model.Width, monster.Model.Height, monster.Radius, monster.PowerFactor));
        Assert.Equal(new fix2(3, 5), monster.Skill![0]!.Interval);
        Assert.Equal([1001, 1002], monster.Skill[0]!.Skill);
        Assert.Null(monster.Skill[1]);
        Assert.Equal((12, 1), (monster.DropPropA![0]!.Prop, monster.DropPropA[0]!.Count));
        Assert.Equal((12, 3), (monster.DropPropA[1]!.Prop, monster.DropPropA[1]!.Count));
        Assert.Null(monster.DropPropA[2]);
    }

    private static SoldierData Soldier(int career)
    {
        SoldierData unit = new SoldierData(new(SoldierCells(career))).Clone();
        if (career != 0)
            unit.Attribute.MaxHp = 100;
        return unit;
    }

    private static string[] SoldierCells(int career) =>
        $"101|{career}|spearman|1|0|300|2000,1000|400|1.2|1000|0|0|0|10000|0||1000|0".Split('|');
}
