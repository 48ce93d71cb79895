namespace ClientOnly.UI;

/// <summary>Lends small pieces of interface: red dots, masks, effects.</summary>
public sealed class UISubjoinComponent : Component
{
    /// <summary>The request's id; -1 when it is refused.</summary>
    public int LoadUISubjoin(string assetPath, string group, Action<IUISubjoinLogic?>? callBack) => -1;

    public void RemoveUISubjoin(int id)
    {
    }
}
