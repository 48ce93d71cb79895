using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// A long list of cells of one size, some in each line. Only the lines in view have cells; these are used again and again.
/// </summary>
public sealed partial class ScrollGrid : RectComponent, IDragEnd
{
    private const string Unused = "nouse";

    private static readonly Vector3 OutOfView = new(-10000f, -10000f, 0f);

    private readonly List<RectTransform> _items = [];
    private readonly Stack<RectTransform> _itemPools = [];
    private readonly HashSet<int> _contains = [];
    private ScrollRect? _scroll;
    private RectTransform _content = null!;
    private Vector2 _itemSize, _viewSize;
    private int _perRowCount, _totalCount, _totalRow, _scrollLineIndex = -1;
    private bool _isAwake;

    /// <summary>The content's first child when there is none.</summary>
    [Stored] public RectTransform? itemPrefab { get; set; }

    [Stored] public CellMargin margin { get; set; } = new();

    /// <summary>The lines are columns and follow to the right.</summary>
    [Stored] public bool IsColumn { get; set; }

    /// <summary>A single row that isn't full stands in the middle.</summary>
    [Stored] public bool lessRowCountCenter { get; set; }

    [Stored] public float rowSpace { get; set; }

    [Stored] public float columnSpace { get; set; }

    /// <summary>In which order cells are drawn: 0 any, 1 by their numbers, otherwise the last one first.</summary>
    [Stored] public int SortItem { get; set; }

    /// <summary>Gets the normalised position.</summary>
    public Action<float, float>? OnMove { get; set; }

    /// <summary>Fills a cell; gets its line and its place in the line, both from 0.</summary>
    public Action<int, int, SceneObject>? onItemRender { get; set; }

    public Action<int>? OnLineChanged { get; set; }

    private float Pitch => IsColumn ? _itemSize.X + columnSpace : _itemSize.Y + rowSpace;

    private float MarginAlong => Math.Abs(IsColumn ? margin.Across : margin.Along);

    /// <summary>Begins at the first line.</summary>
    public void Init(int perRowCount, int totalCount)
    {
        if (!_isAwake && !ToInit())
        {
            Log.Error("ScrollGrid没有初始化，请先激活组件所在的物体:" + Name);
            return;
        }
        if (perRowCount <= 0)
        {
            Log.Error("Scroll Grid:perRowCount == 0");
            perRowCount = 1;
        }
        Clear();
        _perRowCount = perRowCount;
        SetCount(totalCount);
        _scroll!.Changed -= OnValueChanged;
        _scroll.Changed += OnValueChanged;
        // A jump or a fling was meant for the list before.
        Tweens.KillTarget(this);
        _scroll.StopMovement();
        _waitsForRest = false;
        _content.AnchoredPosition = Vector2.Zero;
        UpdateRectItem(0);
        OnLineChanged?.Invoke(0);
        if (totalCount < perRowCount && !IsColumn && lessRowCountCenter)
            _content.AnchoredPosition = new((_itemSize.X + columnSpace) * (perRowCount - totalCount) * 0.5f, 0f);
    }

    /// <summary>Stays where it is.</summary>
    public void ResetCount(int totalCount)
    {
        if (!_isAwake)
            return;
        Clear();
        SetCount(totalCount);
        UpdateRectItem(GetCurLineIndex());
    }

    public void SetLineChangeFunc(Action<int>? callBack) => OnLineChanged = callBack;

    /// <summary>After a change of margins or gaps.</summary>
    public void LineSpaceChange()
    {
        if (!_isAwake)
            return;
        Clear();
        SetCount(_totalCount);
        UpdateRectItem(0);
    }

    private bool ToInit()
    {
        _scroll = GetComponent<ScrollRect>();
        if (_scroll?.Content is not { } content)
            return false;
        _content = content;
        itemPrefab ??= content.FirstChild();
        itemPrefab.SceneObject.SetActive(false);
        (_viewSize, _itemSize) = (RectTransform.Rect.Size, itemPrefab.Rect.Size);
        itemPrefab.AnchorTopLeft(new(0.5f));
        itemPrefab.SizeDelta = _itemSize;
        content.AnchorTopLeft(new(0f, 1f));
        (content.SizeDelta, content.AnchoredPosition) = (_viewSize, Vector2.Zero);
        _isAwake = true;
        return true;
    }

    private void SetCount(int totalCount)
    {
        _totalCount = totalCount;
        _totalRow = (int)MathF.Ceiling(totalCount / (float)_perRowCount);
        float length = Pitch * _totalRow + MarginAlong;
        _content.SizeDelta = IsColumn ? new(length, _viewSize.Y) : new(_viewSize.X, length);
    }

    private void Clear()
    {
        for (int i = _items.Count - 1; i >= 0; i--)
            PutAway(_items[i]);
        _items.Clear();
    }

    /// <summary>Left where it was, it would show its item beside the cell that has it next.</summary>
    private void PutAway(RectTransform cell)
    {
        cell.LocalPosition = OutOfView;
        cell.SceneObject.Name = Unused;
        _itemPools.Push(cell);
    }

    private void OnValueChanged(Vector2 position)
    {
        OnMove?.Invoke(position.X, position.Y);
        int line = GetCurLineIndex();
        if (line == _scrollLineIndex)
            return;
        OnLineChanged?.Invoke(line);
        UpdateRectItem(line);
    }

    /// <summary>How far it is scrolled, in lines.</summary>
    private float ScrolledLines()
    {
        Vector2 place = _content.AnchoredPosition;
        float scrolled = IsColumn
            ? place.X < 0.1f ? place.X - MarginAlong : 0.1f
            : place.Y > -0.1f ? place.Y - MarginAlong : -0.1f;
        return Math.Abs(scrolled) / Pitch;
    }

    private int GetCurLineIndex() => (int)MathF.Floor(ScrolledLines());

    /// <summary>Gives cells to the lines from this one to one beyond the view.</summary>
    private void UpdateRectItem(int startLine)
    {
        if (startLine < 0)
            return;
        Vector2 place = _content.AnchoredPosition;
        // Pulled past its start, it soon comes back.
        float end = IsColumn ? _viewSize.X - Math.Min(0f, place.X) : _viewSize.Y + Math.Max(0f, place.Y);
        int lastLine = Math.Min((int)(end / Pitch) + 1, _totalRow - 1);
        _contains.Clear();
        for (int i = _items.Count - 1; i >= 0; i--)
        {
            RectTransform cell = _items[i];
            int line = (int)(Math.Abs(IsColumn ? cell.AnchoredPosition.X : cell.AnchoredPosition.Y) / Pitch);
            if (line >= startLine && line <= lastLine)
            {
                _contains.Add(line);
                continue;
            }
            _items.RemoveAt(i);
            PutAway(cell);
        }
        for (int line = startLine; line <= lastLine; line++)
        {
            if (!_contains.Contains(line))
                FillLine(line);
        }
        SortCells();
        _scrollLineIndex = startLine;
    }

    private void FillLine(int line)
    {
        for (int slot = 0; slot < _perRowCount && line * _perRowCount + slot < _totalCount; slot++)
        {
            if (!_itemPools.TryPop(out RectTransform? cell))
                cell = itemPrefab!.CloneCell(_content);
            _items.Add(cell);
            (int column, int row) = IsColumn ? (line, slot) : (slot, line);
            cell.LocalPosition = new(
                _itemSize.X * 0.5f + margin.Across + column * (_itemSize.X + columnSpace),
                margin.Along - _itemSize.Y * 0.5f - row * (_itemSize.Y + rowSpace), 0f);
            cell.SetNumber(line * _perRowCount + slot + 1);
            cell.SceneObject.SetActive(true);
            onItemRender?.Invoke(line, slot, cell.SceneObject);
        }
    }

    private void SortCells()
    {
        if (SortItem == 0)
            return;
        int sign = SortItem == 1 ? 1 : -1;
        _items.Sort((a, b) => sign * a.Number().CompareTo(b.Number()));
        for (int i = 0; i < _items.Count; i++)
            _items[i].SetSiblingIndex(i);
    }
}
