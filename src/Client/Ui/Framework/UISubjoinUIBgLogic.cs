using System.Numerics;

namespace ClientOnly.UI;

/// <summary>The dimmed picture behind a panel.</summary>
public class UISubjoinUIBgLogic : UISubjoinLogicBase
{
    public void Init(Transform targetUI, int sortingOrder, string layerName, int maskAlpha)
    {
    }

    public void InitText(string hintTextId, bool show, Vector3 position)
    {
    }

    public void SetBackgrounpOnClick(Action call)
    {
    }

    public void Show(bool useFade) => SetActive(true);

    public void UpdateLayer(int sortingOrder, string layerName)
    {
    }
}
