using System.Numerics;
using CSCommon.Scripting;

namespace Ombrel.Client.Tests.Scripting;

/// <summary>What scripts do with objects of the scene.</summary>
[Collection("window")]
public sealed class LuaToHostTests : IDisposable
{
    private readonly LuaRuntime _lua = new();
    private readonly SceneObject _first = new("first"), _second = new("second");

    public LuaToHostTests()
    {
        Clock.Reset();
        _lua.Publish(typeof(LuaToHost));
        _lua.Publish(typeof(Ease));
        _lua.Publish("Test",
        [
            ("First", _ => _lua.Return(ScriptValue.Host(_first.Transform)), true),
            ("Second", _ => _lua.Return(ScriptValue.Host(_second.Transform)), true),
        ]);
        _lua.Run("api, done = Host.LuaToHost, 0 function count() done = done + 1 end function tell() return done end", "=test");
    }

    public void Dispose()
    {
        Tweens.KillAll();
        _lua.Dispose();
        _first.DestroyNow();
        _second.DestroyNow();
    }

    [Fact]
    public void MovementsEndInACallUnlessTheyAreKilled()
    {
        _lua.Run("""
            api.TweenLocalMove(Host.Test.First, {x = 2, y = 0, z = 0}, 1, 3, count):ChangeEnd({x = 3, y = 0, z = 0})
            local killed = api.TweenLocalRotate(Host.Test.Second, {x = 0, y = 0, z = 720}, 1, count, Host.Ease.Linear)
            api.TweenKill(killed)
            api.TweenKill(nil)
            api.DoParaPath(Host.Test.Second, {x = 5, y = 5, z = 0}, 2, 1, nil)
            """, "=test");
        Frames(1.5f);
        Assert.InRange(_first.Transform.LocalPosition.X, 1f, 2f); // on its way back
        Frames(1f);
        Assert.Equal(0, Done());
        Frames(1f);
        Assert.Equal(1, Done());
        Assert.Equal(3f, _first.Transform.LocalPosition.X, 3);
        Assert.True(Vector3.Distance(new(5f, 5f, 0f), _second.Transform.Position) < 0.001f);
    }

    [Fact]
    public void PanelsThatTouchDontOverlap()
    {
        SceneObject Panel(float x, float turn)
        {
            RectTransform rect = new SceneObject("panel", rect: true).RectTransform!;
            rect.SizeDelta = new(10f, 10f);
            rect.LocalPosition = new(x, 0f, 0f);
            rect.LocalEulerAngles = new(0f, 0f, turn);
            return rect.SceneObject;
        }
        SceneObject left = Panel(0f, 0f), right = Panel(10f, 0f), turned = Panel(11f, 45f);
        Assert.False(LuaToHost.IsRectsOverlapping(left, right));
        Assert.True(LuaToHost.IsRectsOverlapping(left, turned));
        Assert.Equal(14.142f, LuaToHost.GetRect((RectTransform)turned.Transform).Width, 3);
        foreach (SceneObject panel in (SceneObject[])[left, right, turned])
            panel.DestroyNow();
    }

    private int Done() => (int)_lua.CallFor(typeof(int), _lua.Find("tell"))!;

    private static void Frames(float seconds)
    {
        for (float time = 0f; time < seconds; time += 0.05f)
            EngineLoop.Frame(0.05f);
    }
}
