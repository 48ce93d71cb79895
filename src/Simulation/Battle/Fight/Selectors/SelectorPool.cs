namespace CSCommon.Fight;

/// <summary>
/// The free selectors of one mode. It keeps none of those in use: they carry a mark of the battle they were handed out in.
/// </summary>
internal sealed class SelectorPool(Func<TargetSelector> create)
{
    private readonly Queue<TargetSelector> _free = [];
    private readonly Queue<TargetSelector> _renewed = [];
    private int _run = 1;

    /// <summary>Those given back come first, the longest free one before the others.</summary>
    public TargetSelector Take()
    {
        if (!_free.TryDequeue(out TargetSelector? selector) && !_renewed.TryDequeue(out selector))
            selector = create();
        selector.HandedOutIn = _run;
        return selector;
    }

    /// <summary>Takes it back with the settings that it has.</summary>
    public void Recycle(TargetSelector selector)
    {
        if (LetGo(selector))
            _free.Enqueue(selector);
    }

    /// <summary>Takes it back as a new one.</summary>
    public void Drop(TargetSelector selector)
    {
        if (!LetGo(selector))
            return;
        selector.Renew();
        _renewed.Enqueue(selector);
    }

    public void Reset()
    {
        _run++;
        _free.Clear();
        _renewed.Clear();
    }

    private bool LetGo(TargetSelector selector)
    {
        bool isOut = selector.HandedOutIn == _run;
        selector.HandedOutIn = 0;
        return isOut;
    }
}
