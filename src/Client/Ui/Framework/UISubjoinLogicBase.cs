namespace ClientOnly.UI;

public class UISubjoinLogicBase : IUISubjoinLogic
{
    public void SetActive(bool isShow) => SceneObject.SetActive(isShow);

    public void SetAnchoredPositionXYZ(float x, float y, float z)
    {
        if (RectTransform is { } rect)
            rect.AnchoredPosition3D = new(x, y, z);
    }
}
