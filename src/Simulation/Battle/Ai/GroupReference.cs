namespace CSCommon.TroopsAI;

/// <summary>Remembers a group. Group records are used again, so one that got a new id is forgotten.</summary>
public struct GroupReference<T> where T : GroupData
{
    private T? _group;
    private uint _id;

    public T? Group
    {
        get
        {
            if (_group != null && _group.Id != _id)
                _group = null;
            return _group;
        }
        set
        {
            _group = value;
            _id = value?.Id ?? 0;
        }
    }
}
