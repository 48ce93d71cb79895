namespace ClientOnly.UI;

/// <summary>A red dot on a corner of a widget.</summary>
public class UISubjoinRedDotLogic : UISubjoinLogicBase
{
    /// <param name="pos">1 to 4: top left, top right, bottom left, bottom right.</param>
    public UiBase Init(Transform targetUI, int pos, float x, float y, int sortingOrder, string layerName)
    {
        Transform.SetParent(targetUI, keepWorldPlacement: false);
        SetActive(true);
        return SceneObject.GetOrAddComponent<UiBase>();
    }
}
