namespace Ombrel.Client.Tests;

/// <summary>Starts the whole program, scripts included, without a window. Nothing of it is left afterwards.</summary>
[Collection("window")]
public abstract class ProgramTest : IDisposable
{
    protected ProgramTest()
    {
        SceneManager.Reset();
        Clock.Reset();
        Log.Written += Hear;
    }

    /// <summary>What the log says, without the errors.</summary>
    protected List<string> Lines { get; } = [];

    protected List<string> Errors { get; } = [];

    public virtual void Dispose()
    {
        Log.Written -= Hear;
        SceneManager.Reset();
        LuaEngine.Destroy();
        AssetsFactory.Destroy(); // a start that was broken off has left its assets
        HostLuaBridge.Functions = null;
        Clock.Reset();
        GC.SuppressFinalize(this);
    }

    /// <summary>Starts the program with this battle, whichever comes first in the list.</summary>
    protected static void StartWith(string battle)
    {
        Launcher.Start();
        FramesUntil(() => LuaEngine.Instance.LuaEnv != null);
        LuaEngine.Instance.LuaEnv!.Run($"require('Assets.Lua.Battle.List').first = '{battle}'", "=test");
    }

    protected static void Frames(int count, float seconds = 1f / 60)
    {
        for (int i = 0; i < count; i++)
            EngineLoop.Frame(seconds);
    }

    /// <summary>Files take as long as they take.</summary>
    protected static void FramesUntil(Func<bool> isDone, float seconds = 1f / 60)
    {
        for (int i = 0; i < 6000 && !isDone(); i++)
            EngineLoop.Frame(seconds);
        Assert.True(isDone());
    }

    private void Hear(LogLevel level, string text) => (level == LogLevel.Error ? Errors : Lines).Add(text);
}
