using System.Collections;
using System.Numerics;

namespace Ombrel.Client.Tests.Engine;

public sealed class SceneTests : IDisposable
{
    private static readonly List<string> Heard = [];

    public SceneTests()
    {
        Clock.Reset();
        SceneManager.Reset();
        Heard.Clear();
    }

    public void Dispose() => SceneManager.Reset();

    private sealed class Witness : Component
    {
        protected override void OnCreated() => Say("created");
        protected override void OnEnabled() => Say("enabled");
        protected override void OnStarted() => Say("started");
        protected override void OnFrame() => Say("frame");
        protected override void OnLateFrame() => Say("late");
        protected override void OnDisabled() => Say("disabled");
        protected override void OnDestroyed() => Say("destroyed");

        public void Say(string what) => Heard.Add($"{Name} {what}");
    }

    private static string[] TakeHeard()
    {
        string[] heard = Heard.ToArray();
        Heard.Clear();
        return heard;
    }

    [Fact]
    public void ComponentsLiveInTheOrderTheirObjectsAsk()
    {
        var parent = new SceneObject("a");
        var child = new SceneObject("b", parent.Transform);
        child.SetActive(false);
        parent.AddComponent<Witness>();
        child.AddComponent<Witness>();
        Assert.Equal(["a created", "a enabled"], TakeHeard());

        child.SetActive(true);
        Assert.Equal(["b created", "b enabled"], TakeHeard());
        EngineLoop.Frame(0.1f);
        Assert.Equal(["a started", "b started", "a frame", "b frame", "a late", "b late"], TakeHeard());

        parent.SetActive(false);
        parent.SetActive(true);
        Assert.Equal(["a disabled", "b disabled", "a enabled", "b enabled"], TakeHeard());

        parent.Destroy();
        Assert.True(child.Alive());
        EngineLoop.Frame(0.1f);
        Assert.Equal(["a frame", "b frame", "a late", "b late", "a disabled", "a destroyed", "b disabled", "b destroyed"], TakeHeard());
        Assert.False(child.Alive());
        Assert.Null(SceneObject.Find("b"));
    }

    [Fact]
    public void RoutinesWaitForTheirTimeAndEndWithTheirObject()
    {
        Witness component = new SceneObject("a").AddComponent<Witness>();
        component.SceneObject.Name = "r";
        component.Enabled = false;
        TakeHeard();
        Clock.TimeScale = 2f;
        component.StartRoutine(Steps());
        component.Say("-");
        EngineLoop.Frame(0.1f);
        component.Say("-");
        for (int i = 0; i < 5; i++)
            EngineLoop.Frame(0.1f);
        component.Say("-");
        component.SceneObject.SetActive(false);
        component.SceneObject.SetActive(true);
        for (int i = 0; i < 5; i++)
            EngineLoop.Frame(1f);
        Assert.Equal(["r first", "r -", "r next", "r end of frame", "r -", "r inner", "r one second", "r -"], TakeHeard());

        IEnumerator Steps()
        {
            component.Say("first");
            yield return null;
            component.Say("next");
            yield return Wait.EndOfFrame;
            component.Say("end of frame");
            yield return Inner();
            component.Say("one second");
            yield return Wait.RealSeconds(0.5f);
            component.Say("too late");
        }

        IEnumerator Inner()
        {
            yield return Wait.Seconds(0.9f);
            component.Say("inner");
        }
    }

    [Fact]
    public void WhatIsGoneCountsAsAbsent()
    {
        Witness component = new SceneObject("a").AddComponent<Witness>();
        component.StartRoutine(EndsItself());
        EngineLoop.Frame(0.1f);
        Assert.DoesNotContain("a still here", Heard);

        var orphan = new SceneObject("orphan", component.Transform);
        Assert.Same(orphan, SceneObject.Find("/orphan"));
        orphan.Transform.SetParent(new SceneObject("b").Transform);
        orphan.Transform.SetParent(component.Transform);
        Assert.Null(orphan.Transform.Parent);

        IEnumerator EndsItself()
        {
            component.SceneObject.DestroyNow();
            yield return null;
            component.Say("still here");
        }
    }

    private sealed class Leaver : Component
    {
        protected override void OnDestroyed() => SceneManager.LeaveForEmpty("next");
    }

    [Fact]
    public void ASceneCanBeLeftBecauseOneOfItsObjectsEnds()
    {
        var other = new SceneObject("other");
        new SceneObject("last").AddComponent<Leaver>().SceneObject.DestroyNow();
        Assert.False(other.Alive());
        Assert.Equal("next", SceneManager.ActiveScene.Name);
    }

    [Fact]
    public void PlacementFollowsTheParentAndCanBeKept()
    {
        Transform parent = new SceneObject("parent").Transform;
        Transform child = new SceneObject("child", parent).Transform;
        parent.Position = new(1, 2, 3);
        parent.EulerAngles = new(0, -90, 0);
        parent.LocalScale = new(2, 2, 2);
        child.LocalPosition = new(1, 0, 0);
        AssertNear(new(1, 2, 5), child.Position);
        Assert.Equal(270, parent.EulerAngles.Y);

        child.SetParent(null);
        AssertNear(new(1, 2, 5), child.Position);
        AssertNear(new(0, 270, 0), child.EulerAngles);
        AssertNear(new(2, 2, 2), child.LocalScale);
        child.SetParent(parent, keepWorldPlacement: false);
        AssertNear(new(-9, 6, 5), child.Position);
        child.EulerAngles = new(20, 40, 60);
        AssertNear(new(20, 40, 60), child.EulerAngles);
    }

    [Theory]
    [InlineData(1920)]
    [InlineData(2400)]
    public void RectanglesKeepTheirDistanceFromTheAnchoredEdges(int height)
    {
        RectTransform screen = new SceneObject("screen", rect: true).RectTransform!;
        RectTransform box = new SceneObject("box", screen, rect: true).RectTransform!;
        box.AnchorMin = box.AnchorMax = box.Pivot = Vector2.One;
        box.SizeDelta = new(200, 100);
        box.AnchoredPosition = new(-10, -10);
        screen.SizeDelta = new(1080, height);
        Span<Vector3> corners = stackalloc Vector3[4];
        box.GetWorldCorners(corners);
        Assert.Equal(new(540 - 210, height / 2 - 110, 0), corners[0]);
        Assert.Equal(new(540 - 10, height / 2 - 10, 0), corners[2]);
    }

    [Fact]
    public void AnObjectCanBecomeARectangleLater()
    {
        Transform parent = new SceneObject("parent").Transform;
        var node = new SceneObject("node", parent);
        Transform child = new SceneObject("child", node.Transform).Transform;
        node.Transform.LocalPosition = new(3, 4, 5);
        RectTransform rect = node.AddComponent<RectTransform>();
        Assert.Same(rect, node.AddComponent<RectTransform>());
        Assert.Same(rect, node.Transform);
        Assert.Same(rect, parent.Child(0));
        Assert.Same(rect, child.Parent);
        Assert.Equal(new(3, 4, 5), child.Position);
        rect.AnchoredPosition = new(1, 1);
        Assert.Equal(new(1, 1, 5), child.Position);
    }

    [Fact]
    public void AFailingComponentIsLoggedOnceAndTheOthersGoOn()
    {
        var errors = new List<string>();
        void Hear(LogLevel level, string text) => errors.Add(text);
        Log.Written += Hear;
        new SceneObject("bad").AddComponent<Faulty>();
        new SceneObject("good").AddComponent<Witness>();
        for (int i = 0; i < 3; i++)
            EngineLoop.Frame(0.1f);
        Log.Written -= Hear;
        Assert.Contains("Faulty on /bad", Assert.Single(errors));
        Assert.Equal(3, Heard.Count(heard => heard == "good frame"));
    }

    private sealed class Faulty : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void ObjectsAreFoundByPathNameAndTag()
    {
        var root = new SceneObject("Scene");
        var tile = new SceneObject("3,5", root.Transform);
        var leaf = new SceneObject("tile", tile.Transform) { Tag = "Leaf" };
        root.SetActive(false);
        Assert.Same(leaf, SceneObject.Find("/Scene/3,5/tile"));
        Assert.Same(leaf, SceneObject.Find("tile"));
        Assert.Same(leaf, SceneObject.FindWithTag("Leaf"));
        Assert.Same(leaf.Transform, root.Transform.Find("3,5/tile"));
        Assert.Null(SceneObject.Find("/tile"));
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True((expected - actual).Length() < 1e-3f, $"expected {expected}, got {actual}");
}
