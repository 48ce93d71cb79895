using System.Numerics;

namespace Ombrel.Client.Tests.Engine;

/// <summary>Layout and pointers without a window.</summary>
public sealed class CanvasTests : IDisposable
{
    private readonly SceneObject _root;

    public CanvasTests()
    {
        Platform.UseHeadless(1080, 1920);
        Clock.Reset();
        SceneManager.Reset();
        _root = new SceneObject("UI");
        _root.AddComponent<Canvas>();
    }

    public void Dispose()
    {
        SceneManager.Reset();
        Platform.UseHeadless();
    }

    private static T Add<T>(Transform parent, string name, Vector2 size, Vector2 place = default) where T : Component, new()
    {
        var made = new SceneObject(name, parent, rect: true);
        (made.RectTransform!.SizeDelta, made.RectTransform.AnchoredPosition) = (size, place);
        return made.AddComponent<T>();
    }

    private static Button AddButton(Transform parent, string name, Vector2 size, Vector2 place, List<string> clicks)
    {
        Button button = Add<Image>(parent, name, size, place).SceneObject.AddComponent<Button>();
        button.Clicked += () => clicks.Add(name);
        return button;
    }

    private static void Frame() => EngineLoop.Frame(1f / 60);

    private static void Click(Vector2 pixel)
    {
        Platform.Input.FeedMouse(pixel);
        Platform.Input.FeedButton(0, true);
        Frame();
        Platform.Input.FeedButton(0, false);
        Frame();
    }

    [Theory]
    [InlineData(1080, 1920, 1f)]
    [InlineData(1080, 2400, 1f)]
    [InlineData(540, 960, 0.5f)]
    [InlineData(1920, 1080, 0.5625f)]
    public void ACornerKeepsItsDistanceInEveryWindow(int width, int height, float scale)
    {
        RectTransform corner = Add<Image>(_root.Transform, "Corner", new(200, 100)).RectTransform;
        (corner.AnchorMin, corner.AnchorMax, corner.Pivot, corner.AnchoredPosition) = (Vector2.One, Vector2.One, Vector2.One, new(-10));
        Platform.Window.Resize(width, height);
        Frame();
        Span<Vector3> corners = stackalloc Vector3[4];
        corner.GetWorldCorners(corners);
        Assert.Equal(width - 10 * scale, corners[2].X, 2);
        Assert.Equal(height - 10 * scale, corners[2].Y, 2);
        Assert.Equal(width - 210 * scale, corners[0].X, 2);
        Assert.Equal(height - 110 * scale, corners[0].Y, 2);
    }

    [Fact]
    public void AClickReachesOnlyTheUpperOfTwoButtons()
    {
        var clicks = new List<string>();
        foreach (int order in (int[])[100, 91])
        {
            Canvas layer = Add<Canvas>(_root.Transform, $"{order}", new(400));
            (layer.OverrideSorting, layer.SortingOrder) = (true, order);
            AddButton(layer.Transform, $"button {order}", new(300, 100), default, clicks);
        }
        Frame();
        Click(new(540, 960));
        Assert.Equal(["button 100"], clicks);
    }

    [Fact]
    public void WhoComesToTheFrontTakesTheClicks()
    {
        var clicks = new List<string>();
        Button lower = AddButton(_root.Transform, "lower", new(300, 100), default, clicks);
        AddButton(_root.Transform, "upper", new(300, 100), default, clicks);
        Frame();
        Click(new(540, 960));
        lower.Transform.SetSiblingIndex(1);
        Click(new(540, 960));
        Assert.Equal(["upper", "lower"], clicks);
    }

    private sealed class Listener : Component, IPointerPress, IPointerRelease, IPointerClick, IPointerEnter, IPointerExit, IDragBegin, IDrag, IDragEnd, IMove, ISelect
    {
        public readonly List<string> Heard = [];

        public void OnPointerPress(PointerData e) => Heard.Add($"press {e.PointerId}");
        public void OnPointerRelease(PointerData e) => Heard.Add($"release {e.PointerId}");
        public void OnPointerClick(PointerData e) => Heard.Add($"click {e.Button}");
        public void OnPointerEnter(PointerData e) => Heard.Add("enter");
        public void OnPointerExit(PointerData e) => Heard.Add("exit");
        public void OnDragBegin(PointerData e) => Heard.Add("begin");
        public void OnDrag(PointerData e) => Heard.Add("drag");
        public void OnDragEnd(PointerData e) => Heard.Add("end");
        public void OnMove(MoveEvent e) => Heard.Add($"move {(int)e.Direction} {e.Vector.X}");
        public void OnSelected() => Heard.Add("selected");
        public void OnDeselected() => Heard.Add("deselected");

        public string Take()
        {
            string heard = string.Join(", ", Heard);
            Heard.Clear();
            return heard;
        }
    }

    [Fact]
    public void PointersReachTheirObjectStepByStep()
    {
        InputState input = Platform.Input;
        Listener listener = Add<Image>(_root.Transform, "Target", new(200)).SceneObject.AddComponent<Listener>();
        input.FeedMouse(new(540, 960));
        Frame();
        Assert.Equal("enter", listener.Take());
        Assert.True(PointerEvents.IsOverCanvas());
        input.FeedButton(0, true);
        Frame();
        Assert.Equal("selected, press 0", listener.Take());
        input.FeedMouse(new(543, 960));
        Frame();
        Assert.Equal("", listener.Take()); // too little for a drag
        input.FeedMouse(new(600, 960));
        Frame();
        input.FeedMouse(new(900, 960));
        Frame();
        Assert.Equal("begin, drag, exit, drag", listener.Take());
        input.FeedButton(0, false);
        Frame();
        Assert.Equal("release 0, end", listener.Take());
        Assert.False(PointerEvents.IsOverCanvas());

        input.FeedKey(Key.Right, true);
        Frame();
        input.FeedMouse(new(540, 960));
        input.FeedButton(1, true);
        Frame();
        input.FeedButton(1, false);
        Frame();
        Assert.Equal("move 2 1, enter, press 0, release 0, click Right", listener.Take());

        input.FeedTouch(5, new(500, 960), true);
        input.FeedTouch(6, new(580, 960), true);
        Frame();
        input.LiftTouch(6);
        Frame();
        Assert.Equal("press 5, press 6, release 6, click Left", listener.Take().Replace("enter, ", "").Replace(", exit", ""));
    }

    [Fact]
    public void WhatIsClosedHiddenOrCoveredTakesNoClick()
    {
        var clicks = new List<string>();
        RectMask window = Add<RectMask>(_root.Transform, "Window", new(200));
        CanvasGroup group = Add<CanvasGroup>(window.Transform, "Group", new(600));
        Button below = AddButton(_root.Transform, "below", new(1000), default, clicks);
        below.Transform.SetSiblingIndex(0);
        AddButton(group.Transform, "masked", new(600), default, clicks);

        Click(new(540, 960));
        Click(new(740, 960)); // outside the mask's window
        Assert.Equal(["masked", "below"], clicks);

        clicks.Clear();
        group.Interactable = false;
        Click(new(540, 960)); // closed, but still in the way
        group.BlocksPointers = false;
        Click(new(540, 960));
        Assert.Equal(["below"], clicks);

        clicks.Clear();
        Image cover = Add<Image>(_root.Transform, "Cover", new(1080, 1920));
        Click(new(540, 960));
        cover.RaycastTarget = false;
        Click(new(540, 960));
        cover.RaycastTarget = true;
        cover.SceneObject.SetActive(false);
        Click(new(540, 960));
        Assert.Equal(["below", "below"], clicks);
    }

    [Fact]
    public void ACanvasInTheWorldIsClickedThroughItsCamera()
    {
        var clicks = new List<string>();
        Camera camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.Transform.Position = new(100, 50, 0);
        camera.Transform.EulerAngles = new(90, 0, 0); // looks down, as the battle's does
        camera.OrthographicSize = 9.6f;
        var sign = new SceneObject("Sign", null, rect: true);
        sign.RectTransform!.SizeDelta = new(2, 1);
        sign.Transform.Position = new(103, 0, 4);
        sign.Transform.EulerAngles = new(90, 0, 0);
        sign.AddComponent<Canvas>().Mode = CanvasMode.World;
        AddButton(sign.Transform, "sign", new(2, 1), default, clicks);
        Frame();
        Click(new(540 + 390, 960 + 440)); // 100 pixels a unit
        Click(new(540 + 410, 960 + 440));
        Assert.Equal(["sign"], clicks);
    }

    [Fact]
    public void ADraggedListTakesThePressFromItsButtonsGlidesAndSpringsBack()
    {
        var clicks = new List<string>();
        ScrollRect scroll = Add<ScrollRect>(_root.Transform, "List", new(400, 400));
        scroll.SceneObject.AddComponent<Image>();
        scroll.Horizontal = false;
        RectTransform content = new SceneObject("Content", scroll.Transform, rect: true).RectTransform!;
        (content.AnchorMin, content.AnchorMax, content.Pivot, content.SizeDelta) = (new(0, 1), new(0, 1), new(0, 1), new(400, 2000));
        scroll.Content = content;
        var reports = new List<Vector2>();
        scroll.Changed = reports.Add;
        AddButton(content, "item", new(400, 2000), default, clicks);
        Frame();
        Assert.Equal(1f, scroll.VerticalNormalizedPosition, 3);

        Platform.Input.FeedMouse(new(540, 900));
        Platform.Input.FeedButton(0, true);
        Frame();
        for (int i = 1; i <= 5; i++)
        {
            Platform.Input.FeedMouse(new(560, 900 + i * 40));
            Frame();
        }
        Assert.InRange(content.AnchoredPosition.Y, 150f, 201f); // up with the pointer, and never sideways
        Assert.Equal(0f, content.AnchoredPosition.X);
        Platform.Input.FeedButton(0, false);
        Frame();
        Assert.Empty(clicks);
        float released = content.AnchoredPosition.Y;
        for (int i = 0; i < 600; i++)
            Frame();
        Assert.True(content.AnchoredPosition.Y > released + 100f);
        Assert.Equal(Vector2.Zero, scroll.Velocity);
        Assert.InRange(reports[^1].Y, 0.01f, 0.99f);
        int still = reports.Count;
        Frame();
        Assert.Equal(still, reports.Count);

        scroll.VerticalNormalizedPosition = 0f;
        Assert.Equal(1600f, content.AnchoredPosition.Y, 2);
        content.AnchoredPosition = new(0, -120);
        for (int i = 0; i < 60; i++)
            Frame();
        Assert.Equal(0f, content.AnchoredPosition.Y, 1);

        // Closed under the finger, it can be dragged again when it comes back.
        foreach (int from in (int[])[800, 850])
        {
            Platform.Input.FeedMouse(new(540, from));
            Platform.Input.FeedButton(0, true);
            Frame();
            for (int i = 1; i <= 2; i++)
            {
                Platform.Input.FeedMouse(new(540, from + i * 100));
                Frame();
            }
            Assert.Equal(100f, content.AnchoredPosition.Y, 1);
            scroll.SceneObject.SetActive(false);
            Platform.Input.FeedButton(0, false);
            Frame();
            scroll.SceneObject.SetActive(true);
            scroll.VerticalNormalizedPosition = 1f;
        }
    }

    [Fact]
    public void TogglesOfAGroupSwitchOneAnotherOffAndSlidersFollowThePointer()
    {
        ToggleGroup group = Add<ToggleGroup>(_root.Transform, "Group", new(600));
        var states = new List<string>();
        var toggles = new Toggle[2];
        for (int i = 0; i < 2; i++)
        {
            string name = $"{i}";
            toggles[i] = Add<Image>(group.Transform, name, new(100), new(i * 200, 0)).SceneObject.AddComponent<Toggle>();
            toggles[i].Group = group;
            toggles[i].Changed = on => states.Add($"{name} {on}");
        }
        Frame();
        Click(new(540, 960));
        Click(new(740, 960));
        Click(new(740, 960)); // one always stays on
        Assert.Equal(["0 True", "0 False", "1 True"], states);

        Slider slider = Add<Image>(_root.Transform, "Slider", new(400, 40), new(0, 500)).SceneObject.AddComponent<Slider>();
        (slider.MaxValue, slider.WholeNumbers) = (10f, true);
        slider.FillRect = Add<Image>(slider.Transform, "Fill", default).RectTransform;
        Click(new(540 + 98, 1460));
        Assert.Equal(7f, slider.Value);
        Assert.Equal(280f, slider.FillRect.Rect.Width, 2);
        slider.Value = 99f;
        Assert.Equal(10f, slider.Value);
    }

    [Fact]
    public void AButtonHiddenUnderTheFingerComesBackPlain()
    {
        Button button = AddButton(_root.Transform, "Go", new(200, 100), default, []);
        Frame();
        Platform.Input.FeedMouse(new(540, 960));
        Platform.Input.FeedButton(0, true);
        Frame();
        button.SceneObject.SetActive(false);
        Platform.Input.FeedButton(0, false);
        Platform.Input.FeedMouse(default);
        Frame();
        button.SceneObject.SetActive(true);
        Frame();
        Assert.Equal(Color.White, button.TargetGraphic!.Tint);
    }

    [Fact]
    public void AFieldTakesTextKeepsItsLimitAndReportsCorrectionsTwice()
    {
        InputState input = Platform.Input;
        InputField field = Add<Image>(_root.Transform, "Field", new(400, 60)).SceneObject.AddComponent<InputField>();
        field.TextLabel = Add<Label>(field.Transform, "Text", new(380, 60));
        field.CharacterLimit = 6;
        var changes = new List<string>();
        var ends = new List<string>();
        field.Changed = text =>
        {
            if (text.Contains('坏'))
                field.Text = text.Replace("坏", "");
            changes.Add(text);
        };
        field.EditEnded = ends.Add;
        void Press(Key key)
        {
            input.FeedKey(key, true);
            Frame();
            input.FeedKey(key, false);
            Frame();
        }
        input.FeedText("早"); // nobody listens yet
        Frame();
        Click(new(540, 960));
        input.FeedText("你好坏");
        Frame();
        Assert.Equal(["你好", "你好坏"], changes);
        Assert.Equal("你好", field.TextLabel.Text);
        Press(Key.Left);
        input.FeedText("😀们a长长");
        Frame();
        Assert.Equal("你😀们a好", field.Text);
        Press(Key.Backspace);
        Press(Key.Backspace);
        Press(Key.Backspace);
        Assert.Equal("你好", field.Text);
        input.FeedKey(Key.LeftControl, true);
        Press(Key.A);
        input.FeedKey(Key.LeftControl, false);
        Press(Key.Left);
        Assert.Equal(0, field.CaretPosition);
        input.FeedKey(Key.LeftControl, true);
        Press(Key.A);
        Press(Key.X);
        Press(Key.V);
        Press(Key.V);
        input.FeedKey(Key.LeftControl, false);
        Assert.Equal("你好你好", field.Text);
        Press(Key.Enter);
        input.FeedText("晚");
        Frame();
        Assert.Equal(["你好你好"], ends);
        Assert.False(field.IsEditing);

        (field.Multiline, field.CharacterLimit) = (true, 0);
        field.Text = "一二三\n四";
        field.Activate();
        Press(Key.Up);
        Assert.Equal(1, field.CaretPosition);
    }

    [Fact]
    public void LayoutsPlaceChildrenAndFollowChanges()
    {
        VerticalLayout column = Add<VerticalLayout>(_root.Transform, "Column", new(300, 500));
        (column.Spacing, column.Padding, column.ControlsWidth, column.ExpandsWidth) = (10, new(5, 0, 5, 20), true, true);
        SizeFitter fitter = column.SceneObject.AddComponent<SizeFitter>();
        fitter.Vertical = FitMode.Preferred;
        RectTransform first = Add<Image>(column.Transform, "First", new(50, 40)).RectTransform;
        RectTransform second = Add<Image>(column.Transform, "Second", new(50, 60)).RectTransform;
        Frame();
        Assert.Equal(130f, column.RectTransform.Rect.Height, 3); // 20 + 40 + 10 + 60
        Assert.Equal(290f, first.Rect.Width, 3);
        float Top(RectTransform rect) => column.RectTransform.BoundsOf(rect).Max.Y - column.RectTransform.Rect.YMax;
        Assert.Equal((-20f, -70f), (Top(first), Top(second)));
        first.SceneObject.SetActive(false);
        Frame();
        Assert.Equal(-20f, Top(second), 3);
        Assert.Equal(80f, column.RectTransform.Rect.Height, 3);
        column.SceneObject.AddComponent<Image>().Sprite = new(Platform.Graphics.CreateTexture("small", 4, 4, new byte[64]));
        Frame();
        Assert.Equal(80f, column.RectTransform.Rect.Height, 3); // the larger wish counts

        GridLayout grid = Add<GridLayout>(_root.Transform, "Grid", new(350, 400));
        (grid.CellSize, grid.Spacing) = (new(100, 50), new(10, 10));
        for (int i = 0; i < 5; i++)
            Add<Image>(grid.Transform, $"{i}", new(1));
        HorizontalLayout row = Add<HorizontalLayout>(_root.Transform, "Row", new(400, 50));
        (row.ControlsWidth, row.ControlsHeight, row.ChildAlignment) = (true, true, Alignment.MiddleRight);
        LayoutElement fixedPart = Add<Image>(row.Transform, "Fixed", new(1)).SceneObject.AddComponent<LayoutElement>();
        (fixedPart.PreferredWidth, fixedPart.PreferredHeight) = (100, 20);
        Label label = Add<Label>(row.Transform, "Label", new(1));
        (label.Text, label.FontSize) = ("三个字", 50);
        Frame();
        Bounds last = grid.RectTransform.BoundsOf((RectTransform)grid.Transform.Child(4));
        Assert.Equal((-65f, 140f), (last.Min.X, last.Max.Y)); // second column, second row
        Assert.Equal(150f, label.RectTransform.Rect.Width, 3);
        Assert.Equal(-50f, row.RectTransform.BoundsOf(fixedPart.RectTransform).Min.X, 3);
    }

    [Fact]
    public void EveryCharacterHasItsFourCorners()
    {
        Label label = Add<Label>(_root.Transform, "Text", new(200, 400));
        (label.Text, label.FontSize) = ("一二 <color=red>三<size=80>四</size></color>五\n六<quad name=a|b width=30 height=20 />。", 50);
        Frame();
        TextLayout layout = label.Layout;
        Assert.Equal("一二 三四五\n六\ufffc。", string.Concat(layout.Characters.Select(c => (char)c.Rune)));
        Assert.Equal(layout.Characters.Count * 4, label.Mesh.Vertices.Count);
        Assert.Equal([4, 3, 3], layout.Lines.Select(line => line.Count));
        Assert.Equal(Color.Red, layout.Characters[4].Color);
        Assert.Equal(30f, layout.Characters[8].Width);
        label.Text = "一二三四。五";
        Assert.Equal([3, 3], label.Layout.Lines.Select(line => line.Count)); // no line begins with a full stop
    }
}
