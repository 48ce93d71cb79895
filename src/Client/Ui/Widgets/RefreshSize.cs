namespace ClientOnly.UI;

/// <summary>Measures a list cell anew after its content has changed: the inner parts first.</summary>
public sealed class RefreshSize : RectComponent
{
    private SizeFitter[] _contentSizes = [];

    public SceneObject m_GameObject => SceneObject;

    public RectTransform m_RectTransform => RectTransform;

    public void RefreshCellSize()
    {
        if (!SceneObject.Alive())
            return;
        for (int i = _contentSizes.Length - 1; i >= 0; i--)
        {
            if (_contentSizes[i].Alive())
                CanvasLayout.Rebuild(_contentSizes[i].RectTransform);
        }
    }

    protected override void OnCreated() => _contentSizes = [.. SceneObject.GetComponentsInChildren<SizeFitter>()];
}
