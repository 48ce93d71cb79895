namespace Ombrel.Engine;

/// <summary>A component that sizes or places rectangles.</summary>
public abstract class LayoutController : RectComponent
{
    private int _seenVersions, _seenFingerprint;

    /// <summary>Sets widths and x places (axis 0), or heights and y places (axis 1).</summary>
    internal abstract void Arrange(int axis);

    /// <summary>
    /// Changes with everything that its result rests on and nobody reports. Brings the places it asks for up to date, so that
    /// their next change counts.
    /// </summary>
    internal abstract int Fingerprint();

    /// <summary>Whether its result may be out of date. As long as no rectangle moved, the fingerprint is the same too.</summary>
    internal bool CheckChanged()
    {
        int versions = CountVersions();
        if (versions == _seenVersions)
            return false;
        int fingerprint = Fingerprint();
        _seenVersions = CountVersions();
        if (fingerprint == _seenFingerprint)
            return false;
        _seenFingerprint = fingerprint;
        return true;
    }

    private int CountVersions()
    {
        int versions = Transform.Version;
        List<Transform> children = Transform.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].SceneObject.ActiveSelf)
                versions = versions * 31 + children[i].Version + 1;
        }
        return versions;
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsRunning)
            CanvasLayout.MarkDirty(RectTransform);
    }

    private protected override void OnRunningChanged(bool running)
    {
        if (running)
            CanvasLayout.Add(this);
        else
            CanvasLayout.Remove(this);
    }
}
