using CSCommon.GameState;
using CSCommon.Loading;
using CSCommon.Troops;
using Ombrel.Simulation.Tests.Net;
using Protocol;

namespace Ombrel.Client.Tests.View;

/// <summary>A battle that a server runs, entered by the scripts and seen by the player.</summary>
[Collection("window")]
public sealed class OnlineBattleViewTests : IDisposable
{
    private const uint Me = 100001;

    private readonly List<string> _errors = [];
    private int _loaded;

    public OnlineBattleViewTests()
    {
        SceneManager.Reset();
        Clock.Reset();
        Log.Written += Hear;
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        SceneManager.Reset();
        LuaEngine.Destroy();
        HostLuaBridge.Functions = null;
        Clock.Reset();
    }

    private void Hear(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            _errors.Add(text);
        else if (text == "loaded")
            _loaded++;
    }

    [Fact]
    public void TheServerStartsItWhenTheStageStands()
    {
        using var server = new BattleServer(TimeSpan.FromMilliseconds(30), Me);
        Launcher.Start();
        FramesUntil(() => LuaEngine.Instance.LuaEnv != null);
        LuaRuntime lua = LuaEngine.Instance.LuaEnv!;
        const string Game = "@Assets/Lua/Game.bytes"; // in the place of its functions
        lua.Run("function LuaHostBridge.LuaUpdate() end", Game);
        FramesUntil(() => SceneObject.Find("/GameEntry")!.GetComponent<GameEntry>()!.IsReady);

        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.SvrAddress = "127.0.0.1:" + server.Port;
        CsPworldPlayer other = response.Players[0].Clone();
        other.Uin++;
        response.Players.Add(other);
        lua.Run($"""
            local game = Host.HostLuaBridge
            game.SetOnlineState(true)
            game.SetToken("{BattleServer.TokenOf(Me)}")
            function LuaHostBridge.LoadStageDone() print("loaded") game.GameStart() end
            """, Game);
        var facade = HostLuaBridge.Facade!;
        facade.RetrieveProxy<StageProxy>().MsgPWorldEnterRes(response);
        lua.Run("Host.HostLuaBridge.EnterStage() Host.HostLuaBridge.UpdateLoadingProgress(100)", "=test");
        FramesUntil(() => facade.LogicFrame.FrameIndex > 30 && _loaded > 0);
        Assert.Equal(1, _loaded);
        lua.Run("Host.HostLuaBridge.ExitStage()", "=test");
        Assert.False(MNetwork.Instance.IsConnected(MNetwork.NetChannel.BattleField));
        Assert.Empty(_errors);
    }

    private static void FramesUntil(Func<bool> condition)
    {
        for (int i = 0; i < 3000 && !condition(); i++)
        {
            Thread.Sleep(1);
            EngineLoop.Frame(1f / 60);
        }
        Assert.True(condition());
    }
}
