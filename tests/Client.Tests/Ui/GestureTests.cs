using System.Numerics;

namespace Ombrel.Client.Tests.Ui;

public sealed class GestureTests : WidgetTest
{
    private static readonly Vector2 Place = new(300, 300);

    private readonly List<(InputType Type, Vector2 Value)> _events = [];

    public GestureTests()
    {
        for (InputType type = InputType.OnTouchBegin; type <= InputType.OnDoubleClick; type++)
        {
            InputType heard = type;
            InputManager.Instance.AddListener(type, value => _events.Add((heard, value)));
        }
    }

    private string Gestures => string.Join(' ', _events.Select(static e => e.Type.ToString()[2..]).Distinct());

    public override void Dispose()
    {
        InputManager.Destroy();
        Scheduler.Destroy();
        base.Dispose();
    }

    [Theory]
    [InlineData(0.2f, 20f, "TouchBegin Click TouchEnd")]
    [InlineData(0.6f, 0f, "TouchBegin LongPress EndLongPress TouchEnd")]
    [InlineData(0.2f, 21f, "TouchBegin MoveBegin Move MoveEnd TouchEnd")]
    public void APressEndsAsOneGesture(float seconds, float moved, string heard)
    {
        Mouse(Place, true);
        for (float held = 0f; held < seconds; held += 0.05f)
            Mouse(Place + new Vector2(moved, 0f), true);
        Mouse(Place + new Vector2(moved, 0f), false);
        Assert.Equal(heard, Gestures);
    }

    [Fact]
    public void WhatIsTypedIsNoCommand()
    {
        int heard = 0;
        InputManager.Instance.AddKeyPressListener((int)Key.M, _ => heard++);
        InputManager.Instance.AddKeyPressListener((int)Key.Escape, _ => heard++);
        Press(Key.M);
        PointerEvents.Select(Add<UiInputField>("Name", new(200, 100)).SceneObject);
        Press(Key.M);
        Press(Key.Escape); // ends the writing
        Assert.Equal(1, heard);
        Assert.False(PointerEvents.IsTyping);
        Press(Key.Escape);
        Assert.Equal(2, heard);
    }

    /// <summary>A panel that closes by a key takes its listener back, and the next one brings its own.</summary>
    [Fact]
    public void EachListenerHearsAPressOnce()
    {
        InputManager keys = InputManager.Instance;
        string heard = "";
        void First(int key)
        {
            heard += "first ";
            keys.RemoveKeyPressListener(key, First);
            keys.AddKeyPressListener(key, Next);
        }

        void Next(int key) => heard += "next ";
        void Gone(int key) => heard += "gone ";
        keys.AddKeyPressListener((int)Key.Escape, First);
        keys.AddKeyPressListener((int)Key.M, _ => { }); // keys that follow move up when one has no listener left
        Press(Key.Escape);
        Assert.Equal("first ", heard);

        keys.AddKeyPressListener((int)Key.M, First);
        keys.AddKeyPressListener((int)Key.M, key => keys.RemoveKeyPressListener(key, Gone));
        keys.AddKeyPressListener((int)Key.M, Gone);
        keys.AddKeyPressListener((int)Key.M, _ => heard += "last ");
        Press(Key.M);
        Press(Key.M);
        Assert.Equal("first first last last next ", heard);
    }

    [Theory]
    [InlineData(50f, 1)]
    [InlineData(51f, 0)]
    public void TwoClicksCloseToOneAnotherAreADoubleClick(float apart, int doubles)
    {
        for (int i = 0; i < 2; i++)
        {
            Mouse(Place + new Vector2(i * apart, 0f), true);
            Mouse(Place + new Vector2(i * apart, 0f), false);
        }
        Assert.Equal(doubles, _events.Count(static e => e.Type == InputType.OnDoubleClick));
    }

    [Fact]
    public void TwoFingersScaleAndDontClick()
    {
        Touch(1, 100f);
        Touch(2, 200f);
        Touch(2, 210f);
        Vector2 scale = Assert.Single(_events, static e => e.Type == InputType.OnScale).Value;
        Assert.Equal(0.1f, scale.X, 0.0001f);
        Assert.Equal(110f, scale.Y);
        Touch(2, 210f, down: false);
        Touch(1, 100f, down: false);
        Assert.DoesNotContain(_events, static e => e.Type == InputType.OnClick);
        Step();
        Touch(1, 100f);
        Touch(1, 100f, down: false);
        Assert.Contains(_events, static e => e.Type == InputType.OnClick);
    }

    [Fact]
    public void APressOnTheInterfaceIsKnown()
    {
        Add<Image>("Picture", new(200));
        Step();
        Mouse(new(540, 960), true);
        Assert.True(InputManager.IsTouchOnUI);
        InputManager.Instance.SetActive(false);
        Mouse(new(540, 960), false);
        Assert.Equal(("TouchBegin", false), (Gestures, InputManager.IsTouchOnUI));
    }

    private static void Press(Key key)
    {
        Platform.Input.FeedKey(key, true);
        Step();
        Platform.Input.FeedKey(key, false);
        Step();
    }

    private static void Step()
    {
        Frames(1, 0.05f);
        Scheduler.NeverPause.Update(0.05f);
    }

    private static void Mouse(Vector2 place, bool down)
    {
        Platform.Input.FeedMouse(place);
        Platform.Input.FeedButton(0, down);
        Step();
    }

    private static void Touch(int finger, float x, bool down = true)
    {
        Platform.Input.FeedTouch(finger, new(x, 0f), down);
        Step();
    }
}
