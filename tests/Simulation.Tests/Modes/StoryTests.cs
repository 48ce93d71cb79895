using CSCommon.FightStory;
using CSCommon.Guide;

namespace Ombrel.Simulation.Tests.Modes;

public class StoryTests
{
    private const int Monster = 3001;

    private static (BattleDriver Driver, HeardScripts Scripts) Enter(TestGame game, int stage = 2)
    {
        var scripts = new HeardScripts();
        HostLuaBridge.Functions = scripts;
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.Req.DefId = stage;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        return (driver, scripts);
    }

    private static string Answer(HeardScripts scripts) => scripts.Heard.Last(call => call.StartsWith("FightStoryOpCallBack"));

    /// <summary>The operations travel as inputs, and every client carries them out in the same frame.</summary>
    [Fact]
    public void ASceneIsPlayedByInputs()
    {
        using var game = new TestGame();
        (BattleDriver driver, HeardScripts scripts) = Enter(game);
        RoleManager roles = game.Get<RoleProxy>().Manager;
        Send(GamepadProxy.FightStoryAddRole, Monster, 0, 5, 5);
        RoleData monster = roles.GetRoleBySerialNumber(Monster)!;
        Assert.Equal(new fix3(5, 0, 5), monster.Position);
        Assert.Equal($"FightStoryOpCallBack 1 {monster.Id},3001", Answer(scripts));

        Send(GamepadProxy.FightStoryUpdateRolePos, monster.Id, 1.5f, 6, 7);
        Assert.Equal((new fix3(6, 0, 7), 1.5f), (monster.Position, (float)monster.Rotation));
        Assert.Equal("FightStoryOpCallBack 25 ", Answer(scripts));

        Send(GamepadProxy.FightStoryRoleMove, monster.Id, 3, 6, 10);
        driver.Play(12);
        Assert.Equal(new fix3(6, 0, 10), monster.Position);
        Assert.Equal("FightStoryOpCallBack 4 ", Answer(scripts));

        uint id = monster.Id;
        Send(GamepadProxy.FightStoryRemoveRole, id, 0, 0, 0);
        Assert.Null(roles.GetRole(id));
        Assert.Equal("FightStoryOpCallBack 2 ", Answer(scripts));

        void Send(int button, uint target, float radians, float x, float y)
        {
            GamepadProxy gamepad = game.Get<GamepadProxy>();
            gamepad.Manager.AddButton(button);
            gamepad.Manager.TargetId = target;
            gamepad.Manager.Radians = radians;
            gamepad.Manager.Direction = new(x, y);
            driver.Play(2);
        }
    }

    [Fact]
    public void AMonsterGoesWhenItsEffectHasBeenSeen()
    {
        using var game = new TestGame();
        (BattleDriver driver, HeardScripts scripts) = Enter(game);
        FightStoryProxy story = game.Get<FightStoryProxy>();
        uint id = story.SpawnMonster(Monster, 5, 5, 0, false);
        Assert.Equal(0u, story.SpawnMonster(99, 5, 5, 0, false));
        story.RemoveMonster(id, false);
        driver.Play(2);
        Assert.NotNull(story.GetRole(id));
        driver.Play(2);
        Assert.Null(story.GetRole(id));
        Assert.DoesNotContain(scripts.Heard, call => call.StartsWith("FightStoryOpCallBack"));

        // What waits when a battle is left doesn't touch the next one, where other units have the same ids.
        id = story.SpawnMonster(Monster, 5, 5, 0, false);
        story.RemoveMonster(id, false);
        driver.Leave();
        (driver, _) = Enter(game);
        while (story.SpawnMonster(Monster, 5, 5, 0, false) < id)
        {
        }
        driver.Play(10);
        Assert.NotNull(story.GetRole(id));
    }

    /// <summary>The skill summons two: both hide, then each comes out of its effect, the newest first.</summary>
    [Fact]
    public void SummonedUnitsAppearOneAfterTheOther()
    {
        const int effect = 77;
        using var game = new TestGame();
        (BattleDriver driver, _) = Enter(game);
        driver.Play(1);
        RoleData summoner = game.Get<TroopsProxy>().Manager.MyTroop!.MainLeader!;
        var heard = new List<string>();
        game.Facade.AddEventListener(MEventType.ChangeRoleAlpha, _ => heard.Add(
            $"{(MEventType.EventCommonDataParam1.Active ? "show" : "hide")} {MEventType.EventCommonDataParam1.SlotId}"), 0);
        game.Facade.AddEventListener(MEventType.AddEffect, _ =>
        {
            if (MEventType.EffectParam.EffectId == effect)
                heard.Add($"effect {MEventType.EffectParam.Owner!.Id}");
        }, 0);

        game.Get<FightStoryProxy>().TDDiYuHuoTween(0.5f, 0.3f, effect, 6302, 0.2f);
        uint older = Summon();
        driver.Play(5);
        Assert.Empty(heard);
        uint newest = Summon();
        driver.Play(2);
        Assert.Equal([$"hide {newest}", $"hide {older}"], heard);
        driver.Play(20);
        Assert.Equal([$"effect {newest}", $"show {newest}", $"effect {older}", $"show {older}"], heard.Skip(2));

        uint Summon()
        {
            WildMonsterProxy monsters = game.Get<WildMonsterProxy>();
            return monsters.AddPetGroup(
                monsters.Manager.GetMonsterGroupConfig(20)![0], summoner.Position, summoner, 20, 8, fix.Half, fix.Half)!.MainLeader!.Id;
        }
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void TheTutorialHearsOfSoldiers(int stage, bool isGuide)
    {
        using var game = new TestGame();
        (_, HeardScripts scripts) = Enter(game, stage);
        GuideProxy guide = game.Get<GuideProxy>();
        TroopData mine = game.Get<TroopsProxy>().Manager.MyTroop!;
        TroopData robot = game.Get<TroopsProxy>().Manager.Troops.First(troop => troop.IsRobot);
        guide.RoleDie(mine.Heroes[0], robot.Soldiers[0]);
        guide.RoleDie(mine.Heroes[0], robot.Heroes[0]);
        guide.RoleDie(robot.Heroes[0], mine.Soldiers[0]);
        guide.RecruitSoldiers(mine);
        guide.RecruitSoldiers(robot);
        Assert.Equal(isGuide ? ["SoldierDie", "RecruitSoldier"] : [], scripts.Heard.Where(call => call is "SoldierDie" or "RecruitSoldier"));
    }

    [Fact]
    public void TheTutorialBringsARobotOfItsOwn()
    {
        using var game = new TestGame();
        GuideProxy guide = game.Get<GuideProxy>();
        TroopData? Spawn() => guide.SpawnRobot(1, 20000, 10, 12, 90, 50);
        Assert.Null(Spawn()); // he would stand in the next battle
        Enter(game, 1);
        TroopData robot = Spawn()!;
        Assert.Equal((new fix3(10, 0, 12), 90 * 74961320L), (robot.Position, robot.Rotation.RawValue));
        Assert.All(robot.GetAllRoles(), unit => Assert.Equal(50, unit.Hp));
    }
}
