namespace ClientOnly.UI;

/// <summary>Measures a list cell anew after its content has changed: the inner parts first.</summary>
public sealed class RefreshSize : RectComponent
{
    private SizeFitter[] contentSizes = [];

    public SceneObject m_GameObject => SceneObject;

    public RectTransform m_RectTransform => RectTransform;

    public void RefreshCellSize()
    {
        if (!SceneObject.Alive())
            return;
        for (int i = contentSizes.Length - 1; i >= 0; i--)
        {
            if (contentSizes[i].Alive())
                CanvasLayout.Rebuild(contentSizes[i].RectTransform);
        }
    }

    protected override void OnCreated() => contentSizes = [.. SceneObject.GetComponentsInChildren<SizeFitter>()];
}
