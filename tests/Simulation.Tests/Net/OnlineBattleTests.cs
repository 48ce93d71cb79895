using System.Diagnostics;
using System.Globalization;
using System.Text;
using CSCommon.Loading;
using CSCommon.Scripting;
using Google.Protobuf.Collections;
using Ombrel.Simulation.Tests.Stage;

namespace Ombrel.Simulation.Tests.Net;

/// <summary>Two processes play one battle over real sockets. Their clocks run faster than the wall's.</summary>
public sealed class OnlineBattleTests
{
    private const string ServerVariable = "OMBREL_BATTLE_SERVER";
    private const string TraceVariable = "OMBREL_TRACE_TO";
    private const double Speed = 8;
    private const int HitPoints = 47;
    private const uint Blue = 100001;
    private const uint Red = 100002;

    [Fact]
    public void TwoClientsPlayTheSameBattleAndOneOfThemIsCutOffForAWhile()
    {
        if (Environment.GetEnvironmentVariable(ServerVariable) is { } address)
        {
            new Client(Red, int.Parse(address, CultureInfo.InvariantCulture)).Play().Save(Environment.GetEnvironmentVariable(TraceVariable)!);
            return;
        }
        using var server = new BattleServer(TimeSpan.FromMilliseconds(100 / Speed), Blue, Red);
        server.Silence(Red, from: 100, to: 200);
        string folder = Directory.CreateTempSubdirectory("ombrel-online-").FullName;
        try
        {
            string file = Path.Combine(folder, "red");
            using Process red = StartOther(server.Port, file);
            var output = new StringBuilder();
            red.OutputDataReceived += (_, line) => output.AppendLine(line.Data);
            red.BeginOutputReadLine();
            Ending blue = new Client(Blue, server.Port).Play();
            Assert.True(red.WaitForExit(30000));
            Assert.True(red.ExitCode == 0 && File.Exists(file), output.ToString());

            Assert.True(server.LoginsOf(Red) > 1, "Red has never noticed that it was cut off");
            Assert.True(blue.Frames.LastFrame > 350, $"The battle ended in frame {blue.Frames.LastFrame}");
            Ending theirs = Ending.Load(file);
            Assert.Null(blue.Frames.DifferenceTo(theirs.Frames));
            Assert.Equal(blue.Players, theirs.Players);
            Assert.NotEqual(blue.Rank, theirs.Rank);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    internal static CsPworldEnterRes Response(uint uin, int port)
    {
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.Uin = uin;
        response.SvrAddress = "127.0.0.1:" + port;
        // Nobody falls, so that both see the battle to its end.
        foreach (CsFormationItem item in response.Players[0].Info.Formation[0].FormationItems.Values)
            item.Hero.Hero.HeroAttr.First(attribute => attribute.Id == HitPoints).Value *= 1000;
        CsPworldPlayer red = response.Players[0].Clone();
        red.Uin = Red;
        red.Camp = 2;
        response.Players.Add(red);
        return response;
    }

    private static Process StartOther(int port, string traceFile)
    {
        string program = Path.ChangeExtension(typeof(OnlineBattleTests).Assembly.Location, OperatingSystem.IsWindows() ? ".exe" : null);
        string test = $"{typeof(OnlineBattleTests).FullName}.{nameof(TwoClientsPlayTheSameBattleAndOneOfThemIsCutOffForAWhile)}";
        return Process.Start(new ProcessStartInfo(program, ["-method", test])
        {
            RedirectStandardOutput = true,
            Environment = { [ServerVariable] = port.ToString(CultureInfo.InvariantCulture), [TraceVariable] = traceFile },
        })!;
    }

    /// <summary>Every frame of a battle, how the players stand at its end, and the rank that this one reports.</summary>
    private sealed record Ending(BattleTrace Frames, string Players, int Rank)
    {
        public void Save(string file)
        {
            Frames.Save(file + ".frames");
            File.WriteAllText(file, $"{Rank}\n{Players}");
        }

        public static Ending Load(string file)
        {
            string[] lines = File.ReadAllText(file).Split('\n', 2);
            return new(BattleTrace.Load(file + ".frames"), lines[1], int.Parse(lines[0], CultureInfo.InvariantCulture));
        }
    }

    /// <summary>Does what the scripts and the player do. It hears each frame by the stage's time.</summary>
    private sealed class Client(uint uin, int port) : IScriptFunctions
    {
        private readonly TestGame _game = new(("SeasonStage", ShortStage));
        private readonly BattleTrace _trace = new() { WithoutModes = true };
        private readonly List<string> _log = [];

        private static string ShortStage => File.ReadLines(Path.Combine(AppContext.BaseDirectory, "content/Config/SeasonStage.txt"))
            .First(row => row.StartsWith("2|", StringComparison.Ordinal)).Replace("2|180000", "2|40000");

        public Ending Play()
        {
            Log.Written += Hear;
            HostLuaBridge.Functions = this;
            var watch = Stopwatch.StartNew();
            Clock.Source = () => watch.Elapsed.TotalSeconds * Speed;
            GameStateProxy state = _game.Get<GameStateProxy>();
            state.Manager.IsOnline = true;
            state.Manager.Token = BattleServer.TokenOf(uin);

            StageProxy stage = _game.Get<StageProxy>();
            stage.MsgPWorldEnterRes(Response(uin, port));
            stage.EnterStage();
            LoadingProxy loading = _game.Get<LoadingProxy>();
            loading.UpdateLuaLoading(100);
            loading.UpdateLoadingProgress(100);
            for (double last = 0, now; !state.IsStart || !state.IsFinished; last = now)
            {
                Thread.Sleep(1);
                now = Clock.RealTime;
                Assert.True(now < 400, "The battle doesn't end:\n" + string.Join('\n', _log.TakeLast(40)));
                Clock.Advance((float)(now - last));
                _game.Facade.Update(Clock.DeltaTime);
                Steer((float)now);
            }
            var players = new RepeatedField<CsPlayerState>();
            stage.FillPlayerState(players);
            var ending = new Ending(_trace, players.ToString(), stage.DungeonResult.Season.Rank);
            stage.ExitStage();
            _game.Dispose();
            Log.Written -= Hear;
            Assert.DoesNotContain(_log, line => line.Contains(BattleServer.TokenOf(uin)));
            return ending;
        }

        private void Steer(float time)
        {
            GamepadManager stick = _game.Get<GamepadProxy>().Manager;
            stick.JoystickState = CsJoystickState.Roll;
            stick.Radians = time / 3 + uin;
        }

        private void Hear(LogLevel level, string text) => _log.Add(text);

        public void CallFunction(string name, ReadOnlySpan<ScriptValue> arguments)
        {
            if (name == nameof(HostLuaBridge.UpdateStageTime) && _game.Facade.LogicFrame.Current != null)
                _trace.Take(_game.Facade);
        }

        public string CallForText(string name, ScriptValue argument) => "";

        public object? CallForObject(string name, ScriptValue argument) => null;
    }
}
