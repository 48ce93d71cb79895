using CSCommon.GameState;
using Frame;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.Scripting;

/// <summary>The game with the scripts that come with it.</summary>
public sealed class StartScriptsTests : ProgramTest
{
    private const string Functions = """
        URLEncode ShowLog GetServerTime SetServerTime BackToLauncherScene BackToLoginScene SetRenderQuality
        ForceRebuildLayoutGroup FirstUIPanelWasShown EnterStage GiveUpStage ExitStage Pause UIToWorldPoint ScreenToWorldPoint
        SetFPS EnablePerformantRenderer UseSkill FillAnger SetUId SetToken SetUploadFramesUrl SetGameServerAddress GameStart
        EnableScreenGrey SetWxPlayerInfo SetPartnerId SetVibrate Vibrate SetColorTeamIndex SelectTarget SetSpriteRendererLayer
        SpriteSheetRendererOpen SpriteSheetRendererPause SetObservedTroop SkipFight SetTimeScale SetOnlineState
        SetBattleBacktrackId DisableMove MsgPWorldLeaveRes UpdateLoadingProgress GetCampaignPlayerInfo PrepareNextWave
        EnterGuildLeague LeaveGuildLeague SetPlayerInfoGuildLeague LookToMeGuildLeague GetTileDataByIdGuildLeague DontRender
        GetUnitsCount GetPickupSoldiers PreviewRogue ClearRoguePreview AddRogueAbility SetCameraSize FightStoryNetOp
        SetGamePause Replay SetCDN EnterSandTable ExitSandTable SandTableFocus UpgradeBuild UpdateBuildHp SellBuild TDStartBattle
        EnterNextRound ReviveResetRound PrepareGameData EmBattleHeroPointData PlayEventEffect ClearEventEffect ChangeBuildSolider
        GetTDDamageStatistics GetBuildingSlotViewPos
        """;

    private static LuaRuntime Lua => LuaEngine.Instance.LuaEnv!;

    [Fact]
    public void BattlesFollowEachOther()
    {
        Launcher.Start();
        for (int battle = 1; battle <= 2; battle++)
        {
            FramesUntil(() => Said("result: ") == battle, LogicFrame.FrameInterval);
            Assert.Equal(battle, Said("battle: "));
            Frames(30);
            Assert.Equal(battle, Said("battle: ")); // the next one waits for the player
            Platform.Input.FeedKey(Key.Space, true);
            Frames(2);
            Platform.Input.FeedKey(Key.Space, false);
            Frames(1);
        }
        Assert.Equal(3, Said("battle: "));
        Assert.Empty(Errors);
    }

    [Fact]
    public void ScriptsHearOfEveryFrameAndMayFail()
    {
        Launcher.Start();
        FramesUntil(() => LuaEngine.Instance.LuaEnv != null);
        Lua.Run("""
            frames, times = 0, {}
            function LuaHostBridge.LuaUpdate(delta_time) frames = frames + 1 end
            function LuaHostBridge.UpdateStageTime(seconds) time = seconds end
            function LuaHostBridge.LevelUp(troop, level) error("broken on purpose") end
            """, "=test");
        FramesUntil(() => SceneObject.Find("/GameEntry")!.GetComponent<GameEntry>()!.IsReady);
        Lua.Run("frames = 0", "=test");
        Frames(7);
        HostLuaBridge.UpdateStageTime(-3f);
        Lua.Run("print(frames, time)", "=test");
        Assert.Equal("7\t0.0", Lines[^1]);
        Assert.Throws<ScriptException>(() => CSCommon.Scripting.HostToLua.Instance!.ShowOverlay("nothing that is there"));

        Assert.Empty(Errors);
        HostLuaBridge.LevelUp(1, 2);
        string error = Assert.Single(Errors);
        Assert.StartsWith("call luaFunction error, function name: LevelUp exception: test:4: broken on purpose", error);
    }

    /// <summary>Scripts don't know of each other, and the game remembers whom it has called.</summary>
    [Fact]
    public void AllScriptsHearTheSameEvent()
    {
        Launcher.Start();
        FramesUntil(() => LuaEngine.Instance.LuaEnv != null);
        string Hear(Action tell)
        {
            Lines.Clear();
            tell();
            return string.Join(' ', Lines);
        }

        static void Tell() => HostLuaBridge.LevelUp(1, 2);
        static void Read(string script, string code) => Lua.Run(code, script);
        Read("=bar", "function LuaHostBridge.LevelUp(troop, level) print('bar', level) end");
        Assert.Equal("bar\t2", Hear(Tell));
        for (int i = 0; i < 2; i++) // as when it is read anew
        {
            Read("=scores", """
                local others = LuaHostBridge.LevelUp
                function LuaHostBridge.LevelUp(...) others(...) print("scores") end
                """);
        }
        Read("=broken", "function LuaHostBridge.LevelUp() error('on purpose') end");
        Read("=last", "function LuaHostBridge.LevelUp() print('last') end");
        Assert.Equal("bar\t2 scores last", Hear(Tell));
        Assert.StartsWith("call luaFunction error, function name: LevelUp exception: broken:1: on purpose\nstack", Assert.Single(Errors));

        Read("=bar", "function LuaHostBridge.LevelUp() print('bar again') end");
        Read("=scores", "LuaHostBridge.LevelUp = nil");
        Assert.Equal("bar again last", Hear(Tell));
        Assert.Equal("last:2: a second LevelUp takes the first one's place", Hear(static () => Read("=last", """
            function LuaHostBridge.LevelUp() print("never") end
            function LuaHostBridge.LevelUp() print("at last") end
            """)));
        Assert.Equal("bar again at last", Hear(Tell));

        Read("=list", """
            local function listen(name, call) LuaHostBridge[name] = call end
            listen("LevelUp", function() print("list") end)
            LuaHostBridge.AddExp = LuaHostBridge.LevelUp
            """);
        Assert.Equal("list", Hear(static () => HostLuaBridge.AddExp(1)));
        Read("=list", "function LuaHostBridge.AddExp() end"); // it has been changed
        Assert.Equal("bar again at last", Hear(Tell));

        Assert.Equal("", HostLuaBridge.GetTextFromLua(5));
        Read("=texts", "function LuaHostBridge.GetTextFromLua(id) return 'text ' .. id end");
        Read("=ears", "function LuaHostBridge.GetTextFromLua(id) end");
        Assert.Equal("text 5", HostLuaBridge.GetTextFromLua(5));
        Assert.StartsWith("typo:2: the game never calls LevelUpp\n",
            Assert.Throws<ScriptException>(() => Read("=typo", "\nfunction LuaHostBridge.LevelUpp() end")).Message);
    }

    [Fact]
    public void EveryHostNameIsThere()
    {
        Launcher.Start();
        FramesUntil(() => LuaEngine.Instance.LuaEnv != null);
        foreach (string name in Functions.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
            Lua.Run($"assert(type(Host.HostLuaBridge.{name}) == 'function', '{name}')", "=test");
        foreach (string name in (string[])["SoundMediator", "RoleMediator", "Troops", "CameraMediator", "GuideProxy", "RogueProxy", "FightStoryProxy", "TroopsProxy"])
            Lua.Run($"assert(type(Host.HostLuaBridge.{name}) == 'userdata', '{name}')", "=test");
        Lua.Run("""
            local game = Host.HostLuaBridge
            assert(game.URLEncode("a b&c~") == "a+b%26c%7E")
            assert(game.PlatformData:find("#IsEmulator=False$"))
            assert(game.GetResVersion == "")
            assert(game.TroopsProxy == game.TroopsProxy)
            local point = game.ScreenToWorldPoint(game.UIToWorldPoint({x = 3, y = 0, z = 4}))
            assert(math.abs(point.x - 3) < 0.01 and math.abs(point.z - 4) < 0.01)
            game.SetGamePause(true)
            game.FightStoryNetOp("30,0,0,0,0")
            assert(not pcall(game.FightStoryNetOp, "30,0"))

            -- outside of tower defence
            game.EmBattleHeroPointData("1,2,3")
            game.UpgradeBuild(1, 0, false, false)
            assert(#game.GetTDDamageStatistics() == 0)
            assert(#Host.LuaToHost.GetTDWaveMonsterSpawnData(1, 1) == 0)
            assert(not Host.LuaToHost.IsPointAtShop(point))
            local nobody = game.GetBuildingSlotViewPos(5)
            assert(nobody.SlotId == 5 and nobody.TriggerId == 0 and nobody.RolePos.x == 0)
            """, "=test");
        Assert.Equal(30, HostLuaBridge.Facade!.RetrieveProxy<CSCommon.Gamepad.GamepadProxy>().Manager.ButtonWord);
        Assert.Empty(Errors);
        Lua.Run("Host.HostLuaBridge.EnterStage() Host.HostLuaBridge.GameStart()", "=test");
        Assert.Equal([" 没有收到进副本协议，为什么调用进入关卡？", "不在副本中为什么调用了开始游戏？"], Errors);
    }

    [Fact]
    public void ScriptsFindTheOwnHeroOnTheScreen()
    {
        Launcher.Start();
        FramesUntil(() => Said("battle: ") == 1);
        Frames(30);
        Lua.Run("""
            local game = Host.HostLuaBridge
            local seen = game.GetBuildingSlotViewPos(0)
            local hero = game.RoleMediator:GetRole(seen.TriggerId)
            assert(seen.TriggerId ~= 0 and seen.RolePos.x == hero.Position.x)
            assert(seen.Position.x > 0 and seen.Position.x < 1 and seen.Position.y > 0 and seen.Position.y < 1)
            assert(Host.LuaToHost.GetHeroMaxAngle(hero) == hero.Data.SkillData.CostAnger)
            print(Host.LuaToHost.GetHeroMaxAngle(hero))
            """, "=test");
        Assert.NotEqual("0.0", Lines[^1]);
    }

    /// <summary>The arrow's file is read with the first call.</summary>
    [Fact]
    public void ScriptsMarkUnits()
    {
        Launcher.Start();
        FramesUntil(() => Said("battle: ") == 1);
        Frames(30);
        Lua.Run("""
            local game = Host.HostLuaBridge
            game.RogueProxy:SetPreviewEnable(game.RoleMediator, game.TroopsProxy.Manager.MyTroop.Leaders, true)
            """, "=test");
        Transform head = HostLuaBridge.Facade!.RetrieveMediator<RoleMediator>()!.MyRole!.Model.Head!;
        FramesUntil(() => head.Find("highlightArrow") is { SceneObject.ActiveSelf: true });
    }

    [Fact]
    public void ScriptsChangeNoBattleThatOthersComputeToo()
    {
        Launcher.Start();
        FramesUntil(() => HostLuaBridge.Facade is { LogicFrame.IsStart: true });
        GameFacade facade = HostLuaBridge.Facade!;
        fix FilledAnger(bool isLocal)
        {
            facade.LogicFrame.IsLocalMode = isLocal;
            Lua.Run("Host.HostLuaBridge.FillAnger()", "=test");
            return facade.RetrieveProxy<CSCommon.Troops.TroopsProxy>().Manager.MyTroop!.Heroes[0].Anger;
        }
        Assert.True(FilledAnger(isLocal: false) < FilledAnger(isLocal: true));
        facade.LogicFrame.IsLocalMode = false;
        float interval = LogicFrame.FrameInterval;
        Lua.Run("Host.LuaToHost.SetFrameRate(20)", "=test");
        Assert.Equal(interval, LogicFrame.FrameInterval);
    }

    [Fact]
    public void ALoginHoldsThoughThePlayerWatchesOthersMeanwhile()
    {
        Launcher.Start();
        FramesUntil(() => HostLuaBridge.Facade is { LogicFrame.IsStart: true });
        GameStateManager account = HostLuaBridge.Facade!.RetrieveProxy<GameStateProxy>().Manager;
        account.OwnUin = 5;
        uint watched = account.Uin;
        Lua.Run("Host.HostLuaBridge.SetUId(7)", "=test");
        Assert.Equal(watched, account.Uin);
        Lua.Run("Host.HostLuaBridge.ExitStage()", "=test");
        Assert.Equal(7u, account.Uin);
    }

    /// <summary>The rest of its troops would come into the next one. The battle itself tells of the one, its pictures of the other.</summary>
    [Theory]
    [InlineData("CreateTroopDone")]
    [InlineData("UpdateObservedHeroSkill")]
    public void ScriptsMayLeaveABattleWhileItIsMade(string call)
    {
        Launcher.Start();
        FramesUntil(() => Said("battle: ") == 1);
        Lua.Run($$"""
            local game = Host.HostLuaBridge
            local function enter(battle)
              game.ExitStage()
              Host.LocalServer.Enter(battle)
              game.EnterStage()
            end
            local others = { "arena", "duel" }
            function LuaHostBridge.{{call}}()
              local battle = table.remove(others, 1)
              if battle then enter(battle) end
            end
            enter("season")
            print("troops: " .. #game.TroopsProxy.Manager.Troops)
            """, "=test");
        Assert.Equal("troops: 2", Lines[^1]);
        Assert.Empty(Errors);
    }

    [Fact]
    public void ScriptsHearOfTheGroupsAndTheOwnSkills()
    {
        Launcher.Start();
        FramesUntil(() => LuaEngine.Instance.LuaEnv != null);
        Lua.Run("""
            function LuaHostBridge.CreateAllTroopsDone(groups)
              local count = 0
              for group, view in pairs(groups) do count = count + (view.Data == group and 1 or 0) end
              print("groups: " .. (count == #groups and count > 1 and "all" or count))
            end
            function LuaHostBridge.UpdateObservedHeroSkill(skills)
              if #skills > 0 then print("skills: " .. skills[0].HeroId .. " " .. skills[0].SkillId) end
            end
            """, "=test");
        FramesUntil(() => Said("battle: ") == 1);
        Frames(30);
        Assert.Equal(1, Said("groups: all"));
        Assert.Equal(1, Said("skills: "));
    }

    [Fact]
    public void AfterARestartScriptsListenAnew()
    {
        Platform.Input.FeedMouse(new(500f, 900f));
        for (int start = 1; start <= 2; start++)
        {
            Launcher.Start();
            FramesUntil(() => LuaEngine.Instance.LuaEnv != null);
            Lua.Run("""
                local input = Host.InputManager.Instance
                input:AddLuaListener(0, function(point) print("touch: " .. point.x) end)
                function LuaHostBridge.ExitGame() Host.InputManager.Instance:RemoveListeners(0) end
                function LuaHostBridge.OnTweenKill(id) print("killed: " .. id) end
                local movement = Host.LuaToHost.TweenLocalMove(Host.GameGlobalSetting.UIRoot, {x = 1, y = 0}, 100, 1)
                Host.Tween.TweenOnKill(movement, 5)
                """, "=test");
            FramesUntil(() => SceneObject.Find("/GameEntry")!.GetComponent<GameEntry>()!.IsReady);
            Platform.Input.FeedButton(0, true);
            Frames(2);
            Platform.Input.FeedButton(0, false);
            Frames(2);
            Assert.Equal(start, Said("touch: 500"));
            SceneManager.LeaveForEmpty("between");
            Assert.Equal(start, Said("killed: 5"));
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void NoArgumentEndsTheProgram()
    {
        Launcher.Start();
        FramesUntil(() => Said("battle: ") == 1);
        Lua.Run($"names = [[{Functions}]]", "=test");
        Lua.Run("""
            local game, function_of_theirs = Host.HostLuaBridge, function() error("on purpose") end
            local odd = {
              {}, {0/0, 0/0, 0/0, 0/0}, {math.huge, -math.huge}, {math.mininteger, math.maxinteger, -1}, {"text", "x", "y"},
              {{}, {}, {}}, {function_of_theirs, function_of_theirs}, {game.TroopsProxy, game.Troops}, {io.stdout, coroutine.create(print)},
            }
            for name in names:gmatch("%S+") do
              -- settings would outlast the test
              local is_setting = name:find("^Set") or name:find("^Enable") or name:find("^Sprite") or name == "ShowLog"
              for _, arguments in ipairs((is_setting or name:find("^BackTo")) and {} or odd) do
                local fine, problem = pcall(game[name], table.unpack(arguments))
                assert(fine or problem:find("host exception", 1, true), name)
              end
            end
            """, "=test");
        Frames(60);
        GC.Collect();
        Lua.Run("collectgarbage() print('alive')", "=test");
        Assert.Equal("alive", Lines[^1]);
        Assert.True(float.IsFinite(Clock.Time));
    }

    private int Said(string beginning) => Lines.Count(line => line.StartsWith(beginning, StringComparison.Ordinal));
}
