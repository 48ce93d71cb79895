using System.Numerics;

namespace ClientOnly.UI;

// Where the items lie. Each place is found when it is first needed.
public sealed partial class ScrollView
{
    /// <summary>More than there are items, after these have become fewer.</summary>
    private readonly List<ScrollItemWithRect> _managedItems = [];

    private int _dataCount;

    private void SetCount(int count, bool anew)
    {
        for (int i = 0; anew && i < _managedItems.Count; i++)
            _managedItems[i].IsDirty = true;
        for (int i = count; i < _managedItems.Count; i++)
        {
            _managedItems[i].IsDirty = true;
            Hide(i);
        }
        // The last one gives the content its size.
        if (count > 0 && count < _managedItems.Count)
            _managedItems[count - 1].IsDirty = true;
        while (_managedItems.Count < count)
            _managedItems.Add(new());
        _dataCount = count;
        if (count == 0)
            SetContentSize(Vector2.Zero);
    }

    private Vector2 GetItemSize(int index) => _itemSizeFunc?.Invoke(index)
        ?? (defaultItemSize != Vector2.Zero ? defaultItemSize : itemTemplate!.Rect.Size);

    private bool IsSeen(int index)
    {
        if (index < 0 || index >= _dataCount)
            return false;
        Vector2 view = View.Rect.Size;
        return RectOf(index).Overlaps(new(new Vector2(0f, -view.Y) - Content!.AnchoredPosition, view));
    }

    /// <summary>In the content, y upward from its upper left corner.</summary>
    private Rect RectOf(int index)
    {
        if (!_managedItems[index].IsDirty)
            return _managedItems[index].Rect;
        if (_managedItems[0].IsDirty)
            _managedItems[0].Place(Vector2.Zero, GetItemSize(0));
        int known = index;
        while (_managedItems[known].IsDirty)
            known--;
        Rect reference = _managedItems[known].Rect;
        Vector2 size = reference.Size;
        Vector2 cursor = Advance(new(reference.X, reference.YMax), size);
        for (int i = known + 1; i <= index; i++)
        {
            size = GetItemSize(i);
            cursor = Wrap(cursor, size, reference.Size);
            _managedItems[i].Place(cursor, size);
            cursor = Advance(cursor, size);
        }
        Vector2 view = View.Rect.Size;
        SetContentSize(_layoutType switch
        {
            ItemLayoutType.HorizontalThenVertical => new(view.X, -cursor.Y + (cursor.X != 0f ? size.Y : 0f)),
            ItemLayoutType.VerticalThenHorizontal => new(cursor.X + (cursor.Y != 0f ? size.X : 0f), view.Y),
            _ => Vector2.Abs(cursor),
        });
        return _managedItems[index].Rect;
    }

    /// <summary>An item that doesn't fit into the rest of a row or column begins the next one.</summary>
    private Vector2 Wrap(Vector2 cursor, Vector2 size, Vector2 before)
    {
        Vector2 view = View.Rect.Size;
        return _layoutType switch
        {
            ItemLayoutType.HorizontalThenVertical when cursor.X > 0f && cursor.X + size.X > view.X => new(0f, cursor.Y - before.Y),
            ItemLayoutType.VerticalThenHorizontal when cursor.Y < 0f && -cursor.Y + size.Y > view.Y => new(cursor.X + before.X, 0f),
            _ => cursor,
        };
    }

    private Vector2 Advance(Vector2 cursor, Vector2 size)
    {
        Vector2 view = View.Rect.Size;
        switch (_layoutType)
        {
            case ItemLayoutType.Vertical:
                return new(cursor.X, cursor.Y - size.Y);
            case ItemLayoutType.Horizontal:
                return new(cursor.X + size.X, cursor.Y);
            case ItemLayoutType.VerticalThenHorizontal:
                cursor.Y -= size.Y;
                return cursor.Y <= -view.Y ? new(cursor.X + size.X, 0f) : cursor;
            case ItemLayoutType.HorizontalThenVertical:
                cursor.X += size.X;
                return cursor.X >= view.X ? new(0f, cursor.Y - size.Y) : cursor;
            default:
                return cursor;
        }
    }

    private void SetContentSize(Vector2 size)
    {
        Content!.SetSize(0, size.X);
        Content.SetSize(1, size.Y);
    }

    private sealed class ScrollItemWithRect
    {
        public RectTransform? Cell;
        public Rect Rect;
        public bool IsDirty = true;

        public void Place(Vector2 topLeft, Vector2 size)
        {
            Rect = new(topLeft.X, topLeft.Y - size.Y, size.X, size.Y);
            IsDirty = false;
        }
    }
}
