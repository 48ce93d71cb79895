namespace ClientOnly.UI;

/// <summary>Forms that lie over one another. What lies in a later group lies over all of them.</summary>
public sealed class UIGroup(string name, int depth, SceneObject helper)
{
    private readonly List<UIForm> _forms = [];

    public string Name { get; } = name;

    public int Depth { get; } = depth;

    /// <summary>Its forms stand below it.</summary>
    public SceneObject Helper { get; } = helper;

    internal void Raise(UIForm form)
    {
        _forms.Remove(form);
        _forms.Add(form);
        Refresh();
    }

    internal void Remove(UIForm form)
    {
        if (_forms.Remove(form))
            Refresh();
    }

    /// <summary>Tells each form its place, counted from 1, and whether it may move on below the others.</summary>
    private void Refresh()
    {
        bool isCovered = false, pauses = false;
        UIForm[] forms = _forms.ToArray();
        for (int i = forms.Length - 1; i >= 0; i--)
        {
            UIForm form = forms[i];
            if (form.Depth != i + 1)
            {
                form.Depth = i + 1;
                form.Logic.OnDepthChanged(Depth, form.Depth);
            }
            form.Cover(isCovered);
            if (form.IsPaused != pauses)
            {
                if (pauses)
                    form.OnPause();
                else
                    form.OnResume();
            }
            isCovered = true;
            pauses |= form.PauseCoveredUIForm;
        }
    }
}
