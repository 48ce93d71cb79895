using System.Numerics;

namespace Ombrel.Client.Tests.Engine;

public sealed class AnimatorTests : IDisposable
{
    private readonly Sprite[] frames;
    private readonly SpriteRenderer body;
    private readonly Animator animator;
    private readonly Ear ear;

    public AnimatorTests()
    {
        Clock.Reset();
        SceneManager.Reset();
        Platform.UseHeadless();
        frames = Enumerable.Range(0, 4).Select(i => new Sprite($"{i}", Platform.Graphics.White, new(0, 0, 1, 1))).ToArray();
        var root = new SceneObject("unit");
        ear = root.AddComponent<Ear>();
        body = new SceneObject("Body", root.Transform).AddComponent<SpriteRenderer>();
        animator = root.AddComponent<Animator>();
        var grow = new Curve(new(0, 1), new(1, 3));
        animator.Clips =
        [
            new("walk", 0, loop: true, [new SpriteTrack("Body", "SpriteRenderer.Sprite", frames, 4)],
                [new() { Time = 0, Name = "step" }, new() { Time = 0.5f, Name = "other step" }]),
            new("grow", 0, loop: false,
            [
                new CurveTrack("", "Transform.LocalScale.X", grow),
                new CurveTrack("Body", "SpriteRenderer.Color.A", new(new(0, 1), new(1, 0))),
                new CurveTrack("Body", "Active", new(new(0, 1), new(1, 0))),
            ], [new() { Time = 1, Name = "grown" }]),
        ];
    }

    public void Dispose() => SceneManager.Reset();

    private sealed class Ear : Component, IAnimationListener
    {
        public readonly List<string> Heard = [];

        public void OnAnimationEvent(AnimationEvent happened) => Heard.Add(happened.Name);
    }

    [Fact]
    public void LoopsShowTheirFramesAndReportEveryEventOnce()
    {
        int ends = 0;
        animator.Ended += _ => ends++;
        Assert.True(animator.Play("walk"));
        Assert.False(animator.Play("fly"));
        Assert.Same(frames[0], body.Sprite);
        for (int i = 0; i < 5; i++) EngineLoop.Frame(0.25f);
        Assert.Same(frames[1], body.Sprite);
        Assert.Equal(1.25f, animator.NormalizedTime);
        Assert.Equal(1, ends);
        EngineLoop.Frame(2);
        Assert.Equal(["step", "other step", "step", "other step", "step", "other step", "step"], ear.Heard);
    }

    [Fact]
    public void StatesCanBeScrubbedAndHoldTheirEnd()
    {
        animator.Speed = 0;
        animator.Play("grow", 0.5f);
        EngineLoop.Frame(1);
        Assert.Equal((2f, 0.5f), (animator.Transform.LocalScale.X, body.Color.A));
        animator.Speed = 2;
        EngineLoop.Frame(1);
        Assert.Equal((3f, 0f, false), (animator.Transform.LocalScale.X, body.Color.A, body.SceneObject.ActiveSelf));
        Assert.Equal(["grown"], ear.Heard);
        Assert.True(animator.NormalizedTime >= 1);
        animator.Play("grow", loop: true);
        EngineLoop.Frame(0.75f);
        Assert.Equal(2f, animator.Transform.LocalScale.X);
    }

    [Fact]
    public void AnObjectThatWasAwayBeginsWithItsFirstState()
    {
        animator.Play("grow");
        EngineLoop.Frame(0.5f);
        animator.Enabled = false;
        animator.Enabled = true;
        Assert.Equal(("grow", 0.5f), (animator.State, animator.NormalizedTime));
        animator.SceneObject.SetActive(false);
        animator.SceneObject.SetActive(true);
        Assert.Equal(("walk", 0f), (animator.State, animator.NormalizedTime));
    }
}
