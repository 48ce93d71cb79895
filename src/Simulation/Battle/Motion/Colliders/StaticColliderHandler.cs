namespace CSCommon.Motion;

/// <summary>
/// The obstacles of the current map and the buildings on it. They are written as entries at ';' with numbers at ',':
/// shape, centre x and z, then a radius, or a size along x and z and, for a turned box, the direction of its x axis.
/// </summary>
public class StaticColliderHandler(StageProxy stageProxy)
{
    private const int CircleLength = 4;
    private const int BoxLength = 5;
    private const int RotatedBoxLength = 7;

    private QuadTree<ICollider>? _colliderTree;
    private fix2 _mapSize;

    /// <summary>The obstacles of a map.</summary>
    public void AddCollider(fix2 mapSize, string? colliderGroup)
    {
        _mapSize = mapSize;
        AddCollider(colliderGroup, fix3.zero, null);
    }

    /// <summary>The footprint of something at a place. <paramref name="result"/> collects it for its removal.</summary>
    public void AddCollider(string? colliderGroup, fix3 globalPoint, List<ICollider>? result)
    {
        if (string.IsNullOrEmpty(colliderGroup))
            return;
        _colliderTree = CreateTree(_mapSize);
        foreach (string entry in colliderGroup.Split(';'))
        {
            StringUtils.Parse(entry, out fix[]? numbers, ',');
            // A short entry ends the list.
            if (numbers == null || numbers.Length < CircleLength)
                return;
            if (Create(numbers, globalPoint) is not { } collider)
                continue;
            collider.Id = stageProxy.AllocMemoryId();
            result?.Add(collider);
            _colliderTree.Insert(collider);
        }
    }

    private static ICollider? Create(fix[] numbers, fix3 globalPoint)
    {
        fix3 center = new fix3(numbers[1], fix.Zero, numbers[2]) + globalPoint;
        switch ((CollisionHandler.Shape)fix.FloorToInt(numbers[0]))
        {
            case CollisionHandler.Shape.Circle:
                var circle = new CircleCollider();
                circle.Init(center, numbers[3]);
                return circle;
            case CollisionHandler.Shape.Box when numbers.Length >= BoxLength:
                return Box(fix2.zero);
            case CollisionHandler.Shape.RotatedBox when numbers.Length >= RotatedBoxLength:
                return Box(new fix2(numbers[5], numbers[6]));
            default:
                return null;
        }

        BoxCollider Box(fix2 right)
        {
            var box = new BoxCollider();
            box.Init(center, new fix2(numbers[3], numbers[4]), right);
            return box;
        }
    }

    // Another map size drops the obstacles with their tree.
    private QuadTree<ICollider> CreateTree(fix2 mapSize) =>
        _colliderTree != null && _colliderTree.Bounds.size == mapSize
            ? _colliderTree
            : new QuadTree<ICollider>(new RectFix(fix2.zero, mapSize));

    /// <summary>Empties the list too.</summary>
    public void RemoveCollider(List<ICollider>? list)
    {
        if (list == null)
            return;
        foreach (ICollider collider in list)
            (collider.Parent as QuadTreeNode<ICollider>)?.RemoveChild(collider);
        list.Clear();
    }

    /// <summary>The obstacles whose rectangles meet the square around a point; the next query refills the list.</summary>
    public List<ICollider>? QueryColliders(fix3 center, fix distance)
    {
        fix side = distance * fix.Two;
        return _colliderTree?.Query(new RectFix(center.x - distance, center.z - distance, side, side));
    }

    public void Clear()
    {
        if (_colliderTree == null)
            return;
        // Buildings hand back their obstacles later than this.
        foreach (ICollider collider in _colliderTree.AllContents)
            collider.Parent = null;
        _colliderTree.Clear();
    }
}
