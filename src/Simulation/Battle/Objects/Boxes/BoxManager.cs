namespace CSCommon.Box.Data;

public class BoxManager
{
    private readonly BoxFactory _factory = new();
    private readonly List<BoxData> _boxes = [];
    private readonly List<BoxData> _queryResult = [];
    private uint _serialNumber;

    /// <summary>The boxes on the field in the order in which they came.</summary>
    public List<BoxData> Boxes => _boxes;

    public List<BoxSpawnerData>? GetSpawnerConfig(int id) => _factory.GetSpawnerConfig(id);

    public List<BoxSpecialItemData>? GetSpecialItemList(int rank) => _factory.GetSpecialItemList(rank);

    public List<BoxItemData>? GetBoxContent(int boxId) => _factory.GetBoxItemConfig(boxId);

    public void Clear()
    {
        _serialNumber = 0;
        _boxes.Clear();
        _queryResult.Clear();
    }

    public BoxData? AddBox(int id)
    {
        if (_factory.GetBoxConfig(id) is not { } config)
            return null;
        var box = new BoxData { Id = ++_serialNumber, Config = config };
        _boxes.Add(box);
        return box;
    }

    public void RemoveBox(BoxData box) => _boxes.Remove(box);

    /// <summary>The next query refills the list; callers may take boxes out of it.</summary>
    public List<BoxData> QueryBoxes(RectFix area)
    {
        _queryResult.Clear();
        foreach (BoxData box in _boxes)
        {
            if (area.Contains(new fix2(box.Position.x, box.Position.z)))
                _queryResult.Add(box);
        }
        return _queryResult;
    }
}
