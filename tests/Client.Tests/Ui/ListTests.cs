using System.Numerics;

namespace Ombrel.Client.Tests.Ui;

public sealed class ListTests : WidgetTest
{
    private const string Fill = """
        it:SetRefreshDelegate(function(cell, index) hear(index) end)
        it:SetLuaClickListener(function(cell) hear('click', cell.dataIndex) end)
        """;

    /// <summary>A list 600 wide and high in the middle of the screen, with cells of 100.</summary>
    private UiScrollView AddList(ListDirection direction = ListDirection.TopToBottom, float size = 100f, Transform? parent = null)
    {
        UiScrollRect scroll = Add<UiScrollRect>("List", new(600), parent: parent);
        scroll.SceneObject.AddComponent<UiImage>();
        scroll.Content = Add<UiBase>("Content", new(600), parent: scroll.Transform).RectTransform;
        (scroll.Horizontal, scroll.Vertical) = (direction >= ListDirection.LeftToRight, direction < ListDirection.LeftToRight);
        UiItemCell cell = Add<UiImage>("Cell", new(size), parent: scroll.Content).SceneObject.AddComponent<UiItemCell>();
        ListView view = scroll.SceneObject.AddComponent<ListView>();
        view.ArrangeType = direction;
        view.ItemPrefabDataList.Add(new() { Item = cell.SceneObject });
        return scroll.SceneObject.AddComponent<UiScrollView>();
    }

    private static Vector2 PlaceOf(UiItemCell? cell)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        cell!.RectTransform.GetWorldCorners(corners);
        return new(corners[1].X - 240, 1260 - corners[1].Y);
    }

    [Fact]
    public void OnlyItemsInViewHaveCells()
    {
        UiScrollView list = AddList();
        Assert.Equal("0 1 2 3 4 5 6 7 8", Run(list, Fill + "it:InitList(1000, it:GetListInitParam())"));
        Assert.Equal(new(250, 300), PlaceOf(list.GetListCell(3)));
        Run(list, "it:GoToIndex(500, false, false)");
        Assert.Equal(new(250, 0), PlaceOf(list.GetListCell(500)));
        Assert.InRange(list.GetShowCount(), 6, 13);
        Assert.Null(list.GetListCell(3));
        Run(list, "it:GoToIndex(999, false, false)");
        Assert.Equal(new(250, 500), PlaceOf(list.GetListCell(999)));
        Assert.InRange(list.SceneObject.GetComponentsInChildren<UiItemCell>(includeInactive: true).Count, 6, 30);
    }

    [Fact]
    public void ANewCountFillsEachCellOnce()
    {
        UiScrollView list = AddList();
        Run(list, Fill + "it:InitList(0, nil)");
        Assert.Equal("0 1 2", Run(list, "it:ResetCount(3, true, 0, true, false, true)"));
        Assert.Equal("0 1 2 3", Run(list, "it:ResetCount(4, false, 0, true, false, true)"));
        Assert.Equal("3", Run(list, "it:ResetCount(3, false, 0, false, false, true) it:ResetCount(4, false, 0, false, false, true)"));
        Assert.Equal("0 1 2 3", Run(list, "it:ResetCount(4, true, 0, true, false, true)"));
    }

    /// <summary>Such as the newest message of a chat.</summary>
    [Theory]
    [InlineData(50)]
    [InlineData(130)]
    [InlineData(200)]
    public void AJumpToTheLastCellShowsItWhateverTheSizes(int height)
    {
        UiScrollView list = AddList();
        list.IsRevisabilityCellSize = true;
        Run(list, $"it:SetRefreshDelegate(function(cell, index) cell:SetHeight({height} + index % 3) end) it:InitList(50, nil) it:GoToIndex(49, false, false)");
        Assert.Equal(600f - height - 49 % 3, PlaceOf(list.GetListCell(49)).Y, 0.5f);
        Run(list, "it:ResetCount(80, true, 79, true, false, false)");
        Assert.Equal(600f - height - 79 % 3, PlaceOf(list.GetListCell(79)).Y, 0.5f);
        Run(list, "it:GoToIndex(30, false, false)");
        Assert.Equal(0f, PlaceOf(list.GetListCell(30)).Y, 0.5f);
    }

    [Theory]
    [InlineData(49, 10, 0)]
    [InlineData(20, 49, 540)]
    public void TheLatestJumpCountsAlsoWhenTheFirstOneBringsIt(int first, int latest, float place)
    {
        UiScrollView list = AddList();
        list.IsRevisabilityCellSize = true;
        Run(list, $"""
            it:SetRefreshDelegate(function(cell, index) cell:SetHeight(60) if index == {first} then it:GoToIndex({latest}, false, false) end end)
            it:InitList(50, nil) it:GoToIndex({first}, false, false)
            """);
        Assert.Equal(place, PlaceOf(list.GetListCell(latest)).Y, 0.5f);
    }

    [Theory]
    [InlineData(50, 49)]
    [InlineData(-1, 0)]
    public void CellsFollowTheFingerWhileOthersOfUnknownSizesCome(int count, int from)
    {
        UiScrollView list = AddList();
        list.IsRevisabilityCellSize = list.IsLoop = true;
        Run(list, $"it:SetRefreshDelegate(function(cell, index) cell:SetHeight(60) end) it:InitList({count}, nil) it:GoToIndex({from}, false, false)");
        Frames(2);
        Press(new(540, 1200));
        for (int y = 1160; y > 700; y -= 40)
        {
            int index = list.GetShownItemByIndex(list.GetShowCount() / 2)!.dataIndex;
            float before = PlaceOf(list.GetListCell(index)).Y;
            Platform.Input.FeedMouse(new(540, y));
            Frames(1);
            if (y < 1160)
                Assert.Equal(before + 40f, PlaceOf(list.GetListCell(index)).Y, 0.5f);
        }
        Release();
    }

    [Fact]
    public void ScriptsHearOfEachMoveOfAContent()
    {
        UiScrollRect scroll = Add<UiScrollRect>("Scroll", new(300));
        scroll.SceneObject.AddComponent<UiImage>();
        scroll.Content = Add<UiBase>("Content", new(300, 900), parent: scroll.Transform).RectTransform;
        scroll.Horizontal = false;
        scroll.VerticalBar = Add<UiImage>("Bar", new(20, 300), new(400, 0)).SceneObject.AddComponent<Scrollbar>();
        Frames(2);
        Assert.Equal("moved", Run(scroll, "it:SetContenPosChanageDelegate(function() hear('moved') end) it:SetNormalizedPosition(0.6, 1) it:SetNormalizedPosition(0.6, 1)"));
        scroll.VerticalBar.Value = 0.2f;
        Assert.Equal("moved", Listen());
        Drag(new(540, 960), new(0, 100));
        Assert.StartsWith("moved", Listen());
        scroll.Content!.SetSize(1, 3000);
        Assert.Equal("moved moved", Run(scroll, """
            it:SetContenPosChanageDelegate(function() hear('moved') it:SetNormalizedPosition(0.3, 1) end)
            it:SetNormalizedPosition(0.5, 1)
            """));
    }

    [Fact]
    public void OnlyALoopGoesOnBeforeItsFirstItem()
    {
        UiScrollView list = AddList();
        list.InitList(-1);
        Frames(2);
        Drag(new(540, 960), new(0, -500));
        Frames(120);
        Assert.Equal(0f, PlaceOf(list.GetListCell(0)).Y, 0.5f);
        list.GoToIndex(50);
        Frames(60);
        Assert.Equal(0f, PlaceOf(list.GetListCell(50)).Y, 0.5f);
        list.SetLoopList(true);
        list.ResetCount(-1, resetPos: true);
        Drag(new(540, 960), new(0, -500));
        Frames(120);
        Assert.True(list.GetShownItemByIndex(0)!.dataIndex < -3);
        list.ResetCount(4, resetPos: true);
        Drag(new(540, 960), new(0, 400));
        Frames(120);
        Assert.Equal(0f, PlaceOf(list.GetListCell(0)).Y, 0.5f);
    }

    [Fact]
    public void AListThatIsHiddenInADragTakesClicksAfterwards()
    {
        UiScrollView list = AddList();
        Run(list, Fill + "it:InitList(50, nil)");
        Frames(2);
        Press(new(540, 1000));
        Platform.Input.FeedMouse(new(540, 1100));
        Frames(2);
        Assert.True(list.m_IsDrag);
        list.SetActive(false);
        Release();
        list.SetActive(true);
        Frames(2);
        Listen();
        Click(new(540, 1000));
        Assert.StartsWith("click", Listen());
    }

    [Fact]
    public void AListThatIsFilledWhileHiddenHasCellsOfTheirSize()
    {
        var page = new SceneObject("Page", Root.Transform, rect: true);
        page.SetActive(false);
        UiScrollView list = AddList(parent: page.Transform);
        list.InitList(5);
        page.SetActive(true);
        Frames(2);
        Assert.Equal(new Vector2(100), list.GetListCell(0)!.RectTransform.Rect.Size);
    }

    [Fact]
    public void AStepOfTheWheelTurnsAPage()
    {
        UiScrollView list = AddList(size: 600f);
        list.ScrollListType = ScrollType.Paging;
        list.LoopListView.ItemSnapEnable = true;
        list.InitList(5);
        Platform.Input.FeedMouse(new(540, 960));
        Frames(2);
        foreach ((int step, int page) in (ReadOnlySpan<(int, int)>)[(-1, 1), (-1, 2), (1, 1), (1, 0), (1, 0)])
        {
            Platform.Input.FeedWheel(new(0, step));
            Frames(90);
            Assert.Equal((page, 0f), (list.GetPage(), PlaceOf(list.GetListCell(page)).Length()));
        }
    }

    [Theory]
    [InlineData(ListDirection.TopToBottom, 250, 200)]
    [InlineData(ListDirection.BottomToTop, 250, 300)]
    [InlineData(ListDirection.LeftToRight, 200, 250)]
    [InlineData(ListDirection.RightToLeft, 300, 250)]
    public void ItemsFollowTheDirection(ListDirection direction, float x, float y)
    {
        UiScrollView list = AddList(direction);
        list.InitList(30);
        Frames(2);
        Assert.Equal(new(x, y), PlaceOf(list.GetListCell(2)));
        list.GoToIndex(10);
        Frames(2);
        Assert.Equal(new(x, y), PlaceOf(list.GetListCell(12)));
    }

    [Fact]
    public void ADragMovesTheListAndClicksNothing()
    {
        UiScrollView list = AddList();
        Run(list, Fill + """
            it:InitList(50, nil) it:SetLuaBeginDragDelegate(function(l) hear('begin') end) it:SetLuaEndDragDelegate(function(l) hear('end') end)
            """);
        Frames(2);
        Heard.Clear();
        Click(new(540, 1210));
        Assert.Equal("click 0", Listen());
        Drag(new(540, 1000), new(0, 250));
        Assert.DoesNotContain("click", string.Join(' ', Heard));
        Assert.Contains("begin", Heard);
        Assert.Equal("end", Heard.Last(static heard => !char.IsDigit(heard[0])));
        Assert.True(PlaceOf(list.GetListCell(5)).Y < 300);
        Frames(120);
        Listen();
        Click(new(540, 1210));
        Assert.StartsWith("click", Listen());
    }

    [Fact]
    public void ADragThatBeginsOnACellIsNoPressOfIt()
    {
        UiScrollView list = AddList();
        UiItemCell cell = list.LoopListView.ItemPrefabDataList[0].Item!.GetComponent<UiItemCell>()!;
        (cell.ButtonType, cell.LongPressOnTime) = (ButtonType.ClickAndLongPressOn, 0.1f);
        Run(list, Fill + "it:SetLuaUpListener(function() hear('up') end) it:SetLuaLongPressListener(function() hear('long') end) it:InitList(50, nil)");
        Frames(2);
        Drag(new(540, 1000), new(0, 100));
        Frames(20);
        Assert.DoesNotContain(Heard, static heard => !char.IsDigit(heard[0]));
        Click(new(540, 1000));
        Assert.Equal("click up", string.Join(' ', Heard.Where(static heard => !char.IsDigit(heard[0]))));
    }

    [Fact]
    public void AStoppedListMovesAgainAfterTheDrag()
    {
        UiScrollView list = AddList();
        Run(list, "it:InitList(50, nil) it:SetLuaBeginDragDelegate(function(l) l:StopMove() end)");
        Drag(new(540, 1000), new(0, 100));
        Frames(2);
        Assert.Equal(0f, PlaceOf(list.GetListCell(0)).Y);
        Run(list, "it:SetLuaBeginDragDelegate(nil)");
        Drag(new(540, 1000), new(0, 100));
        Assert.True(PlaceOf(list.GetListCell(0)).Y < -50f);
    }

    [Fact]
    public void PullsPastTheEndsAreTold()
    {
        const string Ends = "it:SetLuaDragOverTopDelegate(function() hear('top') end) it:SetLuaDragOverBottomDelegate(function() hear('bottom') end)";
        UiScrollView list = AddList();
        Run(list, Ends + "it:InitList(20, nil)");
        Drag(new(540, 1000), new(0, -100));
        Assert.Equal("top", Listen());
        Frames(60);
        Drag(new(540, 1000), new(0, 100));
        Assert.Equal("", Listen());
        list.ResetCount(2);
        Frames(60);
        Drag(new(540, 1200), new(0, 100));
        Assert.Equal("bottom", Listen());
    }

    [Fact]
    public void TheSameCountOnlyFillsTheCellsAgain()
    {
        UiScrollView list = AddList();
        Run(list, Fill + "it:InitList(3, nil) it:SetLuaAddItemEndDelegate(function(l) hear('added') end) it:SetLuaRefreshEndDelegate(function(l) hear('filled') end)");
        Assert.Equal("0 1 2 filled", Run(list, "it:ResetCount(3, false, 0, true, false, false)"));
        Assert.Equal("0 1 2 3 filled added", Run(list, "it:ResetCount(4, false, 0, true, false, false)"));
        Assert.Equal("added", Run(list, "it:ResetCount(0, false, 0, true, false, false)"));
        Assert.Equal(0, list.GetShowCount());
    }

    [Fact]
    public void CellsOfOtherSizesLieOneAfterAnother()
    {
        UiScrollView list = AddList();
        list.IsRevisabilityCellSize = true;
        Run(list, "it:SetRefreshDelegate(function(cell, index) cell:SetHeight(index % 2 == 0 and 100 or 160) end) it:InitList(20, nil)");
        Assert.Equal(260f, PlaceOf(list.GetListCell(2)).Y);
        Assert.Equal(520f, PlaceOf(list.GetListCell(4)).Y);
    }

    [Fact]
    public void ARollStopsAtTheWantedEntryAndTellsOnce()
    {
        UiScrollView list = AddList(size: 300);
        list.ScrollListType = ScrollType.Roll;
        list.IsLoop = true;
        Run(list, """
            it:SetLuaRefreshChanagePageDelegate(function(index, cell) hear(index) end)
            it:InitList(-1, nil) it:GoToIndex(13, false, false) it:RestartRoll(8) it:SetRollStopIndex(3, function(l) hear('there') end)
            """);
        Frames(10);
        Frames(1, 2f); // the window was dragged: it arrives at once
        Frames(1200);
        Assert.Equal("there", Heard[^1]);
        Assert.Equal("19", Heard[^2]);
        Assert.Single(Heard, "there");
    }

    [Theory]
    [InlineData(ListDirection.LeftToRight, 1, 0)]
    [InlineData(ListDirection.RightToLeft, -1, 0)]
    [InlineData(ListDirection.TopToBottom, 0, -1)]
    [InlineData(ListDirection.BottomToTop, 0, 1)]
    public void AShortDragTurnsThePage(ListDirection direction, int x, int y)
    {
        UiScrollView list = AddList(direction, size: 600);
        list.ScrollListType = ScrollType.Paging;
        list.LoopListView.ItemSnapEnable = true;
        list.InitList(5);
        Frames(2);
        foreach ((float by, int page) in (ReadOnlySpan<(float, int)>)[(-60, 1), (-60, 2), (60, 1), (-14, 1)])
        {
            Drag(new(540, 960), new Vector2(x, y) * by);
            Frames(90);
            Assert.Equal(page, list.GetPage());
            Assert.Equal(0f, PlaceOf(list.GetListCell(page)).Length(), 1f);
        }
    }

    [Fact]
    public void AnEndlessListGoesOnBeforeItsStart()
    {
        UiScrollView list = AddList();
        list.IsLoop = true;
        list.InitList(-1);
        Drag(new(540, 900), new(0, -250));
        Frames(30);
        Assert.NotNull(list.GetListCell(-1));
    }
}
