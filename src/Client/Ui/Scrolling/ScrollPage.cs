using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Turns pages of cells sideways. Two holders take turns, however many pages there are.</summary>
public sealed class ScrollPage : RectComponent, IDragBegin, IDrag, IDragEnd
{
    private const float delay = 0.1f, Near = 0.01f;

    private static readonly Vector3 OutOfView = new(2000f, 2000f, 0f);

    /// <summary>The normalised position of each page.</summary>
    private readonly List<float> pages = [];

    private readonly RectTransform?[] gridArray = new RectTransform?[2];
    private readonly List<SceneObject>[] childDic = [[], []];
    private ScrollRect? _scroll;
    private RectTransform _content = null!;
    private Vector2 viewSize, startPos;
    private float perPageContentSizeX, targethorizontal, startime;
    private int currentPageIndex, lastRenderPage, maxGridChildCount, pageCount;
    private bool isDrag, isStop = true;

    /// <summary>The share of the way that is left for each second.</summary>
    [Stored] public float smooting { get; set; } = 4f;

    /// <summary>So many pixels turn the page.</summary>
    [Stored] public float workDistance { get; set; } = 15f;

    /// <summary>The first and the last page can't be pulled inward.</summary>
    [Stored] public bool Clamp { get; set; }

    public int PageCount
    {
        set => pageCount = value;
    }

    /// <summary>Gets how many pages there are, and the shown one.</summary>
    public Action<int, int>? OnPageChanged { get; set; }

    /// <summary>Fills a page; gets its number and cells.</summary>
    public Action<int, List<SceneObject>>? onItemRender { get; set; }

    public Action? OnPageDrag { get; set; }

    public Action? OnPageEndDrag { get; set; }

    public void Init(int maxGridChildCount, int totalChildCount)
    {
        if (maxGridChildCount <= 0)
        {
            Log.Error($"ScrollPage: {maxGridChildCount} cells on a page");
            return;
        }
        SetUp();
        ResetVar();
        this.maxGridChildCount = maxGridChildCount;
        pageCount = (totalChildCount + maxGridChildCount - 1) / maxGridChildCount;
        NameCells(0);
        gridArray[0]!.LocalPosition = default;
        if (pageCount > 1)
            AddSecondHolder();
        else
            childDic[1].ForEach(static cell => cell.SetActive(false));
        _content.SizeDelta = new(perPageContentSizeX * pageCount, gridArray[0]!.Rect.Height);
        for (int i = 0; i < pageCount; i++)
            pages.Add(pageCount == 1 ? 0f : i / (pageCount - 1f));
        OnPageChanged?.Invoke(pages.Count, 0);
        onItemRender?.Invoke(0, childDic[0]);
    }

    public void GotoPage(int page, bool isTween)
    {
        if (pages.Count == 0)
            return;
        currentPageIndex = Math.Clamp(page, 0, pages.Count - 1);
        SetRenderPage(currentPageIndex);
        OnPageChanged?.Invoke(pages.Count, currentPageIndex);
        targethorizontal = pages[currentPageIndex];
        if (!isTween)
            _scroll!.HorizontalNormalizedPosition = targethorizontal;
    }

    public void ResetVar()
    {
        (currentPageIndex, lastRenderPage, targethorizontal) = (0, 0, 0f);
        pages.Clear();
        if (_scroll != null)
            _scroll.HorizontalNormalizedPosition = 0f;
    }

    public void OnDragBegin(PointerData e)
    {
        (isDrag, isStop) = (true, false);
        startPos = e.Position;
    }

    public void OnDrag(PointerData e)
    {
        if (pageCount <= 1)
            return;
        int atLeft = (int)(Math.Abs(_content.AnchoredPosition.X) / viewSize.X);
        currentPageIndex = atLeft;
        float pulled = startPos.X - e.Position.X;
        if (pulled > 0f && atLeft < pageCount - 1)
        {
            SetRenderPage(atLeft);
            currentPageIndex = atLeft + 1;
            SetRenderPage(currentPageIndex);
        }
        else if (pulled < 0f)
        {
            SetRenderPage(atLeft);
        }
        OnPageDrag?.Invoke();
        if (!Clamp)
            return;
        if (pulled < 0f && currentPageIndex == 0)
            Hold(0f);
        else if (pulled > 0f && currentPageIndex == pageCount - 1)
            Hold(1f);
    }

    public void OnDragEnd(PointerData e)
    {
        isDrag = false;
        if (Math.Abs(e.Position.X - startPos.X) < workDistance)
            return;
        if (pages.Count == 0)
        {
            OnPageChanged?.Invoke(0, 0);
            targethorizontal = 1f;
            return;
        }
        currentPageIndex = Math.Clamp(currentPageIndex, 0, pages.Count - 1);
        OnPageChanged?.Invoke(pages.Count, currentPageIndex);
        targethorizontal = pages[currentPageIndex];
        SetRenderPage(currentPageIndex);
    }

    protected override void OnCreated() => SetUp();

    protected override void OnFrame()
    {
        if (isDrag || Clock.Time - startime < delay)
            return;
        float position = _scroll!.HorizontalNormalizedPosition;
        if (pages.Count > 0)
        {
            position += (targethorizontal - position) * Math.Clamp(Clock.DeltaTime * smooting, 0f, 1f);
            _scroll.HorizontalNormalizedPosition = position;
        }
        if (isStop || Math.Abs(position - targethorizontal) >= Near)
            return;
        isStop = true;
        OnPageEndDrag?.Invoke();
    }

    /// <summary>The end of a drag doesn't reach a hidden list.</summary>
    protected override void OnDisabled() => isDrag = false;

    protected override void OnDestroyed() => (OnPageChanged, onItemRender) = (null, null);

    private void SetUp()
    {
        if (_scroll != null)
            return;
        _scroll = GetComponent<ScrollRect>()!;
        _content = Transform.FirstChild().FirstChild();
        viewSize = RectTransform.Rect.Size;
        var grid = gridArray[0] = _content.FirstChild();
        grid.TieToTopLeft();
        _content.TieToTopLeft();
        perPageContentSizeX = grid.Rect.Width;
        CollectCells(0);
        startime = Clock.Time;
    }

    private void AddSecondHolder()
    {
        if (gridArray[1] != null)
            return;
        gridArray[1] = gridArray[0]!.CloneCell(_content);
        gridArray[1]!.LocalPosition = OutOfView;
        CollectCells(1);
        NameCells(1);
    }

    private void CollectCells(int holder)
    {
        for (int i = 0; i < gridArray[holder]!.ChildCount; i++)
            childDic[holder].Add(gridArray[holder]!.Child(i).SceneObject);
    }

    private void NameCells(int holder, int first = 0)
    {
        for (int i = 0; i < childDic[holder].Count; i++)
            childDic[holder][i].RectTransform!.SetNumber(first + i);
    }

    private void SetRenderPage(int page)
    {
        int holder = page % 2;
        if (gridArray[holder] is not { } grid)
            return;
        grid.LocalPosition = new(perPageContentSizeX * page, 0f, 0f);
        if (page == lastRenderPage)
            return;
        NameCells(holder, page * maxGridChildCount);
        onItemRender?.Invoke(page, childDic[holder]);
        lastRenderPage = page;
    }

    private void Hold(float position)
    {
        _scroll!.StopMovement();
        _scroll.HorizontalNormalizedPosition = position;
    }
}
