using System.Numerics;

namespace Ombrel.Client.Tests.Ui;

public sealed class ScrollingTests : WidgetTest
{
    private ScrollRect _scroll = null!;

    private string Shown => string.Join(' ', Cells.Select(static cell => cell.Name));

    private IEnumerable<SceneObject> Cells => _scroll.Content!.Children
        .Select(static cell => cell.SceneObject).Where(static cell => cell.ActiveSelf && cell.Transform.LocalPosition.X > -9000f && cell.Name != "Cell");

    [Fact]
    public void AGridHasCellsForTheLinesInView()
    {
        ScrollGrid grid = Make<ScrollGrid>(new(400, 200), new(100, 100));
        grid.rowSpace = 10;
        int rendered = 0, line = -1;
        grid.onItemRender = (_, _, _) => rendered++;
        grid.OnLineChanged = now => line = now;
        grid.Init(4, 10);
        Assert.Equal((330f, 10, "1 2 3 4 5 6 7 8 9 10"), (_scroll.Content!.SizeDelta.Y, rendered, Shown));
        Assert.Equal(new(150, -270, 0), Cells.Last().Transform.LocalPosition);

        grid.Init(1, 100);
        Assert.Equal("1 2 3", Shown);
        int objects = _scroll.Content.ChildCount;
        for (int i = 0; i <= 50; i++)
        {
            grid.GotoLine(i, false, Ease.Linear);
            Frames(1);
        }
        Assert.Equal((50, objects), (line, _scroll.Content.ChildCount));
        grid.ResetCount(52);
        Assert.Equal((52 * 110f, 50 * 110f), (_scroll.Content.SizeDelta.Y, _scroll.Content.AnchoredPosition.Y));
        grid.GotoLine(1000, true, Ease.Linear);
        Frames(30);
        Assert.Equal(52 * 110f - 200f, _scroll.Content.AnchoredPosition.Y, 0.1f);
        Assert.Contains("52", Shown);
    }

    /// <summary>Near the end fewer lines have cells, and those that are left over mustn't stay where they were.</summary>
    [Fact]
    public void AGridShowsNoItemTwice()
    {
        ScrollGrid grid = Make<ScrollGrid>(new(100, 500), new(100, 100));
        grid.Init(1, 10);
        grid.GotoLine(5, false, Ease.Linear);
        grid.GotoLine(4, false, Ease.Linear);
        Assert.Equal(["5", "6", "7", "8", "9", "10"], Cells.Select(static cell => cell.Name).OrderBy(int.Parse));
    }

    /// <summary>Scripts bring the chosen line to the middle whenever they fill a panel, also when it is there already.</summary>
    [Theory]
    [InlineData(0, 0, "1 2 3 4 5")]
    [InlineData(50, 4825, "49 50 51 52 53")]
    [InlineData(99, 9550, "96 97 98 99 100")]
    public void AJumpLeavesNoGapsInAGrid(int line, float place, string inView)
    {
        ScrollGrid grid = Make<ScrollGrid>(new(100, 450), new(100, 100));
        grid.Init(1, 100);
        for (int i = 0; i < 2; i++)
        {
            grid.GotoLineByScrollCenter(line, false, Ease.Linear);
            Frames(60);
            Assert.Equal(place, _scroll.Content!.AnchoredPosition.Y, 0.5f);
            Assert.Empty(inView.Split(' ').Except(Shown.Split(' ')));
        }
        // So long a step may reach the line before the chosen one at once.
        _scroll.Content!.AnchoredPosition += new Vector2(0, 140);
        Frames(1);
        int last = (int)((_scroll.Content.AnchoredPosition.Y + 450) / 100) + 1;
        Assert.Contains($"{Math.Min(100, last)}", Shown.Split(' '));
    }

    /// <summary>The player taps on another tab while the list still moves.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ANewListBeginsAtItsFirstLine(bool isFlung)
    {
        ScrollGrid grid = Make<ScrollGrid>(new(100, 500), new(100, 100));
        grid.Init(1, 100);
        Frames(2);
        if (isFlung)
            Drag(new(540, 800), new(0, 300));
        else
            grid.GotoLine(50, true, Ease.Linear);
        Frames(3);
        Assert.NotEqual(0f, _scroll.Content!.AnchoredPosition.Y);
        grid.Init(1, 60);
        Frames(60);
        Assert.Equal(0f, _scroll.Content.AnchoredPosition.Y);
    }

    [Fact]
    public void AGridComesToRestOnALine()
    {
        ScrollGrid grid = Make<ScrollGrid>(new(100, 300), new(100, 100), """ "isNeedAutoCenter": true """);
        int rest = -1;
        grid.OnStopCenter = line => rest = line;
        grid.Init(1, 100);
        Frames(2);
        Drag(new(540, 900), new(0, 90));
        Frames(200);
        Assert.InRange(rest, 1, 5);
        Assert.Equal(rest * 100f, _scroll.Content!.AnchoredPosition.Y, 0.1f);
    }

    [Fact]
    public void ACarouselBringsTheNearestCellToTheMiddle()
    {
        CenterOnChild carousel = Make<CenterOnChild>(new(750, 200), new(150, 150));
        var pages = new List<int>();
        carousel.OnPageChanged = (_, index) => pages.Add(index);
        carousel.Init(0);
        carousel.Init(10);
        Assert.Equal([2], pages);
        carousel.GotoIndex(4);
        Frames(2);
        Assert.Equal(-300f, _scroll.Content!.AnchoredPosition.X, 0.1f);
        Assert.Equal(1f, Cells.Single(static cell => cell.Name == "4").Transform.LocalScale.X, 0.001f);
        Assert.Equal(0.89f, Cells.Single(static cell => cell.Name == "5").Transform.LocalScale.X, 0.005f);
        Drag(new(540, 960), new(-130, 0));
        Frames(150);
        Assert.True(pages[^1] >= 5);
        Assert.Equal(300f - pages[^1] * 150f, _scroll.Content.AnchoredPosition.X, 0.1f);
        carousel.GotoIndex(0);
        Drag(new(540, 960), new(400, 0));
        Frames(100);
        Assert.Equal(0, pages[^1]);
    }

    [Fact]
    public void ACarouselShowsTheCellsAtItsEdges()
    {
        CenterOnChild carousel = Make<CenterOnChild>(new(750, 200), new(200, 150));
        carousel.Init(10);
        foreach ((int middle, string inView) in (ReadOnlySpan<(int, string)>)[(2, "0 1 2 3 4"), (9, "7 8 9"), (0, "0 1 2"), (1, "0 1 2 3")])
        {
            carousel.GotoIndex(middle);
            Frames(2);
            Assert.Equal(inView.Split(' '), Cells.Select(static cell => cell.Name).Order());
        }
    }

    [Fact]
    public void TwoHoldersShowAllPages()
    {
        ScrollPage pager = Make<ScrollPage>(new(600, 200), new(600, 200), cells: 6);
        var rendered = new List<string>();
        int page = -1, rests = 0;
        pager.OnPageChanged = (_, now) => page = now;
        pager.onItemRender = (now, cells) => rendered.Add($"{now}:{cells[0].Name}-{cells[^1].Name}");
        pager.OnPageEndDrag = () => rests++;
        pager.Init(6, 20);
        Assert.Equal((2400f, "0:0-5"), (_scroll.Content!.SizeDelta.X, rendered.Single()));
        Frames(20);
        Drag(new(540, 960), new(-14, 0));
        Assert.Equal(0, page);
        Drag(new(540, 960), new(-60, 0));
        Frames(120);
        Assert.Equal((1, 2), (page, rests));
        Assert.Equal(-600f, _scroll.Content.AnchoredPosition.X, 10f);
        pager.GotoPage(10, false);
        Assert.Equal((3, "3:18-23"), (page, rendered[^1]));
        Assert.Equal(-1800f, _scroll.Content.AnchoredPosition.X, 0.1f);
        pager.Init(0, 5);
        Assert.Equal(3, page);
        pager.Init(6, 18);
        Assert.Equal(1800f, _scroll.Content.SizeDelta.X);
    }

    [Fact]
    public void MarksAtAnyPlaceExistNearTheView()
    {
        ScrollPos list = Make<ScrollPos>(new(400, 400), new(200, 200));
        list.onItemRender = (_, cell) => cell.SetActive(true);
        Run(list, "it:Init({ '1,0,0', '2,0,-300', '3,0,-700' })");
        Assert.Equal((900f, "1 2"), (_scroll.Content!.SizeDelta.Y, Shown));
        list.GotoPos(new(0, 100), false, 0);
        Assert.Equal("1 2 3", Shown);
        list.GotoPos(new(0, 10000), true, 0);
        Frames(60);
        Assert.Equal(500f, _scroll.Content.AnchoredPosition.Y, 0.1f);
        list.lastSize = 50;
        list.Init(["1,0,0", "3,0,-700"]);
        Assert.Equal(750f, _scroll.Content.SizeDelta.Y);
    }

    [Fact]
    public void AMarkIsShownOnceAndANewListBeginsAtItsTop()
    {
        ScrollPos list = Make<ScrollPos>(new(400, 400), new(200, 200));
        list.onItemRender = (_, cell) => cell.SetActive(true);
        string[] marks = [.. Enumerable.Range(1, 50).Select(static i => $"{i},0,{-200 * i}")];
        list.Init(marks);
        foreach (float place in (float[])[3000, 4800, 1000, 4200])
        {
            list.GotoPos(new(0, place), true, 0);
            Frames(40);
            Assert.Equal(Cells.Select(static cell => cell.Name).Distinct(), Cells.Select(static cell => cell.Name));
        }
        for (int i = 0; i < 2; i++)
        {
            list.GotoPos(new(0, 100000), false, 0);
            Frames(2);
            Assert.Contains("50", Shown);
        }
        Drag(new(540, 960), new(0, 150));
        list.GotoPos(new(0, 5000), true, 0);
        Frames(3);
        list.Init(marks);
        Frames(60);
        Assert.Equal(0f, _scroll.Content!.AnchoredPosition.Y);
    }

    [Theory]
    [InlineData(ItemLayoutType.Vertical, "0,-100 0,-150 0,-350 0,-450", 0, 450)]
    [InlineData(ItemLayoutType.Horizontal, "0,-100 100,-50 200,-200 300,-100", 400, 0)]
    [InlineData(ItemLayoutType.HorizontalThenVertical, "0,-100 100,-50 200,-200 0,-300", 300, 300)]
    [InlineData(ItemLayoutType.VerticalThenHorizontal, "0,-100 0,-150 100,-200 100,-300", 200, 300)]
    public void ItemsOfAnySizeFollowOneAnother(ItemLayoutType layout, string places, float width, float height)
    {
        ScrollView list = MakeSized(layout);
        Run(list, """
            local heights = { 100, 50, 200, 100 }
            it:SetItemCountFunc(function() return 4 end)
            it:SetItemSizeFunc(function(i) return { x = 100, y = heights[i + 1], z = 0 } end)
            it:SetUpdateFunc(function(i, cell) cell.SceneObject.Name = 'item' .. i end)
            it:UpdateData(true)
            """);
        for (int i = 0; i < 4; i++)
            list.ScrollTo(i);
        Vector2 size = _scroll.Content!.Rect.Size;
        Assert.Equal((width, height), (size.X, size.Y));
        list.ScrollTo(0);
        IEnumerable<string> wanted = places.Split(' ').Select((place, i) => $"item{i}:{place}");
        foreach (SceneObject cell in Cells)
            Assert.Contains($"{cell.Name}:{cell.Transform.LocalPosition.X},{cell.Transform.LocalPosition.Y}", wanted);
        Assert.True(Cells.Count() >= 3);
    }

    [Fact]
    public void AListOfSizedItemsKeepsUpWithAnyMove()
    {
        ScrollView list = MakeSized(ItemLayoutType.Vertical);
        int count = 1000, refreshes = 0;
        list.SetItemCountFunc(_ =>
        {
            refreshes++;
            return count;
        });
        list.SetUpdateFunc(static (i, cell) => cell.SceneObject.Name = $"{i}");
        list.UpdateData(false);
        list.UpdateData(false);
        Assert.Equal(0, refreshes);
        Frames(2);
        Assert.Equal((1, "0 1 2"), (refreshes, Shown));
        foreach (int steps in (int[])[1, 3, 40, -2, -30])
        {
            Platform.Input.FeedMouse(new(540, 960));
            Platform.Input.FeedWheel(new(0, -steps));
            Frames(2);
            int first = (int)(list.Content!.AnchoredPosition.Y / 100f);
            Assert.Contains($"{first + 1}", Shown.Split(' '));
            Assert.InRange(Cells.Count(), 3, 4);
        }
        list.ScrollTo(5000);
        Assert.Contains("999", Shown);
        count = 2;
        list.UpdateDataIncrementally(true);
        Assert.Equal(200f, list.Content!.Rect.Height);
    }

    [Theory]
    [InlineData(false, 0, 80, true)]
    [InlineData(false, 0, -80, false)]
    [InlineData(true, 20, 80, false)]
    [InlineData(true, 80, 20, true)]
    public void ADragMovesTheListInsideOrThePageAround(bool isHorizontal, float x, float y, bool movesInner)
    {
        Make<InfiniteRollText>(new(500, 1000), new(500, 3000)).Enabled = false;
        ScrollRect page = _scroll;
        page.Horizontal = false;
        ScrollRect row = Build(page.Content!.Children[0], new(400, 400), new(isHorizontal ? 2000 : 400, isHorizontal ? 400 : 2000), 0);
        page.Content.Children[0].SceneObject.SetActive(true);
        (row.Horizontal, row.Vertical) = (isHorizontal, !isHorizontal);
        row.SceneObject.AddComponent<NestedScrollRect>().IsHorizontal = isHorizontal;
        Frames(3);
        Vector2 pageStart = page.Content.AnchoredPosition, rowStart = row.Content!.AnchoredPosition;
        var middle = new Vector2(row.Transform.Position.X, row.Transform.Position.Y);
        Press(middle);
        for (int i = 1; i <= 4; i++)
        {
            Platform.Input.FeedMouse(middle + new Vector2(x, y) * i / 4f);
            Frames(1);
        }
        float pageMoved = Vector2.Distance(page.Content.AnchoredPosition, pageStart), rowMoved = Vector2.Distance(row.Content.AnchoredPosition, rowStart);
        Release();
        Assert.Equal(movesInner, rowMoved > pageMoved);
        Assert.True(page.Enabled && row.Enabled);

        Press(middle);
        Platform.Input.FeedMouse(middle + new Vector2(x, y));
        Frames(2);
        Assert.False(page.Enabled && row.Enabled);
        row.SceneObject.SetActive(false);
        Assert.True(page.Enabled && row.Enabled);
    }

    private ScrollView MakeSized(ItemLayoutType layout)
    {
        Image view = Add<Image>("View", new(300, 300));
        RectTransform? content = Add<UiBase>("Content", new(300, 300), parent: view.Transform).RectTransform;
        Image cell = Add<Image>("Cell", new(100, 100), parent: content);
        view.SceneObject.SetActive(false);
        ScrollView list = view.SceneObject.AddComponent<ScrollView>();
        (list.Content, list.itemTemplate, list.ScrollSensitivity) = (content, cell.RectTransform, 60f);
        typeof(ScrollView).GetField("_layoutType", System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!.SetValue(list, layout);
        view.SceneObject.SetActive(true);
        _scroll = list;
        return list;
    }

    private T Make<T>(Vector2 view, Vector2 cell, string stored = "", int cells = 0) where T : Component, new()
    {
        _scroll = Build(Root.Transform, view, cell, cells);
        T made = _scroll.SceneObject.AddComponent<T>();
        if (stored.Length > 0)
            typeof(T).GetField("_" + stored.Split('"')[1], System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!.SetValue(made, true);
        return made;
    }

    private ScrollRect Build(Transform parent, Vector2 view, Vector2 cell, int cells)
    {
        ScrollRect scroll = Add<ScrollRect>("View", view, parent: parent);
        scroll.SceneObject.AddComponent<Image>();
        Image port = Add<Image>("Viewport", view, parent: scroll.Transform);
        port.RectTransform.Pivot = new(0f, 1f);
        port.RectTransform.AnchoredPosition = new(-view.X / 2, view.Y / 2);
        RectTransform content = Add<UiBase>("Content", Vector2.Max(view, cell), parent: port.Transform).RectTransform!;
        content.AnchorMin = content.AnchorMax = content.Pivot = new(0f, 1f);
        (scroll.Content, scroll.Viewport) = (content, port.RectTransform);
        Image template = Add<Image>("Cell", cell, parent: content);
        for (int i = 0; i < cells; i++)
            Add<Image>("Part", new(90, 90), parent: template.Transform);
        return scroll;
    }
}
