using System.Globalization;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Cells at any places, such as marks on a map. Only those near the view exist.</summary>
public sealed class ScrollPos : RectComponent
{
    private const float JumpSeconds = 0.5f;

    private static readonly Vector3 OutOfView = new(-100000f, 0f, 0f);

    private readonly Dictionary<int, ItemData> _itemList = [];
    private readonly List<RectTransform> _items = [];
    private readonly Queue<RectTransform> _itemPools = [];
    private readonly HashSet<int> _contains = [];
    private ScrollRect _scroll = null!;
    private RectTransform _content = null!, _item = null!;
    private Vector2 _itemSize, _viewSize;
    private Action<float, float>? _scrolled;
    private TweenHandle? _jump;

    /// <param name="X">Of its upper left corner.</param>
    /// <param name="Y">Below 0 for all that lies below the top.</param>
    public readonly record struct ItemData(int Id, float X, float Y);

    /// <summary>It scrolls sideways.</summary>
    [Stored] public bool isColumn { get; set; }

    /// <summary>It scrolls both ways, over the content's own size.</summary>
    [Stored] public bool isFreeMove { get; set; }

    /// <summary>Room behind the farthest corner; below 0 for a cell's.</summary>
    [Stored] public float lastSize { get; set; } = -1f;

    [Stored] public CellMargin margin { get; set; } = new();

    /// <summary>Fills a cell and shows it; gets its id.</summary>
    public Action<int, SceneObject>? onItemRender { get; set; }

    /// <param name="table">An id, x and y in each text, with commas between them.</param>
    public void Init(string[] table)
    {
        Reset();
        var far = new Vector2(float.MinValue, float.MaxValue);
        foreach (string text in table)
        {
            string[] parts = text.Split(',');
            var entry = new ItemData(
                int.Parse(parts[0], CultureInfo.InvariantCulture), float.Parse(parts[1], CultureInfo.InvariantCulture),
                float.Parse(parts[2], CultureInfo.InvariantCulture));
            _itemList.Add(entry.Id, entry);
            far = new(Math.Max(far.X, entry.X), Math.Min(far.Y, entry.Y));
        }
        _scroll.Changed -= OnValueChanged;
        _scroll.Changed += OnValueChanged;
        if (!isFreeMove && table.Length > 0)
        {
            _content.SizeDelta = isColumn
                ? new(far.X + (lastSize >= 0f ? lastSize : _itemSize.X), _viewSize.Y)
                : new(_viewSize.X, (lastSize >= 0f ? lastSize : _itemSize.Y) - far.Y);
        }
        // A jump or a fling was meant for the list before.
        _jump?.Kill();
        _scroll.StopMovement();
        _content.AnchoredPosition = Vector2.Zero;
        UpdateRectItem(Vector2.Zero);
    }

    public void SetScrollRectChange(Action<float, float>? callBack) => _scrolled = callBack;

    /// <summary>Scrolls down to a place.</summary>
    /// <param name="time">Kept for the scripts.</param>
    public void GotoPos(Vector2 vect, bool isTween, float time)
    {
        float y = Math.Min(_content.SizeDelta.Y - _viewSize.Y, Math.Abs(vect.Y)) + Math.Abs(margin.Along);
        var place = new Vector2(_content.AnchoredPosition.X, y);
        _jump?.Kill();
        _jump = null;
        if (isTween)
            _jump = Tween.TweenAnchorMove(_content, place, JumpSeconds);
        else
            _content.AnchoredPosition = place;
        // What is in view stays, also when the place lies behind the end.
        UpdateRectItem(Vector2.Min(Vector2.Abs(vect), _content.AnchoredPosition));
    }

    protected override void OnCreated()
    {
        _scroll = GetComponent<ScrollRect>()!;
        _content = Transform.FirstChild().FirstChild();
        _item = _content.FirstChild();
        (_viewSize, _itemSize) = (RectTransform.Rect.Size, _item.Rect.Size);
        _item.TieToTopLeft();
        _item.SceneObject.SetActive(false);
        _content.TieToTopLeft();
    }

    protected override void OnDestroyed() => _jump?.Kill();

    private void Reset()
    {
        for (int i = _items.Count - 1; i >= 0; i--)
        {
            _items[i].LocalPosition = OutOfView;
            _items[i].SceneObject.SetActive(false);
            _itemPools.Enqueue(_items[i]);
        }
        _items.Clear();
        _itemList.Clear();
    }

    private void OnValueChanged(Vector2 position)
    {
        _scrolled?.Invoke(position.X, position.Y);
        UpdateRectItem(_content.AnchoredPosition);
    }

    private void UpdateRectItem(Vector2 start)
    {
        _contains.Clear();
        for (int i = _items.Count - 1; i >= 0; i--)
        {
            int id = _items[i].Number();
            if (IsNear(_itemList[id], start))
            {
                _contains.Add(id);
                continue;
            }
            // Left where it was, it would show its entry beside the cell that has it next.
            _items[i].LocalPosition = OutOfView;
            _itemPools.Enqueue(_items[i]);
            _items.RemoveAt(i);
        }
        foreach (ItemData entry in _itemList.Values)
        {
            if (!_contains.Contains(entry.Id) && IsNear(entry, start))
                AddCell(entry);
        }
    }

    private bool IsNear(ItemData entry, Vector2 start)
    {
        Vector2 place = _content.AnchoredPosition;
        bool isNearX = entry.X + _itemSize.X >= -start.X && entry.X + _itemSize.X <= _viewSize.X - place.X;
        bool isNearY = _itemSize.Y - entry.Y >= start.Y && -entry.Y - _itemSize.Y <= place.Y + _viewSize.Y;
        return isFreeMove ? isNearX && isNearY : isColumn ? isNearX : isNearY;
    }

    private void AddCell(ItemData entry)
    {
        if (!_itemPools.TryDequeue(out RectTransform? cell))
            cell = _item.CloneCell(_content);
        _items.Add(cell);
        cell.LocalPosition = new(entry.X + margin.Across, entry.Y + margin.Along, 0f);
        cell.SetNumber(entry.Id);
        onItemRender?.Invoke(entry.Id, cell.SceneObject);
    }
}
