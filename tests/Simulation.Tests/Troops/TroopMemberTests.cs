using CSCommon.SeasonStage.Data;
using CSCommon.TroopsAI.Data;

namespace Ombrel.Simulation.Tests.Troops;

public class TroopMemberTests
{
    [Fact]
    public void TheSecondHeroLeadsUntilItFallsAndTheLastOneTakesAllWithIt()
    {
        using var field = new TroopField();
        TroopData troop = field.Troop(1, 1, TroopField.At(20, 20), 3, heroes: 2);
        field.Stage.Time = 5;
        HeroData second = troop.Heroes[1];
        Assert.Equal(second, troop.MainLeader);

        Kill(field, second);
        Assert.Equal(troop.Heroes[0], troop.MainLeader);
        Assert.Equal(3, troop.Followers.Count);

        Kill(field, troop.Heroes[0]);
        Assert.True(troop.IsDead);
        Assert.Empty(troop.Followers);
        Assert.Equal((fix)5, troop.DeathTime);

        // The dead are removed after three seconds.
        field.Stage.Time = 8 - fix.Epsilon;
        field.Troops.RemoveDeadTroop(troop);
        Assert.True(field.Troops.Manager.HasTroop(troop));
        field.Stage.Time = 8;
        field.Troops.RemoveDeadTroop(troop);
        Assert.False(field.Troops.Manager.HasTroop(troop));
        Assert.Null(field.Groups.GetGroup(1));
    }

    // Each of the first three soldiers spares the heroes 0.1 of the damage.
    [Fact]
    public void SoldiersShieldTheirHeroesUpToANumber()
    {
        using var field = new TroopField(("Misc", "191|100,3000"));
        TroopData troop = field.Troop(1, 1, TroopField.At(20, 20), 0);
        List<double> shield = [];
        for (int i = 0; i < 4; i++)
        {
            field.Soldier(troop);
            shield.Add(troop.Heroes[0].Attribute.FinalDecDamageB);
        }
        for (int i = 0; i < 2; i++)
        {
            Kill(field, troop.Soldiers[0]);
            shield.Add(troop.Heroes[0].Attribute.FinalDecDamageB);
        }

        Assert.Equal([0.1, 0.2, 0.3, 0.3, 0.3, 0.2], shield.Select(value => double.Round(value, 6)));
    }

    [Fact]
    public void SpeedKeepsWhatSlowedItBelowZero()
    {
        using var field = new TroopField();
        TroopData troop = field.Troop(1, 1, TroopField.At(20, 20), 0);

        troop.ChangeSpeed(-fix.One - fix.Half);
        Assert.Equal(fix.Zero, troop.Speed);
        troop.ChangeSpeed(1);
        Assert.Equal((fix)2, troop.Speed);
    }

    // Level 1 gives nothing, level 2 a tenth of the grade's 1000 hit points and half of the unit's own 100.
    [Fact]
    public void LevelsGrowThosePresentOnceAndNewcomersByAllLevels()
    {
        using var field = new TroopField(
            ("TroopLevel", "1|0,100,0,0|0,0,0,0|0|100|0|0|0\n2|100,100,500,500|0,0,0,0|0|200|0|0|0"));
        field.Game.Get<StageProxy>().Grade = new SeasonGradeData { Hp = 1000 };
        TroopData troop = field.Troop(1, 1, TroopField.At(20, 20), 1);
        SoldierData soldier = troop.Soldiers[0];
        soldier.Hp = 60;
        fix before = soldier.Attribute.MaxHp;

        troop.ExpGain = fix.Half;
        field.Troops.AddExp(troop, 61); // 91
        Assert.Equal((1, 91), (troop.Level, troop.Exp));
        troop.ExpGain = fix.Zero;
        field.Troops.AddExp(troop, 500);

        Assert.Equal((2, 491), (troop.Level, troop.Exp)); // one level a time
        Assert.Equal(150, soldier.Attribute.MaxHp - before, 1e-4);
        Assert.Equal(210, soldier.Hp, 1e-4);
        Assert.Equal(250, field.Soldier(troop).Attribute.MaxHp - before, 1e-4);
    }

    [Fact]
    public void WithoutASeasonGradeLevelsStillRise()
    {
        using var field = new TroopField();
        TroopData troop = field.Troop(1, 1, TroopField.At(20, 20), 1);

        field.Troops.AddExp(troop, 100);
        field.Troops.AddExp(troop, 200);

        Assert.Equal(3, troop.Level);
        Assert.Single(field.Game.Complaints, text => text.Contains("season grade"));
    }

    [Fact]
    public void TargetLocksCountEachAttackerOnce()
    {
        using var field = new TroopField();
        TroopData a = field.Troop(1, 1, TroopField.At(20, 20), 0), b = field.Troop(2, 2, TroopField.At(30, 20), 0);
        var locks = new TroopsAIManager();

        locks.SelectTarget(a, b);
        locks.SelectTarget(a, b);
        locks.UnselectTarget(b, a);
        Assert.Equal(1, locks.GetAttackerCount(b));
        Assert.True(locks.IsTargetLockMe(b, a));
        locks.UnselectTarget(a, b);
        Assert.False(locks.AnyBodyLockMe(b));
    }

    private static void Kill(TroopField field, RoleData role)
    {
        role.Hp = fix.Zero;
        field.Groups.RoleDie(role, null);
    }
}
