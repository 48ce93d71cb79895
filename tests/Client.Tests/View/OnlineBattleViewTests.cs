using CSCommon.GameState;
using CSCommon.Loading;
using CSCommon.Troops;
using Ombrel.Kernal;
using Ombrel.Simulation.Tests.Net;
using Protocol;

namespace Ombrel.Client.Tests.View;

/// <summary>A battle that a server runs, entered by the scripts and seen by the player.</summary>
public sealed class OnlineBattleViewTests : ProgramTest
{
    private const uint Me = 100001;

    [Fact]
    public void TheServerStartsItWhenTheStageStands()
    {
        using var server = new BattleServer(TimeSpan.FromMilliseconds(30), Me);
        Launcher.Start();
        WaitFor(() => LuaEngine.Instance.LuaEnv != null);
        LuaRuntime lua = LuaEngine.Instance.LuaEnv!;
        const string Game = "@Assets/Lua/Game.bytes"; // in the place of its functions
        lua.Run("function LuaHostBridge.LuaUpdate() end", Game);
        WaitFor(() => SceneObject.Find("/GameEntry")!.GetComponent<GameEntry>()!.IsReady);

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
        GameFacade facade = HostLuaBridge.Facade!;
        facade.RetrieveProxy<StageProxy>().MsgPWorldEnterRes(response);
        lua.Run("Host.HostLuaBridge.EnterStage() Host.HostLuaBridge.UpdateLoadingProgress(100)", "=test");
        WaitFor(() => facade.LogicFrame.FrameIndex > 30 && Lines.Contains("loaded"));
        Assert.Single(Lines, "loaded");
        lua.Run("Host.HostLuaBridge.ExitStage()", "=test");
        Assert.False(MNetwork.Instance.IsConnected(MNetwork.NetChannel.BattleField));
        Assert.Empty(Errors);
    }

    // The server needs its time.
    private static void WaitFor(Func<bool> isDone) => FramesUntil(() =>
    {
        Thread.Sleep(1);
        return isDone();
    });
}
