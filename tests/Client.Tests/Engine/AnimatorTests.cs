using System.Numerics;

namespace Ombrel.Client.Tests.Engine;

public sealed class AnimatorTests : IDisposable
{
    private readonly Sprite[] _frames;
    private readonly SpriteRenderer _body;
    private readonly Animator _animator;
    private readonly Ear _ear;

    public AnimatorTests()
    {
        Clock.Reset();
        SceneManager.Reset();
        Platform.UseHeadless();
        _frames = Enumerable.Range(0, 4).Select(i => new Sprite($"{i}", Platform.Graphics.White, new(0, 0, 1, 1))).ToArray();
        var root = new SceneObject("unit");
        _ear = root.AddComponent<Ear>();
        _body = new SceneObject("Body", root.Transform).AddComponent<SpriteRenderer>();
        _animator = root.AddComponent<Animator>();
        var grow = new Curve(new(0, 1), new(1, 3));
        _animator.Clips =
        [
            new("walk", 0, loop: true, [new SpriteTrack("Body", "SpriteRenderer.Sprite", _frames, 4)],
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
        _animator.Ended += _ => ends++;
        Assert.True(_animator.Play("walk"));
        Assert.False(_animator.Play("fly"));
        Assert.Same(_frames[0], _body.Sprite);
        for (int i = 0; i < 5; i++)
            EngineLoop.Frame(0.25f);
        Assert.Same(_frames[1], _body.Sprite);
        Assert.Equal(1.25f, _animator.NormalizedTime);
        Assert.Equal(1, ends);
        EngineLoop.Frame(2);
        Assert.Equal(["step", "other step", "step", "other step", "step", "other step", "step"], _ear.Heard);
    }

    [Fact]
    public void StatesCanBeScrubbedAndHoldTheirEnd()
    {
        _animator.Speed = 0;
        _animator.Play("grow", 0.5f);
        EngineLoop.Frame(1);
        Assert.Equal((2f, 0.5f), (_animator.Transform.LocalScale.X, _body.Color.A));
        _animator.Speed = 2;
        EngineLoop.Frame(1);
        Assert.Equal((3f, 0f, false), (_animator.Transform.LocalScale.X, _body.Color.A, _body.SceneObject.ActiveSelf));
        Assert.Equal(["grown"], _ear.Heard);
        Assert.True(_animator.NormalizedTime >= 1);
        _animator.Play("grow", loop: true);
        EngineLoop.Frame(0.75f);
        Assert.Equal(2f, _animator.Transform.LocalScale.X);
    }

    [Fact]
    public void AnObjectThatWasAwayBeginsWithItsFirstState()
    {
        _animator.Play("grow");
        EngineLoop.Frame(0.5f);
        _animator.Enabled = false;
        _animator.Enabled = true;
        Assert.Equal(("grow", 0.5f), (_animator.State, _animator.NormalizedTime));
        _animator.SceneObject.SetActive(false);
        _animator.SceneObject.SetActive(true);
        Assert.Equal(("walk", 0f), (_animator.State, _animator.NormalizedTime));
    }
}
