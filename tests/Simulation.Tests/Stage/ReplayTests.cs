using System.Diagnostics;
using System.Text;
using System.Text.Json;
using CSCommon.Bullet.Data;
using CSCommon.Frame;
using CSCommon.TowerDefenceRoom;
using Google.Protobuf.Collections;
using Ombrel.Client.Tests.Base;

namespace Ombrel.Simulation.Tests.Stage;

public sealed class ReplayTests : IDisposable
{
    private const string TraceVariable = "OMBREL_TRACE_TO";

    private readonly string _folder = Directory.CreateTempSubdirectory("ombrel-replay-").FullName;
    private readonly string _path = GameRecorder.FilePath;

    public ReplayTests()
    {
        GameRecorder.FilePath = Path.Combine(_folder, "{0}.r");
        GmTools.Enabled = true;
    }

    public void Dispose()
    {
        GmTools.Enabled = false;
        GameRecorder.FilePath = _path;
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Other battles leave nothing behind: the duel after them is that of a process that played nothing else.</summary>
    [Fact]
    public void TheSameDuelInAFreshProcessAndAfterTenBattles()
    {
        string file = Environment.GetEnvironmentVariable(TraceVariable) ?? Path.Combine(_folder, "fresh");
        using var game = new TestGame();
        if (Environment.GetEnvironmentVariable(TraceVariable) != null)
        {
            BattleTrace.Play(game.Facade, BattleDriver.Sample("duel")).Save(file);
            return;
        }
        PlayInAProcessOfItsOwn(file);
        string[] others = ["arena", "tower-dungeon", "simulation", "season-tower", "duel-plus"];
        for (int i = 0; i < 10; i++)
            BattleTrace.Play(game.Facade, BattleDriver.Sample(others[i % others.Length]), frames: 300);
        Assert.Null(BattleTrace.Load(file).DifferenceTo(BattleTrace.Play(game.Facade, BattleDriver.Sample("duel"))));
    }

    private static void PlayInAProcessOfItsOwn(string traceFile)
    {
        string program = Path.ChangeExtension(typeof(ReplayTests).Assembly.Location, OperatingSystem.IsWindows() ? ".exe" : null);
        var start = new ProcessStartInfo(
            program, ["-method", $"{typeof(ReplayTests).FullName}.{nameof(TheSameDuelInAFreshProcessAndAfterTenBattles)}"])
        {
            RedirectStandardOutput = true,
        };
        start.Environment[TraceVariable] = traceFile;
        using Process process = Process.Start(start)!;
        string output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Assert.True(process.ExitCode == 0 && File.Exists(traceFile), output);
    }

    [Fact]
    public void ABattleThatCantBeRecordedEndsAllTheSame()
    {
        File.WriteAllText(Path.Combine(_folder, "file"), "");
        GameRecorder.FilePath = Path.Combine(_folder, "file", "{0}.r");
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("tower-defence"));
        game.Facade.RetrieveProxy<GameStateProxy>().TdGameOver(); // a round is over, the battle goes on
        Assert.False(driver.IsFinished);
        driver.Leave();

        bool isOver = false;
        game.Facade.AddEventListener(MEventType.GameOver, _ => isOver = true, 0);
        BattleTrace.Play(game.Facade, BattleDriver.Sample("duel"));
        Assert.True(isOver);
    }

    [Fact]
    public void AReplayAndTheVerificationEndAsTheBattleDid()
    {
        using var game = new TestGame();
        CsVerification verification = PlayReplayAndVerify(game, BattleDriver.Sample("duel"));
        Assert.True(verification.IsFinished);
        Assert.True(verification.Req.Duel.IsWin);
        Assert.Equal([100001u, 100002u], verification.State.Select(state => state.Uin));
        int last = verification.FrameIndex;

        LogicFrame player = game.Facade.LogicFrame;
        player.ResetVerification(BattleDriver.Sample("duel"));
        Assert.Null(player.VerifyOneStep(new CsFrame { Index = 1 }));
        Assert.Same(verification, player.VerifyAll([]));
        Assert.Equal((true, last), (verification.IsFinished, verification.FrameIndex));
        Assert.Empty(game.Complaints);
    }

    /// <summary>Two troops whose heroes have skills and bullets of every kind between them.</summary>
    [Fact]
    public void SoDoArmiesThatUseEveryKindOfAttack()
    {
        const int Fold = 990101;
        const int CallPets = 990201;
        const int SacrificePets = 990301;
        using var game = new TestGame(
            ("HeroSkillLevelDef", $"{Fold}|6201|||0\n{CallPets}|6302|||0\n{SacrificePets}|6202|||0"),
            // Little anger for the slow ones, pets only now and then, and a hero whose attack jumps.
            ("Skill", string.Join('\n',
                SampleRow("Skill", 6001, (13, "30")), SampleRow("Skill", 6006, (13, "30")),
                SampleRow("Skill", 6302, (11, "20000")), SampleRow("Skill", 5004, (38, "5")))));
        CsPworldEnterRes response = BattleDriver.Sample("duel");
        SetHeroes(response.Players[0], (1001, 100101), (1003, 101301), (1005, 100501), (1002, CallPets), (1004, SacrificePets));
        SetHeroes(response.Players[1], (1002, 100201), (1004, 101401), (1006, 100601), (1005, 101201), (1001, Fold));
        var ways = new HashSet<Enum>();
        game.Facade.AddEventListener(MEventType.Fight, args => ways.Add(args.GetData<FightBase>().Skill.FightType), 0);
        game.Facade.AddEventListener(MEventType.UpdateFormation, args =>
        {
            if (args.GetData<TroopData>().FoldMode)
                ways.Add(SkillData.FightEnum.CombineSoldier);
        }, 0);
        game.Facade.AddEventListener(MEventType.AddSkillBullet, args => ways.Add(args.GetData<BulletData>().Trajectory), 0);

        Assert.True(PlayReplayAndVerify(game, response).IsFinished);

        Assert.Empty(Enum.GetValues<SkillData.FightEnum>().Cast<Enum>().Concat(Enum.GetValues<BulletData.TrajectoryEnum>().Cast<Enum>()).Except(ways));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void WatchingOthersKeepsTheOwnRecording()
    {
        using var game = new TestGame();
        BattleTrace.Play(game.Facade, BattleDriver.Sample("duel"));
        string file = Path.Combine(_folder, (int)CsPworldType.PworldtypeDuel + ".r");
        byte[] own = File.ReadAllBytes(file);
        CsPworldEnterRes others = BattleDriver.Sample("duel");
        others.Uin = 0;
        BattleTrace.Play(game.Facade, others);
        Assert.Equal(own, File.ReadAllBytes(file));
    }

    [Theory]
    [InlineData("season")]
    [InlineData("rift")]
    public void WhoWatchesOthersSeesThemFightOnUntilTheLastFalls(string battle)
    {
        using var game = new TestGame();
        CsPworldEnterRes others = BattleDriver.Sample(battle);
        others.Uin = 0;
        others.Players.Add(new CsPworldPlayer(others.Players[0]) { Uin = 2, Camp = 2 });
        var driver = new BattleDriver(game.Facade);
        driver.Enter(others);
        TroopsManager troops = game.Get<TroopsProxy>().Manager;
        game.Kill(troops.MyTroop!);
        Assert.Equal((false, 2u), (driver.IsFinished, troops.ObservedTroop!.Id));
        game.Kill(troops.ObservedTroop);
        Assert.True(driver.IsFinished);
    }

    /// <summary>The connection to the game server may be lost and restored while he watches.</summary>
    [Fact]
    public void WhoLogsInWhileHeWatchesGoesOnWatching()
    {
        using var game = new TestGame();
        CsPworldEnterRes others = BattleDriver.Sample("bounty");
        others.Uin = 0;
        GameStateManager account = game.Get<GameStateProxy>().Manager;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(others);
        driver.Play(20);
        account.LogIn(8);
        TroopsManager troops = game.Get<TroopsProxy>().Manager;
        TroopData watched = troops.MyTroop!;
        game.Kill(watched);
        driver.Play(400); // he is back by then
        Assert.NotSame(watched, troops.MyTroop);
        driver.Leave();
        Assert.Equal(8u, account.Uin);
    }

    private static CsVerification PlayReplayAndVerify(TestGame game, CsPworldEnterRes response)
    {
        BattleTrace battle = BattleTrace.Play(game.Facade, response);

        // Replays are chosen on the strategic map, too.
        game.Get<CSCommon.SandTable.SandTableProxy>().EnterStage();
        game.Facade.GameRecorder.ReadyPlayer(CsPworldType.PworldtypeDuel);
        var driver = new BattleDriver(game.Facade);
        driver.Start();
        Assert.True(game.Facade.GameRecorder.IsReplay);
        Assert.Null(battle.DifferenceTo(BattleTrace.Follow(game.Facade, driver)));
        driver.Leave();

        var verified = new BattleTrace();
        LogicFrame player = game.Facade.LogicFrame;
        player.ResetVerification(response);
        CsVerification? verification = null;
        for (int i = 0; i <= battle.LastFrame; i++)
        {
            verification = player.VerifyOneStep(new CsFrame { Index = i });
            verified.Take(game.Facade);
        }
        Assert.Null(battle.DifferenceTo(verified));
        return verification!;
    }

    private static void SetHeroes(CsPworldPlayer player, params (int Hero, int Skill)[] heroes)
    {
        MapField<int, CsFormationItem> items = player.Info.Formation[0].FormationItems;
        CsFormationItem sample = items[1];
        items.Clear();
        player.Info.HeroFormats.Clear();
        for (int i = 0; i < heroes.Length; i++)
        {
            CsFormationItem item = sample.Clone();
            item.Id = i + 1;
            item.Pos = i;
            item.Hero.DefId = heroes[i].Hero;
            item.Hero.Hero.SoliderId = 2001 + i;
            item.Hero.Hero.HeroAttr.First(attribute => attribute.Id == (int)Properties.Property.MaxHp).Value = 20000;
            item.Hero.Hero.Skills.Clear();
            item.Hero.Hero.Skills.Add(heroes[i].Skill);
            items.Add(item.Id, item);
            player.Info.HeroFormats.Add(new CsHeroFormat { Id = item.Id, Level = 1, Stage = 1 });
        }
    }

    private static string SampleRow(string table, int id, params (int Column, string Text)[] changes)
    {
        string path = Path.Combine(AppContext.BaseDirectory, "content", "Config", table + ".txt");
        string[] row = File.ReadLines(path).First(line => line.StartsWith($"{id}|")).Split('|');
        foreach ((int column, string text) in changes)
            row[column] = text;
        return string.Join('|', row);
    }

    [Theory]
    [InlineData("cut short")]
    [InlineData("a wrong length")]
    [InlineData("unsorted frames")]
    [InlineData("bytes after the end")]
    public void ABrokenReplayIsRefused(string damage)
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("duel"));
        driver.Play(20);
        if (damage == "unsorted frames")
            game.Facade.GameRecorder.Record(new CsFrame { Index = 3 });
        game.Facade.GameRecorder.Save();
        driver.Leave();

        string file = Path.Combine(_folder, (int)CsPworldType.PworldtypeDuel + ".r");
        byte[] bytes = File.ReadAllBytes(file);
        switch (damage)
        {
            case "cut short":
                bytes = bytes[..^7];
                break;
            case "a wrong length":
                bytes[3] = 0x7f;
                break;
            case "bytes after the end":
                bytes = [.. bytes, 0];
                break;
        }
        File.WriteAllBytes(file, bytes);
        game.Facade.GameRecorder.ReadyPlayer(CsPworldType.PworldtypeDuel);
        Assert.False(game.Get<StageProxy>().IsInStage);
        Assert.Contains("播放失败：", Assert.Single(game.Complaints));
    }

    [Fact]
    public void ARecordingThatNoStageTakesIsNoReplay()
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("shared-room");
        response.PworldRoom = null;
        Store(game, response);
        game.Facade.GameRecorder.ReadyPlayer(response.Req.Type);
        Assert.False(game.Facade.GameRecorder.IsReplay);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoWatchesANightOfAnotherKeepsHisOwnNameAndRoom(bool isRecorded)
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("tower-defence");
        Store(game, response);
        TowerDefenceRoomProxy room = game.Get<TowerDefenceRoomProxy>();
        GameStateManager account = game.Get<GameStateProxy>().Manager;
        CsPworldRoomInfo own = new() { Day = 7 }, news = new() { Day = 8 };
        account.Uin = 7;
        room.OnPworldRoomInfo(own);
        foreach (CsPworldRoomInfo? told in new[] { null, news })
        {
            if (isRecorded)
                game.Facade.GameRecorder.ReadyPlayer(response.Req.Type);
            else
                game.Get<StageProxy>().MsgPWorldEnterRes(new(response) { Uin = 0 });
            var driver = new BattleDriver(game.Facade);
            driver.Start();
            if (told != null)
                room.OnPworldRoomInfo(told);
            Assert.Equal((response.Uin, response.PworldRoom.RoomInfo), (account.Uin, room.RoomInfo));
            driver.Leave();
            Assert.Equal((7u, told ?? own), (account.Uin, room.RoomInfo));
        }
    }

    private static void Store(TestGame game, CsPworldEnterRes response)
    {
        game.Facade.GameRecorder.Record(response);
        game.Facade.GameRecorder.Record(new CsFrame());
        game.Facade.GameRecorder.Save();
    }

    /// <summary>A stored battle is fetched and prepared, or reported as not there; never both.</summary>
    [Theory]
    [InlineData("whole", true)]
    [InlineData("without frames", true)]
    [InlineData("broken frames", false)]
    [InlineData("falling frames", false)]
    [InlineData("of a kind that nobody plays", false)]
    [InlineData("late", false)]
    public void AStoredBattle(string record, bool good)
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("duel");
        if (record == "of a kind that nobody plays")
            response.Req.Type = 0;
        int[] indices = record == "falling frames" ? [0, 4, 3] : [0, 3, 4];
        var frames = new CsFrameRes { Frames = { indices.Select(index => new CsFrame { Index = index }) } };
        string frameText = record switch
        {
            "without frames" => "",
            "broken frames" => "?",
            _ => frames.ToByteString().ToBase64(),
        };
        string? path = null;
        using var server = new TestServer(context =>
        {
            path = context.Request.Url!.AbsolutePath;
            string answer = JsonSerializer.Serialize(new { err = "", data = new { enter = response.ToByteString().ToBase64(), frames = frameText } });
            context.Response.OutputStream.Write(Encoding.UTF8.GetBytes(answer));
        });
        game.Get<GameStateProxy>().Manager.UploadUrl = server.Address.TrimEnd('/');

        var results = new List<bool>();
        game.Facade.GameRecorder.ReadyPlayer("record", CsPworldType.PworldtypeDuel, results.Add);
        var driver = new BattleDriver(game.Facade);
        if (record == "late")
            driver.Enter(BattleDriver.Sample("arena"));
        for (int i = 0; i < 2000 && results.Count == 0; i++)
        {
            MainLoop.Drain();
            Thread.Sleep(5);
        }
        Assert.Equal("/replayshow", path);
        Assert.Equal([good], results);
        Assert.Equal(good, game.Facade.GameRecorder.IsReplay);
        Assert.Equal(good, game.Complaints.Count == 0);
        if (record == "late")
            Assert.Equal(CsPworldType.PworldtypeArena, game.Get<StageProxy>().DungeonType);
        if (!good)
            return;
        driver.Start();
        driver.Play(200);
        // Without a list of frames a battle runs on empty ones.
        Assert.Equal(record == "whole" ? 5 : 200, game.Facade.LogicFrame.FrameIndex);
        driver.Leave();
        Assert.False(game.Facade.GameRecorder.IsReplay);
    }
}
