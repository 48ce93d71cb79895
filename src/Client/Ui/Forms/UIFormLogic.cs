namespace ClientOnly.UI;

/// <summary>What a form of the interface does when it is opened, moved in its group or closed.</summary>
public abstract class UIFormLogic : RectComponent
{
    private int _originalLayer;
    private bool _visible;

    /// <summary>None before it was opened for the first time.</summary>
    public UIForm? UIForm { get; internal set; }

    /// <summary>From the opening until the end of the closing.</summary>
    public bool Available { get; private set; }

    public bool Visible
    {
        get => Available && _visible;
        set
        {
            if (!Available)
            {
                Log.Warning($"UI form '{Name}' is not available.");
                return;
            }
            if (_visible == value)
                return;
            _visible = value;
            InternalSetVisible(value);
        }
    }

    /// <summary>Once for each instance.</summary>
    public virtual void OnInit(object? userData) => _originalLayer = SceneObject.Layer;

    public virtual void OnOpen(object? userData)
    {
        Available = true;
        Visible = true;
    }

    public virtual void OnClose(bool isShutdown, object? userData)
    {
        SceneObject.SetLayerOfTree(_originalLayer);
        if (!isShutdown)
        {
            SceneObject.SetActive(false);
            _visible = false;
        }
        Available = false;
    }

    /// <summary>It lies in store from now on.</summary>
    public virtual void OnRecycle()
    {
    }

    public virtual void OnPause()
    {
    }

    public virtual void OnResume()
    {
    }

    /// <summary>Another form of its group lies over it.</summary>
    public virtual void OnCover()
    {
    }

    public virtual void OnReveal()
    {
    }

    public virtual void OnRefocus(object? userData)
    {
    }

    public virtual void OnDepthChanged(int uiGroupDepth, int depthInUIGroup)
    {
    }

    protected virtual void InternalSetVisible(bool visible) => SceneObject.SetActive(visible);
}
