using ClientOnly.Effect.View;
using ClientOnly.Fight;
using CSCommon.Fight;
using CSCommon.GameState;
using CSCommon.Role;
using CSCommon.Skill;
using CSCommon.Skill.Data;
using CSCommon.WildMonster;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.View;

/// <summary>Whole battles as the player sees them, without a window.</summary>
public sealed class AttackViewTests : ProgramTest
{
    public AttackViewTests()
    {
        Launcher.Start();
        FramesUntil(() => LuaEngine.Instance.LuaEnv != null);
        LuaEngine.Instance.LuaEnv!.Run("""
            function LuaHostBridge.LuaUpdate() end
            function LuaHostBridge.LoadStageDone() Host.HostLuaBridge.GameStart() end
            function LuaHostBridge.GameOver() end
            """, "@Assets/Lua/Game.bytes"); // in the place of its functions
        FramesUntil(() => SceneObject.Find("/GameEntry")!.GetComponent<GameEntry>()!.IsReady);
    }

    [Fact]
    public void NothingStaysOfABattle()
    {
        int shownBefore = EffectView.AliveCount, most = 0;
        Play("duel", () => most = Math.Max(most, EffectView.AliveCount - shownBefore));
        Assert.InRange(most, 1, 1000);
        Assert.Equal(shownBefore, EffectView.AliveCount);
        string[] before = ObjectPaths();
        Play("duel", static () => { });
        Assert.Equal(before, ObjectPaths()); // what the first one kept, the next one uses
        Assert.Empty(Errors);
    }

    [Fact]
    public void EveryKindOfAttackIsShownAndEnds()
    {
        Enter("duel");
        Frames(330); // the armies have met
        GameFacade facade = HostLuaBridge.Facade!;
        var shown = new HashSet<SkillData.FightEnum>();
        RoleData hero = facade.RetrieveProxy<RoleProxy>().Manager.MyRole!;
        WildMonsterProxy monsters = facade.RetrieveProxy<WildMonsterProxy>();
        monsters.AddPetGroup(monsters.Manager.GetMonsterGroupConfig(1)![0], hero.Position, hero, 0, 5, 1, 1);
        foreach (int id in new[] { 6001, 6002, 6005, 6006, 6014, 6018, 6202 })
        {
            SkillData skill = facade.RetrieveProxy<SkillProxy>().Manager.GetSkillConfig(id)!;
            facade.RetrieveProxy<FightProxy>().StartFight(hero, skill, false, null);
            for (int i = 0; i < 90; i++)
            {
                Frames(1);
                shown.UnionWith(Shown());
            }
        }
        Assert.Equal(Enum.GetValues<SkillData.FightEnum>().Except([SkillData.FightEnum.CombineSoldier]), shown.Order());
        hero.DisableAttack = true;
        hero.DisableSkill = true;
        Frames(300);
        Assert.DoesNotContain(Shown(), kind => kind != SkillData.FightEnum.Normal);
        Assert.Empty(Errors);

        IEnumerable<SkillData.FightEnum> Shown() =>
            facade.RetrieveMediator<FightMediator>()!.FightUnits.Values.SelectMany(views => views).Select(view => view.Skill.FightType);
    }

    /// <summary>With one animation there is no strike, which would end the run. In a fight he would stand anyway.</summary>
    [Fact]
    public void WhoHasDashedStands()
    {
        Enter("season");
        Frames(60);
        GameFacade facade = HostLuaBridge.Facade!;
        RoleData hero = facade.RetrieveProxy<RoleProxy>().Manager.MyRole!.Group!.MainLeader!;
        string[] dash = [.. DesignDataLoader.Load("Assets/Res/Config/Skill.txt").First(cells => cells[0] == "6002")];
        dash[60] = ""; // no other skill follows
        facade.RetrieveProxy<FightProxy>().StartFight(hero, new SkillData(new(dash), null!), false, null);
        Frames(60);
        Assert.Equal((false, false), (hero.IsMoving, facade.RetrieveMediator<RoleMediator>()!.GetRole(hero.Id)!.IsWalking));
    }

    /// <summary>Also where all targets have fallen at once and others are linked, while somebody else begins the same attack.</summary>
    [Fact]
    public void BeamsAreSeenAsLongAsTheyHurt()
    {
        const int Chain = 6014;
        Enter("duel");
        Frames(330);
        GameFacade facade = HostLuaBridge.Facade!;
        RoleProxy roles = facade.RetrieveProxy<RoleProxy>();
        FightProxy fights = facade.RetrieveProxy<FightProxy>();
        SkillData skill = facade.RetrieveProxy<SkillProxy>().Manager.GetSkillConfig(Chain)!;
        RoleData[] heroes = [.. facade.RetrieveMediator<RoleMediator>()!.RoleDic.Values.Select(view => view.Data)
            .Where(unit => unit is { IsHero: true, IsDead: false }).Take(2)];
        fights.StartFight(heroes[0], skill, false, null);
        for (int i = 0; i < 120; i++)
        {
            if (i == 65)
            {
                foreach (RoleLink link in Links().ToArray())
                    roles.RoleDie(link.Target, false);
            }
            if (i == 90)
                fights.StartFight(heroes[1], skill, false, null);
            Frames(1);
            if (i is 60 or 85 or 115)
                Assert.Equal((i, Links().Count()), (i, Beams()));
        }

        IEnumerable<RoleLink> Links() => heroes.SelectMany(hero => fights.FindFightBase(hero, out List<FightBase>? running) ? running : [])
            .OfType<FightConnectRoles>().SelectMany(fight => fight.RoleLinks);

        static int Beams() => SceneObject.Find("/Scene")!.GetComponentsInChildren<LineRenderer>().Count(line => line.SceneObject.Name == "ChainLightning");
    }

    [Fact]
    public void AFrozenUnitMovesAgainAndARisenOneIsSeen()
    {
        Enter("duel");
        Frames(60);
        Role role = HostLuaBridge.Facade!.RetrieveMediator<RoleMediator>()!.RoleDic.Values.First(role => role.Data.IsSoldier);
        SpriteSheetRenderer sheet = role.Model.Body!.SceneObject.GetComponentInChildren<SpriteSheetRenderer>()!;
        Assert.True(role.Freeze());
        Assert.True(role.Any(false));
        Assert.True(role.Walk((int)RoleActionDefine.NormalAction.Run, 1f));
        Assert.True(role.IsWalking);

        role.Death(null);
        Frames(30);
        Assert.InRange(sheet.Alpha, 0.1f, 0.9f);
        role.Revive();
        Frames(30);
        Assert.Equal(1f, sheet.Alpha);
        Assert.Empty(Errors);
    }

    [Fact]
    public void AUnitUnderManyBlowsKeepsItsColours()
    {
        Enter("duel");
        Frames(60);
        Role role = HostLuaBridge.Facade!.RetrieveMediator<RoleMediator>()!.RoleDic.Values.First(role => role.Data.IsSoldier);
        SpriteSheetRenderer sheet = role.Model.Body!.SceneObject.GetComponentInChildren<SpriteSheetRenderer>()!;
        int white = 0;
        for (int i = 0; i < 180; i++)
        {
            role.Flash();
            Frames(1);
            white += sheet.Flash > 0f ? 1 : 0;
        }
        Assert.InRange(white, 30, 90);
    }

    [Fact]
    public void ABattleLeftWhileItLoadsDoesNotCome()
    {
        for (int frames = 0; frames < 8; frames++)
        {
            LuaEngine.Instance.LuaEnv!.Run("""
                Host.LocalServer.Enter("duel")
                Host.HostLuaBridge.EnterStage()
                """, "=test");
            Frames(frames);
            LuaEngine.Instance.LuaEnv.Run("Host.HostLuaBridge.ExitStage()", "=test");
            Frames(10);
            Assert.Null(SceneManager.Find("Arena"));
        }
        Enter("duel");
        Assert.NotNull(SceneManager.Find("Arena"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void UnitsOutOfSightKeepNoAttacks()
    {
        Enter("season");
        Frames(1500);
        FightMediator fights = HostLuaBridge.Facade!.RetrieveMediator<FightMediator>()!;
        Assert.All(fights.FightUnits.Values, views => Assert.InRange(views.Count, 1, 2));
    }

    private static GameStateProxy Enter(string battle)
    {
        LuaEngine.Instance.LuaEnv!.Run($"""
            Host.LocalServer.Enter("{battle}")
            Host.HostLuaBridge.EnterStage()
            Host.HostLuaBridge.UpdateLoadingProgress(100)
            """, "=test");
        GameStateProxy state = HostLuaBridge.Facade!.RetrieveProxy<GameStateProxy>();
        FramesUntil(() => !state.IsFinished);
        return state;
    }

    private static void Play(string battle, Action look)
    {
        GameStateProxy state = Enter(battle);
        FramesUntil(() =>
        {
            look();
            return state.IsFinished;
        }, 40_000);
        Frames(60);
        LuaEngine.Instance.LuaEnv!.Run("Host.HostLuaBridge.ExitStage()", "=test");
        Frames(60);
    }

    private static string[] ObjectPaths()
    {
        var found = new List<Transform>();
        foreach (Scene scene in SceneManager.AllScenes)
        {
            foreach (Transform root in scene.RootTransforms)
                root.SceneObject.GetComponentsInChildren(found, includeInactive: true);
        }
        return found.Select(node => node.SceneObject.Path).Order(StringComparer.Ordinal).ToArray();
    }
}
