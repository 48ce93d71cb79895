namespace Ombrel.Simulation.Tests.Skill;

public class TroopSkillTests
{
    private const int Skill = 200;
    private const int Slot = 1;

    // Hold and switch time in thousandths; steps until a second use works, or until the troop unfolds by itself.
    [Theory]
    [InlineData("10000,3000", true, 30)]
    [InlineData("2000,1000", false, 20)]
    [InlineData("2000,5000", false, 50)]
    public void ATroopFoldsAndUnfolds(string times, bool isAskedAgain, int steps)
    {
        using var field = new FightField(
            SkillRow.Of(Skill, (3, "2"), (4, times), (11, "4000"), (35, "1,8001,1")), ("Buff", BuffRow.Of(8001, 0, (15, "500"))));
        TroopData troop = field.Troop(1, 20, 5);
        troop.Heroes[0].SoldierUpLimit = 9;
        fix speed = troop.Speed;
        SkillData skill = field.Skills.AddTroopSkill(troop, Slot, Skill)!;
        field.Skills.UseSkill(troop, Slot, false);
        Assert.Equal((2, true), (troop.Soldiers.Count, troop.FoldMode));
        Assert.Equal(speed * 3 / 2, troop.Speed);

        int folded = 0;
        while (troop.FoldMode)
        {
            Step(field);
            folded++;
            Assert.True(folded <= steps);
            if (isAskedAgain)
                field.Skills.UseSkill(troop, Slot, false);
        }
        Assert.Equal(steps, folded);
        Assert.Equal(4, troop.Soldiers.Count);
        Assert.Equal(speed, troop.Speed);
        Assert.Equal(4, skill.FinalCd);
        field.Skills.UseSkill(troop, Slot, false);
        Assert.False(troop.FoldMode);
        Assert.Empty(field.Game.Complaints);
    }

    [Fact]
    public void ABeastsSkillIsCastOnceASecondWhileItsTroopFights()
    {
        using var field = new FightField(SkillRow.Of(Skill, (11, "1500"), (32, "1"), (56, "1")));
        TroopData troop = field.Troop(1, 20, 0);
        TroopData robot = field.Troop(2, 30, 0);
        robot.IsRobot = true;
        var used = new List<(TroopData?, int)>();
        int step = 0;
        field.Game.Facade.AddEventListener(MEventType.OnUseSkill, args => used.Add((args.GetData<SkillData>().Troop, step)), 0);
        foreach (TroopData owner in new[] { troop, robot })
        {
            owner.IsAttacking = true;
            field.Skills.AddToAutoSkill(field.Skills.AddTroopSkill(owner, 4, Skill));
        }
        for (step = 1; step <= 45; step++)
        {
            if (step == 35)
                troop.IsAttacking = false;
            Step(field);
        }
        Assert.Equal([(troop, 10), (troop, 30)], used);
    }

    private static void Step(FightField field)
    {
        field.Game.Get<CSCommon.Stage.StageProxy>().Time += LogicFrame.FrameIntervalF;
        field.Skills.EnterFrame(LogicFrame.FrameIntervalF, new CsFrame());
    }
}
