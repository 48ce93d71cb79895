using System.Numerics;

namespace Ombrel.Client.Tests.Engine;

public sealed class TweenTests : IDisposable
{
    private readonly Transform node;
    private float value;

    public TweenTests()
    {
        Clock.Reset();
        SceneManager.Reset();
        Platform.UseHeadless();
        node = new SceneObject("node").Transform;
    }

    public void Dispose() => SceneManager.Reset();

    private TweenHandle To(float end, float duration) =>
        Tweens.Value(() => value, v => value = v, end, duration).SetEase(Ease.Linear);

    private static void Play(float seconds, float step = 0.125f)
    {
        for (float t = 0; t < seconds - 1e-4f; t += step) EngineLoop.Frame(step);
    }

    [Fact]
    public void ATweenPlaysByItselfLoopsAndReports()
    {
        var heard = new List<string>();
        var tween = To(8, 1).SetLoops(3, LoopKind.Yoyo).SetDelay(0.5f)
            .OnStart(() => heard.Add("start")).OnPlay(() => heard.Add("play")).OnStepComplete(() => heard.Add("loop"))
            .OnComplete(() => heard.Add("never heard")).OnComplete(() => heard.Add("complete")).OnKill(() => heard.Add("kill"));
        Play(0.5f);
        Assert.Equal(0, value);
        Play(0.75f);
        Assert.Equal(6, value);
        Play(0.5f);
        Assert.Equal(6, value);
        tween.Pause();
        Play(1);
        Assert.Equal(6, value);
        tween.Play();
        Play(2);
        Assert.Equal(8, value);
        Assert.False(tween.IsAlive);
        Assert.Equal(["play", "start", "loop", "play", "loop", "loop", "complete", "kill"], heard);
        Assert.Equal(0, Tweens.Count);
    }

    [Fact]
    public void KillingCompletesOnlyOnRequestAndDestroyedTargetsEndTheirTweens()
    {
        bool completed = false;
        var tween = To(8, 1).OnComplete(() => completed = true);
        Play(0.25f);
        tween.Kill();
        Assert.Equal((2f, false), (value, completed));
        To(8, 1).OnComplete(() => completed = true).Kill(complete: true);
        Assert.Equal((8f, true), (value, completed));

        var move = Tweens.Move(node, Vector3.One, 1);
        Tweens.Scale(node, Vector3.Zero, 1);
        Assert.Equal(2, Tweens.KillTarget(node));
        move = Tweens.Move(node, Vector3.One, 1);
        node.SceneObject.DestroyNow();
        Play(0.25f);
        Assert.False(move.IsAlive);
    }

    [Fact]
    public void EndsCanBeRelativeReversedOrGivenAsSpeed()
    {
        value = 10;
        To(4, 1).SetRelative();
        Play(1);
        Assert.Equal(14, value);
        To(4, 1).From();
        Assert.Equal(4, value);
        Play(0.5f);
        Assert.Equal(9, value);
        Play(0.5f);
        To(0, 7).SetSpeedBased();
        Play(1);
        Assert.Equal(7, value);
        Tweens.KillAll();

        node.LocalEulerAngles = new(0, 0, 350);
        Tweens.LocalRotate(node, new(0, 0, 10), 1).SetEase(Ease.Linear);
        Play(0.25f);
        Assert.Equal(355, node.LocalEulerAngles.Z, 0.01f);
        Play(0.75f);
        float turned = 0, last = node.LocalEulerAngles.Z;
        Tweens.LocalRotateFully(node, new(0, 0, 730), 1).OnUpdate(() =>
        {
            turned += (node.LocalEulerAngles.Z - last + 360) % 360;
            last = node.LocalEulerAngles.Z;
        });
        Play(1, 0.0625f);
        Assert.Equal(720, turned, 0.1f);
    }

    [Fact]
    public void ASequencePlaysItsStepsInOrderEachLoop()
    {
        var heard = new List<float>();
        float other = 0;
        Tweens.Sequence()
            .Append(To(4, 1)).Join(Tweens.Value(() => other, v => other = v, 1f, 0.5f))
            .AppendCallback(() => heard.Add(value)).AppendInterval(0.5f)
            .Append(To(0, 0.5f).SetRelative().SetEase(Ease.Linear)).AppendCallback(() => heard.Add(-value))
            .SetEase(Ease.Linear).SetLoops(2);
        Play(0.5f);
        Assert.Equal((2f, 1f), (value, other));
        Play(1.75f);
        Assert.Equal(1, value);
        Assert.True(other > 0.5f && other < 1f);
        Play(2);
        Assert.Equal([4, -4, 4, -4], heard);
        Assert.Equal(0, Tweens.Count);
    }

    [Fact]
    public void ASequenceCanBePlayedAgainFromItsStart()
    {
        var heard = new List<float>();
        var sequence = Tweens.Sequence().AppendCallback(() => heard.Add(value)).Append(To(4, 0.5f)).AppendCallback(() => heard.Add(value));
        sequence.SetEase(Ease.Linear).SetLoops(2).SetAutoKill(false);
        Play(1.5f);
        Assert.True(sequence.IsComplete);
        sequence.Restart();
        Play(1.5f);
        Assert.Equal([0, 4, 0, 4, 0, 4, 0, 4], heard);
    }

    [Fact]
    public void PathsJumpsAndShakesEndWhereTheyShould()
    {
        Tweens.Along(node, [new(1, 1, 0), new(2, 0, 0)], 1).SetEase(Ease.Linear);
        Play(0.5f);
        Assert.True(Vector3.Distance(node.Position, new(1, 1, 0)) < 0.05f, node.Position.ToString());
        Play(0.5f);
        Assert.Equal(new(2, 0, 0), node.Position);
        Tweens.LocalJump(node, new(6, 0, 0), 3, 2, 1);
        Play(0.25f);
        Assert.Equal(new(3, 3, 0), node.Position);
        Play(0.75f);
        Assert.Equal(new(6, 0, 0), node.Position);
        Tweens.Punch(node, Vector3.UnitX, 1);
        Play(0.125f);
        Assert.NotEqual(6, node.Position.X);
        Play(0.875f);
        Assert.Equal(new(6, 0, 0), node.Position);
    }

    [Fact]
    public void EveryEaseGoesFromStartToEnd()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0f, Easing.Apply(ease, 0.000001f), 0.01f);
            Assert.Equal(1f, Easing.Apply(ease, 0.999999f), 0.01f);
            if (ease.ToString().StartsWith("InOut")) Assert.Equal(0.5f, Easing.Apply(ease, 0.5f), 0.001f);
            if (ease.ToString().StartsWith("Out")) Assert.True(Easing.Apply(ease, 0.5f) > 0.5f, ease.ToString());
        }
    }
}
