using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// Turns pages of cells sideways. Two holders take turns, however many pages there are. Below it lie the view, in that the
/// content, in that one page with its cells.
/// </summary>
public sealed class ScrollPage : RectComponent, IDragBegin, IDrag, IDragEnd
{
    private const float delay = 0.1f, Near = 0.01f;

    private static readonly Vector3 OutOfView = new(2000f, 2000f, 0f);

    /// <summary>The normalised position of each page.</summary>
    private readonly List<float> _pages = [];

    private readonly RectTransform?[] _gridArray = new RectTransform?[2];
    private readonly List<SceneObject>[] _childDic = [[], []];
    private ScrollRect? _scroll;
    private RectTransform _content = null!;
    private Vector2 _viewSize, _startPos;
    private float _perPageContentSizeX, _targetHorizontal, _startTime;
    private int _currentPageIndex, _lastRenderPage, _maxGridChildCount, _pageCount;
    private bool _isDrag, _isStop = true;

    /// <summary>The share of the way that is left for each second.</summary>
    [Stored] public float smooting { get; set; } = 4f;

    /// <summary>So many pixels turn the page.</summary>
    [Stored] public float workDistance { get; set; } = 15f;

    /// <summary>The first and the last page can't be pulled inward.</summary>
    [Stored] public bool Clamp { get; set; }

    public int PageCount
    {
        set => _pageCount = value;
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
        _maxGridChildCount = maxGridChildCount;
        _pageCount = (totalChildCount + maxGridChildCount - 1) / maxGridChildCount;
        NameCells(0);
        _gridArray[0]!.LocalPosition = default;
        if (_pageCount > 1)
            AddSecondHolder();
        else
            _childDic[1].ForEach(static cell => cell.SetActive(false));
        _content.SizeDelta = new(_perPageContentSizeX * _pageCount, _gridArray[0]!.Rect.Height);
        for (int i = 0; i < _pageCount; i++)
            _pages.Add(_pageCount == 1 ? 0f : i / (_pageCount - 1f));
        OnPageChanged?.Invoke(_pages.Count, 0);
        onItemRender?.Invoke(0, _childDic[0]);
    }

    public void GotoPage(int page, bool isTween)
    {
        if (_pages.Count == 0)
            return;
        _currentPageIndex = Math.Clamp(page, 0, _pages.Count - 1);
        SetRenderPage(_currentPageIndex);
        OnPageChanged?.Invoke(_pages.Count, _currentPageIndex);
        _targetHorizontal = _pages[_currentPageIndex];
        if (!isTween)
            _scroll!.HorizontalNormalizedPosition = _targetHorizontal;
    }

    public void ResetVar()
    {
        (_currentPageIndex, _lastRenderPage, _targetHorizontal) = (0, 0, 0f);
        _pages.Clear();
        if (_scroll != null)
            _scroll.HorizontalNormalizedPosition = 0f;
    }

    public void OnDragBegin(PointerData e)
    {
        (_isDrag, _isStop) = (true, false);
        _startPos = e.Position;
    }

    public void OnDrag(PointerData e)
    {
        if (_pageCount <= 1)
            return;
        int atLeft = (int)(Math.Abs(_content.AnchoredPosition.X) / _viewSize.X);
        _currentPageIndex = atLeft;
        float pulled = _startPos.X - e.Position.X;
        if (pulled > 0f && atLeft < _pageCount - 1)
        {
            SetRenderPage(atLeft);
            _currentPageIndex = atLeft + 1;
            SetRenderPage(_currentPageIndex);
        }
        else if (pulled < 0f)
        {
            SetRenderPage(atLeft);
        }
        OnPageDrag?.Invoke();
        if (!Clamp)
            return;
        if (pulled < 0f && _currentPageIndex == 0)
            Hold(0f);
        else if (pulled > 0f && _currentPageIndex == _pageCount - 1)
            Hold(1f);
    }

    public void OnDragEnd(PointerData e)
    {
        _isDrag = false;
        if (Math.Abs(e.Position.X - _startPos.X) < workDistance)
            return;
        if (_pages.Count == 0)
        {
            OnPageChanged?.Invoke(0, 0);
            _targetHorizontal = 1f;
            return;
        }
        _currentPageIndex = Math.Clamp(_currentPageIndex, 0, _pages.Count - 1);
        OnPageChanged?.Invoke(_pages.Count, _currentPageIndex);
        _targetHorizontal = _pages[_currentPageIndex];
        SetRenderPage(_currentPageIndex);
    }

    protected override void OnCreated() => SetUp();

    protected override void OnFrame()
    {
        if (_isDrag || Clock.Time - _startTime < delay)
            return;
        float position = _scroll!.HorizontalNormalizedPosition;
        if (_pages.Count > 0)
        {
            position += (_targetHorizontal - position) * Math.Clamp(Clock.DeltaTime * smooting, 0f, 1f);
            _scroll.HorizontalNormalizedPosition = position;
        }
        if (_isStop || Math.Abs(position - _targetHorizontal) >= Near)
            return;
        _isStop = true;
        OnPageEndDrag?.Invoke();
    }

    /// <summary>The end of a drag doesn't reach a hidden list.</summary>
    protected override void OnDisabled() => _isDrag = false;

    protected override void OnDestroyed() => (OnPageChanged, onItemRender) = (null, null);

    private void SetUp()
    {
        if (_scroll != null)
            return;
        _scroll = GetComponent<ScrollRect>()!;
        _content = Transform.FirstChild().FirstChild();
        _viewSize = RectTransform.Rect.Size;
        RectTransform grid = _gridArray[0] = _content.FirstChild();
        grid.TieToTopLeft();
        _content.TieToTopLeft();
        _perPageContentSizeX = grid.Rect.Width;
        CollectCells(0);
        _startTime = Clock.Time;
    }

    private void AddSecondHolder()
    {
        if (_gridArray[1] != null)
            return;
        _gridArray[1] = _gridArray[0]!.CloneCell(_content);
        _gridArray[1]!.LocalPosition = OutOfView;
        CollectCells(1);
        NameCells(1);
    }

    private void CollectCells(int holder)
    {
        for (int i = 0; i < _gridArray[holder]!.ChildCount; i++)
            _childDic[holder].Add(_gridArray[holder]!.Child(i).SceneObject);
    }

    private void NameCells(int holder, int first = 0)
    {
        for (int i = 0; i < _childDic[holder].Count; i++)
            _childDic[holder][i].RectTransform!.SetNumber(first + i);
    }

    private void SetRenderPage(int page)
    {
        int holder = page % 2;
        if (_gridArray[holder] is not { } grid)
            return;
        grid.LocalPosition = new(_perPageContentSizeX * page, 0f, 0f);
        if (page == _lastRenderPage)
            return;
        NameCells(holder, page * _maxGridChildCount);
        onItemRender?.Invoke(page, _childDic[holder]);
        _lastRenderPage = page;
    }

    private void Hold(float position)
    {
        _scroll!.StopMovement();
        _scroll.HorizontalNormalizedPosition = position;
    }
}
