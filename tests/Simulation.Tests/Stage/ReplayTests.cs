using System.Diagnostics;
using System.Text;
using System.Text.Json;
using CSCommon.Frame;
using CSCommon.GameState;
using CSCommon.Stage;
using Frame;
using Google.Protobuf;
using Ombrel.Client.Tests.Base;
using Protocol;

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
    public void AReplayAndTheVerificationEndAsTheBattleDid()
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("duel");
        BattleTrace battle = BattleTrace.Play(game.Facade, response);

        GameRecorder.Instance.ReadyPlayer(CsPworldType.PworldtypeDuel);
        var driver = new BattleDriver(game.Facade);
        driver.Start();
        Assert.True(GameRecorder.Instance.IsReplay);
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
        Assert.True(verification!.IsFinished);
        Assert.True(verification.Req.Duel.IsWin);
        Assert.Equal([100001u, 100002u], verification.State.Select(state => state.Uin));

        player.ResetVerification(response);
        Assert.Null(player.VerifyOneStep(new CsFrame { Index = 1 }));
        verification = player.VerifyAll([]);
        Assert.True(verification.IsFinished);
        Assert.Equal(battle.LastFrame, verification.FrameIndex);
        Assert.Empty(game.Complaints);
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
            GameRecorder.Instance.Record(new CsFrame { Index = 3 });
        GameRecorder.Instance.Save();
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
        GameRecorder.Instance.ReadyPlayer(CsPworldType.PworldtypeDuel);
        Assert.False(game.Get<StageProxy>().IsInStage);
        Assert.Contains("播放失败：", Assert.Single(game.Complaints));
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
        GameRecorder.Instance.ReadyPlayer("record", CsPworldType.PworldtypeDuel, results.Add);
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
        Assert.Equal(good, GameRecorder.Instance.IsReplay);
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
        Assert.False(GameRecorder.Instance.IsReplay);
    }
}
