namespace CSCommon.Fight;

/// <summary>
/// Skills and effects may set off others, and tables can make rings of them. A chain that grows too long is cut, at the
/// same link on every client: nothing more begins in it until it has unwound.
/// </summary>
internal sealed class ChainLimit(string what)
{
    /// <summary>More than a troop's soldiers, who may fall by each other's deaths.</summary>
    private const int MostLinks = 100;

    private readonly HashSet<int> _reported = [];
    private int _links;
    private bool _isCut;

    /// <summary>Whether one more may begin; whoever hears yes says when it is over.</summary>
    public bool Begin(int id)
    {
        if (_links == MostLinks)
        {
            _isCut = true;
            if (_reported.Add(id))
                Log.Error($"{what} {id} starts itself without end");
        }
        if (_isCut)
            return false;
        _links++;
        return true;
    }

    public void End()
    {
        _links--;
        if (_links == 0)
            _isCut = false;
    }

    public void Clear() => _reported.Clear();
}
