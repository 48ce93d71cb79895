using System.Numerics;
using System.Text.Json;

namespace Ombrel.Client.Tests.Engine;

public sealed class TweenTests : IDisposable
{
    private readonly Transform _node;
    private float _value;

    public TweenTests()
    {
        Clock.Reset();
        SceneManager.Reset();
        Platform.UseHeadless();
        _node = new SceneObject("node").Transform;
    }

    public void Dispose() => SceneManager.Reset();

    private TweenHandle To(float end, float duration) =>
        Tweens.Value(() => _value, v => _value = v, end, duration).SetEase(Ease.Linear);

    private static void Play(float seconds, float step = 0.125f)
    {
        for (float t = 0; t < seconds - 1e-4f; t += step)
            EngineLoop.Frame(step);
    }

    [Fact]
    public void ATweenPlaysByItselfLoopsAndReports()
    {
        var heard = new List<string>();
        TweenHandle tween = To(8, 1).SetLoops(3, LoopKind.Yoyo).SetDelay(0.5f)
            .OnStart(() => heard.Add("start")).OnPlay(() => heard.Add("play")).OnStepComplete(() => heard.Add("loop"))
            .OnComplete(() => heard.Add("never heard")).OnComplete(() => heard.Add("complete")).OnKill(() => heard.Add("kill"));
        Play(0.5f);
        Assert.Equal(0, _value);
        Play(0.75f);
        Assert.Equal(6, _value);
        Play(0.5f);
        Assert.Equal(6, _value);
        tween.Pause();
        Play(1);
        Assert.Equal(6, _value);
        tween.Play();
        Play(2);
        Assert.Equal(8, _value);
        Assert.False(tween.IsAlive);
        Assert.Equal(["play", "start", "loop", "play", "loop", "loop", "complete", "kill"], heard);
        Assert.Equal(0, Tweens.Count);
    }

    [Fact]
    public void KillingCompletesOnlyOnRequestAndDestroyedTargetsEndTheirTweens()
    {
        bool completed = false;
        TweenHandle tween = To(8, 1).OnComplete(() => completed = true);
        Play(0.25f);
        tween.Kill();
        Assert.Equal((2f, false), (_value, completed));
        To(8, 1).OnComplete(() => completed = true).Kill(complete: true);
        Assert.Equal((8f, true), (_value, completed));

        TweenHandle move = Tweens.Move(_node, Vector3.One, 1);
        Tweens.Scale(_node, Vector3.Zero, 1);
        Assert.Equal(2, Tweens.KillTarget(_node));
        move = Tweens.Move(_node, Vector3.One, 1);
        _node.SceneObject.DestroyNow();
        Play(0.25f);
        Assert.False(move.IsAlive);
    }

    [Fact]
    public void EndsCanBeRelativeReversedOrGivenAsSpeed()
    {
        _value = 10;
        To(4, 1).SetRelative();
        Play(1);
        Assert.Equal(14, _value);
        To(4, 1).From();
        Assert.Equal(4, _value);
        Play(0.5f);
        Assert.Equal(9, _value);
        Play(0.5f);
        To(0, 7).SetSpeedBased();
        Play(1);
        Assert.Equal(7, _value);
        Tweens.KillAll();

        _node.LocalEulerAngles = new(0, 0, 350);
        Tweens.LocalRotate(_node, new(0, 0, 10), 1).SetEase(Ease.Linear);
        Play(0.25f);
        Assert.Equal(355, _node.LocalEulerAngles.Z, 0.01f);
        Play(0.75f);
        float turned = 0, last = _node.LocalEulerAngles.Z;
        Tweens.LocalRotateFully(_node, new(0, 0, 730), 1).OnUpdate(() =>
        {
            turned += (_node.LocalEulerAngles.Z - last + 360) % 360;
            last = _node.LocalEulerAngles.Z;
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
            .AppendCallback(() => heard.Add(_value)).AppendInterval(0.5f)
            .Append(To(0, 0.5f).SetRelative().SetEase(Ease.Linear)).AppendCallback(() => heard.Add(-_value))
            .SetEase(Ease.Linear).SetLoops(2);
        Play(0.5f);
        Assert.Equal((2f, 1f), (_value, other));
        Play(1.75f);
        Assert.Equal(1, _value);
        Assert.True(other > 0.5f && other < 1f);
        Play(2);
        Assert.Equal([4, -4, 4, -4], heard);
        Assert.Equal(0, Tweens.Count);
    }

    [Fact]
    public void ASequenceCanBePlayedAgainFromItsStart()
    {
        var heard = new List<float>();
        TweenSequence sequence = Tweens.Sequence().AppendCallback(() => heard.Add(_value)).Append(To(4, 0.5f)).AppendCallback(() => heard.Add(_value));
        sequence.SetEase(Ease.Linear).SetLoops(2).SetAutoKill(false);
        Play(1.5f);
        Assert.True(sequence.IsComplete);
        sequence.Restart();
        Play(1.5f);
        Assert.Equal([0, 4, 0, 4, 0, 4, 0, 4], heard);
    }

    [Fact]
    public void StepsOfOneMomentKeepTheirOrderInALongSequence()
    {
        var heard = new List<int>();
        TweenSequence sequence = Tweens.Sequence();
        for (int i = 0; i < 20; i++)
        {
            int step = i;
            sequence.AppendCallback(() => heard.Add(step));
        }
        sequence.AppendInterval(0.1f);
        Play(0.2f);
        Assert.Equal(Enumerable.Range(0, 20), heard);
    }

    [Fact]
    public void ALongCurveKeepsItsJumps()
    {
        string keys = string.Join(", ", Enumerable.Range(0, 12).Select(i => $"[{i}, {i}], [{i}, {i + 1}]"));
        var stairs = Curve.Read(JsonDocument.Parse($"[{keys}]").RootElement);
        Assert.Equal(Enumerable.Range(1, 11), Enumerable.Range(0, 11).Select(i => (int)stairs.Evaluate(i + 0.25f)));
    }

    [Fact]
    public void PathsJumpsAndShakesEndWhereTheyShould()
    {
        Tweens.Along(_node, [new(1, 1, 0), new(2, 0, 0)], 1).SetEase(Ease.Linear);
        Play(0.5f);
        Assert.True(Vector3.Distance(_node.Position, new(1, 1, 0)) < 0.05f, _node.Position.ToString());
        Play(0.5f);
        Assert.Equal(new(2, 0, 0), _node.Position);
        Tweens.LocalJump(_node, new(6, 0, 0), 3, 2, 1);
        Play(0.25f);
        Assert.Equal(new(3, 3, 0), _node.Position);
        Play(0.75f);
        Assert.Equal(new(6, 0, 0), _node.Position);
        Tweens.Punch(_node, Vector3.UnitX, 1);
        Play(0.125f);
        Assert.NotEqual(6, _node.Position.X);
        Play(0.875f);
        Assert.Equal(new(6, 0, 0), _node.Position);
    }

    [Fact]
    public void EveryEaseGoesFromStartToEnd()
    {
        foreach (Ease ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0f, Easing.Apply(ease, 0.000001f), 0.01f);
            Assert.Equal(1f, Easing.Apply(ease, 0.999999f), 0.01f);
            if (ease.ToString().StartsWith("InOut"))
                Assert.Equal(0.5f, Easing.Apply(ease, 0.5f), 0.001f);
            if (ease.ToString().StartsWith("Out"))
                Assert.True(Easing.Apply(ease, 0.5f) > 0.5f, ease.ToString());
        }
    }
}
