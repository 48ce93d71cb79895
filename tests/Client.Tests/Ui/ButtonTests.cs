using System.Numerics;

namespace Ombrel.Client.Tests.Ui;

public sealed class ButtonTests : WidgetTest
{
    private static readonly Vector2 Middle = new(540, 960);

    private const string ListenToAll = """
        it:SetLuaDownListener(function(b) hear('down') end, false) it:SetLuaUpListener(function(b) hear('up') end, false)
        it:SetLuaLongPressListener(function(b) hear('long') end, false) it:SetLuaClickListener(function(b) hear('click', b) end, false)
        """;

    private UiButton AddButton()
    {
        UiButton button = Add<UiImage>("Go", new(300, 100)).SceneObject.AddComponent<UiButton>();
        Frames(1);
        return button;
    }

    [Theory]
    [InlineData(ButtonType.Click, 0.5f, "down up click Go")]
    [InlineData(ButtonType.Click, 1.5f, "down long up click Go")]
    [InlineData(ButtonType.LongPressOn, 1.5f, "down long up")]
    [InlineData(ButtonType.ClickAndLongPressOn, 0.5f, "down click Go up")]
    [InlineData(ButtonType.ClickAndLongPressOn, 2.5f, "down long up")]
    [InlineData(ButtonType.LongPressOnLoop, 2.5f, "down long long up")]
    [InlineData(ButtonType.ClickAndLongPressOnLoop, 2.5f, "down long long click Go up")]
    public void APressEndsAsTheTypeSays(ButtonType type, float seconds, string expected)
    {
        UiButton button = AddButton();
        (button.ButtonType, button.LongPressOnTime) = (type, 1f);
        Run(button, ListenToAll);
        Platform.Input.FeedMouse(Middle);
        foreach (bool isDown in (bool[])[true, false])
        {
            Platform.Input.FeedButton(1, isDown);
            Frames(2);
        }
        Assert.Equal("", Listen()); // that was the right one
        Press(Middle);
        Frames((int)(seconds * 60));
        Release();
        Assert.Equal(expected, Listen());
    }

    [Fact]
    public void APressEndsWhenItsButtonIsHidden()
    {
        UiButton button = AddButton();
        button.LongPressOnTime = 1f;
        Run(button, ListenToAll);
        Press(Middle);
        button.UIBase.SetActive(false);
        Release();
        Frames(90);
        button.UIBase.SetActive(true);
        Frames(5);
        Assert.Equal("down", Listen());
    }

    [Fact]
    public void TheShapeOfAnInnerButtonIsItsOwn()
    {
        UiButton button = AddButton();
        Run(button, ListenToAll);
        Add<UiButton>("Inner", new(20), new(100, 0), button.Transform).SceneObject.AddComponent<PolygonArea>().Points = [new(-10), new(-10, 10), new(10)];
        Click(Middle);
        Assert.Equal("down up click Go", Listen());
    }

    [Fact]
    public void AnIntervalTakesNoInputAndIsGrey()
    {
        UiButton button = AddButton();
        (button.ButtonType, button.ClickInterva) = (ButtonType.Interva, 1f);
        Run(button, ListenToAll);
        Click(Middle);
        Assert.Equal("down up click Go", Listen());
        Frames(5);
        Assert.NotNull(button.ButtonImage!.Material);
        Click(Middle);
        Assert.Equal("", Listen());
        Frames(60);
        Assert.Null(button.ButtonImage.Material);
        Click(Middle);
        Assert.Equal("down up click Go", Listen());
    }

    [Fact]
    public void ATutorialTakesClicksOverAndClosesTheOthers()
    {
        UiButton button = AddButton();
        Run(button, ListenToAll + "it:SetLuaClickListener(function(b, usual) hear('guide') usual:Call(b) end, true)");
        Click(Middle);
        Assert.Equal("down up guide click Go", Listen());

        Run(button, "Host.UiEventTrigger.OpenAllEventTrigger = false");
        Click(Middle);
        Assert.Equal("", Listen());
        button.IsGuideUI = true;
        Click(Middle);
        Assert.Equal("down up guide click Go", Listen());
    }

    [Theory]
    [InlineData(CanvasMode.Overlay)]
    [InlineData(CanvasMode.Camera)]
    public void OnlyTheShapeOfAButtonTakesClicks(CanvasMode mode)
    {
        Camera camera = new SceneObject("UICamera").AddComponent<Camera>();
        (camera.Transform.Position, camera.OrthographicSize) = (new(0, 0, -5000), 9.6f);
        (Root.GetComponent<Canvas>()!.Camera, Root.GetComponent<Canvas>()!.Mode) = (camera, mode);
        UiButton button = AddButton();
        Run(button, ListenToAll);
        button.SceneObject.AddComponent<PolygonArea>().Points = [new(-150, -50), new(-150, 50), new(0, 0)];
        Click(Middle + new Vector2(100, 0));
        Assert.Equal("up", Listen());
        Click(Middle - new Vector2(100, 0));
        Assert.Equal("down up click Go", Listen());
    }

    [Fact]
    public void OneClickIsOneChangeOfAToggle()
    {
        UiToggle toggle = Add<UiImage>("Switch", new(300, 100)).SceneObject.AddComponent<UiToggle>();
        Run(toggle, "it:SetLuaChangeListener(function(on) hear('is', on) end, false) it:SetLuaClickListener(function(on) hear('was', on) end, false)");
        Frames(1);
        Click(Middle);
        Assert.Equal("was False is True", Listen());
        Run(toggle, "it:SetLuaChangeListener(function(t, usual, on) hear('guide', t, usual, on) end, true) it:SetOn(false)");
        Assert.False(toggle.IsOn);
    }

    [Fact]
    public void AToggleThatWasSetWhileHiddenShowsIt()
    {
        SceneObject box = Add<UiImage>("Switch", new(100)).SceneObject;
        var mark = new SceneObject("SelectObj", box.Transform, rect: true);
        _ = new SceneObject("UnSelectObj", box.Transform, rect: true);
        UiToggle toggle = box.AddComponent<UiToggle>();
        Assert.False(mark.ActiveSelf);
        toggle.SceneObject.SetActive(false);
        toggle.SetOn(true);
        toggle.SceneObject.SetActive(true);
        Assert.True(mark.ActiveSelf);
    }

    [Theory]
    [InlineData(0.3f, false, "down up click")]
    [InlineData(0.6f, false, "down long up")]
    [InlineData(0.3f, true, "down out")]
    public void APlainPressTellsItsOwner(float seconds, bool leaves, string expected)
    {
        ButtonDelegate button = Add<Image>("Plain", new(300, 100)).SceneObject.AddComponent<ButtonDelegate>();
        (button.OnButtonDown, button.OnButtonUp) = (_ => Heard.Add("down"), _ => Heard.Add("up"));
        (button.OnClick, button.OnLongPress, button.OnOutOfButton) = (_ => Heard.Add("click"), _ => Heard.Add("long"), _ => Heard.Add("out"));
        Frames(1);
        Press(Middle);
        Assert.Equal(0.95f, button.Transform.LocalScale.X);
        Frames((int)(seconds * 60));
        if (leaves)
        {
            Platform.Input.FeedMouse(Vector2.Zero);
            Frames(1);
            Assert.Equal(1f, button.Transform.LocalScale.X);
        }
        Release();
        Assert.Equal(expected, Listen());
        Assert.Equal(1f, button.Transform.LocalScale.X);
    }
}
