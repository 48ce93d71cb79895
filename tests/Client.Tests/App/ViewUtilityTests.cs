using System.Numerics;
using ClientOnly.BattleCamera;
using CSCommon.Map;

namespace Ombrel.Client.Tests.App;

public sealed class ViewUtilityTests : IDisposable
{
    public ViewUtilityTests()
    {
        SceneManager.Reset();
        Clock.Reset();
    }

    public void Dispose()
    {
        Performance.AutoQualitySettings = false;
        Performance.FPS = 60;
        Performance.Clear();
        SceneManager.Reset();
        Clock.Reset();
    }

    [Theory]
    [InlineData(0f, 256f, 0f)]
    [InlineData(3f, 56f, 5f)]
    [InlineData(0f, 300f, -0.44f)]
    public void WhatStandsLowerCoversWhatStandsBehind(float layer, float z, float depth) =>
        Assert.Equal(depth, Utils.GetDepth(layer, z), 5);

    /// <summary>The map is 60 by 40, and the window shows 5.4 by 9.6 of it.</summary>
    [Theory]
    [InlineData(0f, 0f, 2.7f, 4.8f)]
    [InlineData(99f, 99f, 57.3f, 35.2f)]
    [InlineData(30f, 20f, 30f, 20f)]
    public void TheCameraStopsWhereTheMapEnds(float x, float z, float seenX, float seenZ)
    {
        Platform.UseHeadless(540, 960);
        Camera camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.OrthographicSize = 4.8f;
        var map = new MapData(new(["1", "m", "60000,40000", "1000", "", "0,0", "0", "0", "", "10000,10000", "", "", "", ""]), null);
        Assert.Equal(new(seenX, 0f, seenZ), CameraTrace.ClampPoint(camera, map, new(x, 0f, z)));
        Platform.UseHeadless();
    }

    [Fact]
    public void TheCameraIsWhereItWasAfterOneShakeInAnother()
    {
        CameraShake shake = new SceneObject("Camera").AddComponent<CameraShake>();
        for (int hit = 0; hit < 2; hit++)
        {
            shake.Shake(0f, Vector3.One, 3, 0.2f, 0.5f);
            EngineLoop.Frame(0.05f);
            Assert.NotEqual(Vector3.Zero, shake.Transform.LocalPosition);
        }
        for (int i = 0; i < 100; i++)
            EngineLoop.Frame(0.02f);
        Assert.Equal(Vector3.Zero, shake.Transform.LocalPosition);
    }

    [Fact]
    public void LowFrameRatesSwitchEffectsOffAfterAWhile()
    {
        Performance.Clear(); // battles before it have judged too
        Performance.AutoQualitySettings = false; // no battle
        Assert.False(Protects(20, 10f));
        Performance.AutoQualitySettings = true;
        Assert.False(Protects(20, 1f));
        Assert.False(Protects(20, 2f));
        Assert.True(Protects(20, 0.5f));
        Assert.False(Protects(21, 0.5f));

        Config.HighFPSMode = false;
        Assert.False(Performance.IsDisableAfterEffect);
        Performance.FPS = 19;
        Clock.Advance(5f);
        Assert.False(Performance.IsDisableAfterEffect);
        Clock.Advance(0.1f);
        Assert.True(Performance.IsDisableAfterEffect);
        Performance.FPS = 20;
        Assert.False(Performance.IsDisableAfterEffect);
        Config.HighFPSMode = true;

        static bool Protects(int fps, float seconds)
        {
            Performance.FPS = fps;
            Clock.Advance(seconds);
            return Performance.IsFPSProtection;
        }
    }

    [Fact]
    public void TweensTurnFullyAndCountInIds()
    {
        Transform node = new SceneObject("node").Transform;
        node.LocalEulerAngles = new(0, 0, 30);
        Vector3 last = default;
        TweenHandle turn = Tween.TweenRotateAround(node, Vector3.UnitZ, 2f, 1f).SetEase(Ease.Linear);
        turn.OnUpdate(() => last = node.LocalEulerAngles);
        Tween.To(0f, 10f, 1f, 7);
        Assert.Equal(0f, Tween.GetTweenToValue(7));
        EngineLoop.Frame(0f);
        EngineLoop.Frame(0.25f);
        Assert.Equal(210f, (last.Z + 360f) % 360f, 2); // half a turn of two
        EngineLoop.Frame(1f);
        Assert.Equal(10f, Tween.GetTweenToValue(7));
    }

    [Fact]
    public void RingTakesSizeAndDirection()
    {
        Transform root = new SceneObject("ring").Transform;
        RotateAndScale ring = new SceneObject("turning", root).AddComponent<RotateAndScale>();
        ring.SetSize(2.56f * 3f);
        EngineLoop.Frame(0.5f);
        Assert.Equal(2f, ring.Transform.LocalScale.X, 4);
        EngineLoop.Frame(2f);
        Assert.Equal(3f, ring.Transform.LocalScale.X, 4);
        ring.SetActive(false);
        Assert.False(root.SceneObject.ActiveSelf);
    }
}
