using ClientOnly.Sound;
using CSCommon.BlackHole;
using CSCommon.BlackHole.Data;
using CSCommon.Fight;
using CSCommon.GroupAdapter.Data;
using CSCommon.Map;
using CSCommon.Prop;
using CSCommon.Role;
using CSCommon.Troops;
using CSCommon.Troops.Data;
using CSCommon.WildMonster.Data;
using Frame;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.View;

/// <summary>The scripts of the sample content lead a person from battle to battle.</summary>
public sealed class SampleMenuTests : ProgramTest
{
    public override void Dispose()
    {
        base.Dispose();
        Preferences.DeleteAll();
    }

    private static TroopsManager Troops => HostLuaBridge.Facade!.RetrieveProxy<TroopsProxy>().Manager;

    [Fact]
    public void ABattleThatWasLostIsPlayedAgainAndWon()
    {
        Preferences.SetString("LanguageCode", "EN");
        StartWith("season");
        FramesUntil(IsFighting);
        HeroData[] own = [.. Troops.MyTroop!.Heroes];
        Beat(own, Troops.Troops.First(troop => troop.IsRobot).Heroes[0]);
        Assert.Equal(("Defeat", "Place 6"), ReadResult());

        Click("Result", "Again");
        FramesUntil(() => Find("Result") == null && IsFighting());
        foreach (TroopData robot in Troops.Troops.Where(troop => troop.IsRobot).ToArray())
            Beat([.. robot.Heroes], Troops.MyTroop!.Heroes[0]);
        Assert.Equal(("Victory", "Place 1"), ReadResult());
    }

    /// <summary>There the player's place tells how long he held out.</summary>
    [Fact]
    public void AWarOfCitiesIsDecidedByTheClansScores()
    {
        Preferences.SetString("LanguageCode", "EN");
        StartWith("clan-war-1");
        FramesUntil(IsFighting);
        TroopData own = Troops.MyTroop!;
        TroopData friend = Troops.Troops.First(troop => troop != own && troop.Camp == own.Camp);
        Beat([.. friend.Heroes], Troops.Troops.First(troop => troop.Camp != own.Camp).Heroes[0]);
        HostLuaBridge.Facade!.RetrieveProxy<StageProxy>().TimeUp();
        Assert.Equal("Defeat", ReadResult().Title);
    }

    [Fact]
    public void TheSecondOfTwoPeopleReadsHisOwnResult()
    {
        Launcher.Start();
        FramesUntil(IsFighting);
        LuaEngine.Instance.LuaEnv!.Run("""
            require("Assets.Lua.Battle.Standing").own = { Camp = 2 }
            local round = { HerosLeft = {}, HerosRight = { { HeroId = 1, Damage = 5, DamageTaken = 0, HpRecovery = 0 } } }
            local is_won, _, heroes = require("Assets.Lua.Battle.Outcome")({ ArenaCham = { LeftWin = false, RightWin = true, Rounds = { round } } }, {})
            print("won", is_won, heroes[1].is_own)
            """, "=test");
        Assert.Contains("won\ttrue\ttrue", Lines);
    }

    /// <summary>The second result is there before the scripts hear whose crystal fell.</summary>
    [Fact]
    public void ABrokenCrystalIsNamedInEachResult()
    {
        Preferences.SetString("LanguageCode", "EN");
        StartWith("bounty-crystals");
        for (int i = 0; i < 2; i++)
        {
            FramesUntil(() => Find("Result") == null && IsFighting());
            Beat([FindCrystal(static _ => true)], Troops.MyTroop!.Heroes[0]);
            Assert.Equal(("Victory", "Your side broke the crystal"), ReadResult());
            Click("Result", "Again");
        }
    }

    [Fact]
    public void TheLessWornCrystalWinsAgainstTheScores()
    {
        Preferences.SetString("LanguageCode", "EN");
        StartWith("mid-road");
        FramesUntil(IsFighting);
        int own = Troops.MyTroop!.Camp;
        TroopData friend = Troops.Troops.First(troop => troop != Troops.MyTroop && troop.Camp == own);
        Beat([.. friend.Heroes], Troops.Troops.First(troop => troop.Camp != own).Heroes[0]);
        FindCrystal(group => group.Camp != own).Hp -= 1;
        HostLuaBridge.Facade!.RetrieveProxy<StageProxy>().TimeUp();
        Assert.Equal(("Victory", "Your crystal held out better"), ReadResult());
        Assert.Equal("Score 0 : 1", Read("Bar", "Tally"));
    }

    [Fact]
    public void OnlyWhatWasRecordedCanBeWatched()
    {
        string path = GameRecorder.FilePath;
        GameRecorder.FilePath = Path.Combine(Environment.ProcessPath!, "{0}.r"); // no folder can be made there
        try
        {
            StartWith("season");
            FramesUntil(IsFighting);
            Beat([.. Troops.MyTroop!.Heroes], Troops.Troops.First(troop => troop.IsRobot).Heroes[0]);
            ReadResult();
            Assert.False(Find("Result")!.Get("Watch")!.ActiveSelf);
        }
        finally
        {
            GameRecorder.FilePath = path;
        }
    }

    /// <summary>Each sample battle is decided by the fall of one side, as often as it comes back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EveryBattleSaysWhoHasWon(bool isWon)
    {
        string[] withoutWinner = ["weekly-cycle", "server-boss", "activity-boss", "dummies", "simulation"];
        // A hole without rivals, and a squad that has to be led to its victory.
        string[] undecided = ["black-hole", isWon ? "commander-seal" : ""];
        var wrong = new List<string>();
        Preferences.SetString("LanguageCode", "EN");
        Launcher.Start();
        for (int i = 0; i < LocalServer.Battles.Length; i++)
        {
            FramesUntil(() => Find("Result") == null && HostLuaBridge.Facade is { LogicFrame.FrameIndex: > 0 });
            string battle = Lines.FindLast(static line => line.StartsWith("battle: "))!["battle: ".Length..];
            string expected = withoutWinner.Contains(battle) ? "The battle is over" : isWon ? "Victory" : "Defeat";
            Decide(isWon);
            if (FindResult()!.Name == "Result" && ReadResult().Title is var title && title != expected && !undecided.Contains(battle))
                wrong.Add($"{battle}: {title}");
            if (expected == "Defeat" && Find("Bar") != null && Read("Bar", "Tally").Contains('★'))
                wrong.Add($"{battle}: stars");
            Press(Key.Space);
        }
        Assert.Empty(wrong);
    }

    /// <summary>Where the settings are opened stands the button for the other language then.</summary>
    [Fact]
    public void ADoubleClickIsOneClick()
    {
        Preferences.SetString("LanguageCode", "EN");
        Launcher.Start();
        Click("Bar", "Menu");
        Click("Pause", "Settings");
        FramesUntil(() => Find("Settings") != null);
        Frames(3);
        Platform.Input.FeedButton(0, true);
        Frames(1);
        Platform.Input.FeedButton(0, false);
        Frames(60);
        Assert.NotNull(Find("Settings"));
        Assert.Equal("EN", Preferences.GetString("LanguageCode", ""));
    }

    [Fact]
    public void ABattleWithoutItsMapEndsInTheMenu()
    {
        Launcher.Start();
        FramesUntil(IsFighting);
        Func<string, string?> tables = DesignDataLoader.Source;
        DesignDataLoader.Source = path => path.EndsWith("/Map.txt") ? "#id" : tables(path);
        DesignDataLoader.Reload("Map");
        Click("Bar", "Menu");
        Click("Pause", "Again");
        FramesUntil(() => Find("Home") != null);
    }

    [Theory]
    [InlineData(Key.L, "GuildPlayer")]
    [InlineData(Key.M, "SandTableActor")]
    public void AMapIsShownWhileTheBattleWaits(Key key, string player)
    {
        Launcher.Start();
        FramesUntil(IsFighting);
        Platform.Input.FeedKey(Key.S, true);
        Frames(200);
        Platform.Input.FeedKey(Key.S, false);
        Click("Bar", "Menu");
        FramesUntil(IsHalted);
        (int frame, fix3 place) = (HostLuaBridge.Facade!.LogicFrame.FrameIndex, Troops.MyTroop!.Position);
        Press(key);
        FramesUntil(() => SceneObject.Find("/Scene/" + player) != null);
        Assert.False(IsFighting());
        Press(key);
        FramesUntil(IsHalted);
        // Before the map is there, and before the battle is back.
        Press(key);
        Press(key);
        Press(key);
        Press(key);
        FramesUntil(IsHalted);
        Assert.Null(SceneObject.Find("/Scene/" + player));
        Assert.Equal((frame, place), (HostLuaBridge.Facade!.LogicFrame.FrameIndex, Troops.MyTroop!.Position));
    }

    [Fact]
    public void AHaltedBattleWaitsAlsoForAnotherLanguage()
    {
        Launcher.Start();
        FramesUntil(IsFighting);
        Frames(200);
        Click("Bar", "Menu");
        Click("Pause", "Settings");
        int frame = HostLuaBridge.Facade!.LogicFrame.FrameIndex;
        Find("Settings")!.Get<UiSlider>("Music")!.Value = 0.25f;
        Click("Settings", "English");
        FramesUntil(() => Preferences.GetString("LanguageCode", "") == "EN" && IsHalted());
        Assert.Equal("Settings", ((UiButton)Find("Pause")!.Get<UiButton>("Settings")!).ButtonText!.Text);
        Assert.Equal(frame, HostLuaBridge.Facade!.LogicFrame.FrameIndex);
        Assert.Equal(0.25f, HostLuaBridge.Facade.RetrieveMediator<SoundMediator>()!.BackgroundVolume);
        Click("Pause", "GoOn");
        FramesUntil(() => HostLuaBridge.Facade!.LogicFrame.FrameIndex > frame + 5);
    }

    [Fact]
    public void PoisonThreatensWhereItIsSeen()
    {
        Preferences.SetString("LanguageCode", "EN");
        StartWith("season");
        FramesUntil(IsFighting);
        FramesUntil(() => Find("Bar") != null);
        Frames(600); // the bar has said what the battle is about
        MapData map = HostLuaBridge.Facade!.RetrieveProxy<CSCommon.Map.MapProxy>().Manager.Current;
        StandAtTheEdge();
        Frames(12);
        Assert.True(Troops.MyTroop!.IsStayPoison);
        Assert.Equal("", Read("Bar", "Message"));
        HostLuaBridge.Facade.RetrieveProxy<CSCommon.SafeArea.SafeAreaProxy>().ForceNextSafeArea();
        FramesUntil(() =>
        {
            StandAtTheEdge();
            return Read("Bar", "Message") == "Out of the poison!";
        });

        void StandAtTheEdge() => Troops.MyTroop!.Position = map.Clamp(new(map.Size.x, 0, map.Size.y / 2), Troops.MyTroop.Radius);
    }

    [Fact]
    public void ASkillThatCantBeUsedSaysWhy()
    {
        Preferences.SetString("LanguageCode", "EN");
        StartWith("season");
        FramesUntil(IsFighting);
        FramesUntil(() => Find("Bar") != null);
        string aim = Read("Bar", "Message");
        HeroData hero = Troops.MyTroop!.Heroes[0];
        hero.Anger = 0;
        Press(Key.D2);
        FramesUntil(() => Read("Bar", "Message") == "Not charged yet");
        hero.Anger = 10_000;
        Press(Key.D2);
        FramesUntil(() => Read("Bar", "Message") == "No enemy is near");
        FramesUntil(() => Read("Bar", "Message") == aim);
    }

    [Fact]
    public void APropIsUsedFromItsSlot()
    {
        Launcher.Start();
        FramesUntil(IsFighting);
        FramesUntil(() => Find("Bar") != null);
        PropProxy props = HostLuaBridge.Facade!.RetrieveProxy<CSCommon.Prop.PropProxy>();
        const int boots = 202;
        props.AddProp(Troops.MyTroop!, Troops.MyTroop!.Position, boots);
        FramesUntil(() => Find("Bar")!.Get("Prop1")!.ActiveSelf);
        Click("Bar", "Prop1");
        FramesUntil(() => !Find("Bar")!.Get("Prop1")!.ActiveSelf);
    }

    [Fact]
    public void AHoleThatGrowsKeepsTheCountOfItsGold()
    {
        Preferences.SetString("LanguageCode", "EN");
        StartWith("black-hole");
        FramesUntil(() => HostLuaBridge.Facade?.RetrieveProxy<BlackHoleProxy>().Manager.MyHole != null && Find("Bar") != null);
        BlackHoleProxy holes = HostLuaBridge.Facade!.RetrieveProxy<BlackHoleProxy>();
        BlackHoleData hole = holes.Manager.MyHole!;
        holes.UpdateGold(hole, hole.Level.UpgradeExp);
        Assert.Equal(2, hole.Level.Level);
        Frames(70); // the count is written with the clock
        Assert.Equal($"Gold {holes.Manager.TotalGold}", Read("Bar", "Tally"));
        holes.TimeUp();
        FramesUntil(() => Find("Result") != null);
        Assert.Contains($"Gold {holes.Manager.TotalGold}", Read("Result", "Detail"));
    }

    [Theory]
    [InlineData("Away with the loot")]
    [InlineData("Defeat")]
    public void ARiftIsLeftThroughThePortalOfItsBoss(string end)
    {
        Preferences.SetString("LanguageCode", "EN");
        StartWith("rift");
        FramesUntil(IsFighting);
        FramesUntil(() => Find("Bar") != null);
        FramesUntil(ASignShowsTheWay);
        GameFacade facade = HostLuaBridge.Facade!;
        RoleData? guard = null;
        foreach (RoleData role in facade.RetrieveProxy<CSCommon.Role.RoleProxy>().Manager.RoleDic.Values)
        {
            if (role is not MonsterData { Category: MonsterData.MonsterEnum.Boss } boss)
                continue;
            boss.Position = Troops.MyTroop!.Position;
            facade.RetrieveProxy<CSCommon.MysteryLand.MysteryLandProxy>().MonsterDie(boss, null);
            guard = boss;
        }
        FramesUntil(() => Find("Bar")!.Get("Leave")!.ActiveSelf);
        FramesUntil(() => !ASignShowsTheWay());
        if (end == "Defeat")
            Beat([.. Troops.MyTroop!.Heroes], guard!);
        else
            Click("Bar", "Leave");
        Assert.Equal(end, ReadResult().Title);

        static bool ASignShowsTheWay() => Find("Signpost") is { } signpost && signpost.Get("Sign")!.ActiveSelf;
    }

    /// <summary>The game points out those of the first battle, but not those of the second.</summary>
    [Theory]
    [InlineData("mid-road")]
    [InlineData("clan-war-2")]
    public void TheSignLeadsToTheCrystalThatDecides(string battle)
    {
        StartWith(battle);
        FramesUntil(() => Find("Signpost") is { } signpost && signpost.Get("Sign")!.ActiveSelf && signpost.Get<UiImage>("Face")!.Sprite != null);
        Assert.Equal("crystal", Find("Signpost")!.Get<UiImage>("Face")!.Sprite!.Name);
    }

    [Fact]
    public void LineUpsThatMeetOneAfterAnotherHaveTheirRoundsCounted()
    {
        Preferences.SetString("LanguageCode", "EN");
        Launcher.Start();
        Click("Bar", "Menu");
        Click("Pause", "Home");
        Click("Home", "Tab2");
        Click("Home", "Battles", cell: 4);
        FramesUntil(() => Find("Bar") != null && Read("Bar", "Tally") == "Round 1");
        Beat([.. Troops.Troops[1].Heroes], Troops.MyTroop!.Heroes[0]);
        FramesUntil(() => Read("Bar", "Tally") != "Round 1");
        Assert.Equal("Round 2", Read("Bar", "Tally"));
    }

    [Fact]
    public void GuardiansHearThatTheirCityFell()
    {
        Preferences.SetString("LanguageCode", "EN");
        StartWith("clan-guardian");
        FramesUntil(IsFighting);
        Decide(isWon: false);
        Assert.Equal(("Defeat", "The city has fallen"), ReadResult());
    }

    [Fact]
    public void VolumesStayWhenTheWindowClosesBeforeTheSettings()
    {
        Launcher.Start();
        Click("Bar", "Menu");
        Click("Pause", "Settings");
        FramesUntil(() => Find("Settings") != null);
        Find("Settings")!.Get<UiSlider>("Music")!.Value = 0.25f;
        SceneManager.Reset();
        Assert.Equal(0.25f, Preferences.GetFloat("menus.Music", 1f));
    }

    [Fact]
    public void APanelThatCouldNotBeLoadedComesWithTheNextClick()
    {
        Launcher.Start();
        Click("Bar", "Menu");
        string root = Ombrel.Engine.Content.Root;
        Ombrel.Engine.Content.Root = "nowhere";
        try
        {
            Click("Pause", "Settings");
            FramesUntil(() => Errors.Count > 0);
        }
        finally
        {
            Ombrel.Engine.Content.Root = root;
        }
        Click("Pause", "Settings");
        FramesUntil(() => Find("Settings") != null);
    }

    [Fact]
    public void ABattleWithoutItsFileLeadsBackToTheMenu()
    {
        Launcher.Start();
        Click("Bar", "Menu");
        Click("Pause", "Home");
        FramesUntil(() => Find("Home") != null);
        UiPanel home = Find("Home")!;
        string folder = Ombrel.Kernal.Content.Folder;
        Ombrel.Kernal.Content.Folder = "nowhere";
        try
        {
            Click("Home", "Battles", cell: 0);
            FramesUntil(() => Find("Home") is { } other && other != home);
        }
        finally
        {
            Ombrel.Kernal.Content.Folder = folder;
        }
    }

    [Fact]
    public void AHeroOfSeveralWavesIsNamedOnceInTheResult()
    {
        StartWith("tower-dungeon");
        FramesUntil(() => Find("Result") != null, LogicFrame.FrameInterval);
        UiScrollView heroes = Find("Result")!.Get<UiScrollView>("Heroes")!;
        string[] deeds = [.. Enumerable.Range(0, heroes.GetShowCount()).Select(i => heroes.GetShownItemByIndex(i)!.Get<UiText>("Numbers")!.Text)];
        Assert.True(deeds.Length > 4);
        Assert.Distinct(deeds);
    }

    [Fact]
    public void APlayersTourLeavesNothingBehind()
    {
        Preferences.SetString("LanguageCode", "EN");
        Launcher.Start();
        Click("Bar", "Menu");
        Click("Pause", "Home");
        Click("Home", "Tab2");
        Assert.Equal("Arenas", Read("Home", "Group"));
        Click("Home", "Battles", cell: 0);
        FramesUntil(() => Find("Result") != null, LogicFrame.FrameInterval);
        (string Title, string Detail) result = ReadResult();
        Assert.Equal("Victory", result.Title);
        Assert.Equal(4, Find("Result")!.Get<UiScrollView>("Heroes")!.GetCount());
        LookAtTheMap();
        Assert.Equal(result, ReadResult());
        Click("Result", "Watch");
        FramesUntil(() => Find("Result") == null);
        FramesUntil(() => Find("Result") != null, LogicFrame.FrameInterval);
        Assert.Equal(result, ReadResult());
        LookAtTheMap();
        Assert.Equal(result, ReadResult());

        Click("Result", "Home");
        Click("Home", "Language");
        FramesUntil(() => Find("Home") is { } home && home.Get<UiText>("Group")!.Text == "旷野混战");
        LookAround(times: 2);
        (int, int) before = CountWhatIsLeft();
        LookAround(times: 50);
        Assert.Equal(before, CountWhatIsLeft());

        static void LookAtTheMap()
        {
            Press(Key.M);
            FramesUntil(() => SceneObject.Find("/Scene/SandTableActor") != null && Find("Result") == null);
            Press(Key.M);
        }

        static void LookAround(int times)
        {
            for (int i = 0; i < times; i++)
            {
                Click("Home", "Settings");
                Click("Settings", "Close");
                Click("Home", i % 2 == 0 ? "SandTable" : "League");
                Click("Bar", "Back");
            }
        }
    }

    /// <summary>Objects of the interface, and holders of the panels' templates, when the closed ones have gone.</summary>
    private static (int Objects, int Holders) CountWhatIsLeft()
    {
        UIFramework.UI!.InstanceExpireTime = 1f;
        Frames(300);
        for (int i = 0; i < 3; i++)
        {
            LuaEngine.Instance.LuaEnv!.Collect();
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Frames(1);
        }
        Assert.InRange(LuaEngine.Instance.LuaEnv!.HostCount, 0, 5); // what scripts hold, and who listens to it
        string[] templates = ["Menus/Home", "Menus/Settings", "Maps/Bar", "Battle/Bar", "Battle/Pause", "Battle/Result"];
        return (Count(SceneObject.Find("/UIFramework")!.Transform),
            templates.Sum(name => AssetsFactory.Instance.RefCountOf(UIFramework.AssetBridge!.GetUIFormAsset(name))));

        static int Count(Transform node) => 1 + Enumerable.Range(0, node.ChildCount).Sum(i => Count(node.Child(i)));
    }

    private static void Press(Key key)
    {
        Platform.Input.FeedKey(key, true);
        Frames(2);
        Platform.Input.FeedKey(key, false);
        Frames(2);
    }

    private static bool IsFighting() => HostLuaBridge.Facade is { LogicFrame.FrameIndex: > 0 } && Troops.MyTroop != null;

    private static bool IsHalted() => IsFighting() && Find("Pause") != null;

    /// <summary>An open panel by the name of its template.</summary>
    private static UiPanel? Find(string panel) =>
        SceneObject.Find("/UIFramework/UI/Root")?.GetComponentsInChildren<UiPanel>().FirstOrDefault(open => open.Name == panel && open.UIForm != null);

    /// <summary>What opens when a battle is over; a kind may have a panel of its own.</summary>
    private static UiPanel? FindResult() =>
        SceneObject.Find("/UIFramework/UI/Root/Middle")?.GetComponentsInChildren<UiPanel>().Find(static open => open.UIForm != null);

    private static string Read(string panel, string widget) => Find(panel)!.Get<UiText>(widget)!.Text;

    private static (string Title, string Detail) ReadResult()
    {
        FramesUntil(() => Find("Result") != null);
        return (Read("Result", "Title"), Read("Result", "Detail").Split("   ")[0]);
    }

    /// <param name="cell">Of a list, one that is in view.</param>
    private static void Click(string panel, string widget, int cell = -1)
    {
        FramesUntil(() => Find(panel) != null);
        Frames(30); // it opens with a movement
        Component clicked = cell < 0 ? Find(panel)!.Get(widget)!.Transform : Find(panel)!.Get<UiScrollView>(widget)!.GetListCell(cell)!;
        var place = (RectTransform)clicked.SceneObject.Transform;
        Camera camera = SceneObject.Find("/UICamera")!.GetComponent<Camera>()!;
        Platform.Input.FeedMouse(RectGeometry.WorldToScreen(camera, place.TransformPoint(new(place.Rect.Center, 0f))));
        Platform.Input.FeedButton(0, true);
        Frames(2);
        Platform.Input.FeedButton(0, false);
        Frames(2);
    }

    private static RoleData FindCrystal(Predicate<GroupData> isMeant)
    {
        GameFacade facade = HostLuaBridge.Facade!;
        StageProxy stage = facade.RetrieveProxy<StageProxy>();
        return facade.RetrieveProxy<CSCommon.WildMonster.WildMonsterProxy>().Manager.Groups
            .First(group => stage.Mode.IsCrystal(group) && isMeant(group)).MainLeader!;
    }

    private static void Beat(RoleData[] beaten, RoleData attacker)
    {
        FightCalculator calculator = HostLuaBridge.Facade!.RetrieveProxy<FightProxy>().Calculator;
        foreach (RoleData role in beaten)
        {
            calculator.TakeDamage(
                role, fix.MaxValue, attacker, FightCalculator.DamageType.Skill, false, true, OtherDamageType.None, 0, null, false);
        }
    }

    private static void Decide(bool isWon)
    {
        GameFacade facade = HostLuaBridge.Facade!;
        int own = Troops.MyTroop?.Camp ?? Config.BlueCamp;
        RoleManager roles = facade.RetrieveProxy<CSCommon.Role.RoleProxy>().Manager;
        for (int i = 0; i < 2000 && FindResult() == null; i++)
        {
            for (int k = 0; k < 10; k++)
                facade.Update(LogicFrame.FrameInterval);
            List<RoleData> winners = [], beaten = [];
            foreach (RoleData role in roles.RoleDic.Values)
            {
                if (role is { IsDead: false, IsLeader: true, Group: (TroopData or MonsterGroupData) and var group })
                    (group.Camp == own == isWon ? winners : beaten).Add(role);
            }
            if ((winners.Find(role => role is HeroData) ?? winners.FirstOrDefault()) is { } winner)
                Beat([.. beaten], winner);
            EngineLoop.Frame(LogicFrame.FrameInterval);
        }
    }
}
