using System.Numerics;

namespace ClientOnly.HUD;

/// <summary>Shows numbers that rise from the battlefield, each in a named style.</summary>
public sealed class DamageTextManager
{
    public static readonly DamageTextManager Instance = new();

    private readonly Stack<DamageTextObject> _free = [];
    private DamageTextAnimationItem[] _styles = [];
    private bool _hide;

    /// <summary>These styles replace those of before.</summary>
    public void Init(DamageTextAnimationItem[] styles) => _styles = styles;

    /// <summary>Nothing is shown any more, unless other styles have come in the meantime.</summary>
    public void Destroy(DamageTextAnimationItem[] styles)
    {
        if (_styles != styles)
            return;
        ReleaseAllDamageTextObject();
        _styles = [];
    }

    /// <summary>Makes objects before the numbers come.</summary>
    public void PreAllocate(int count)
    {
        _free.EnsureCapacity(_free.Count + count);
        for (int i = 0; i < count; i++)
            _free.Push(new());
    }

    /// <param name="key">Without such a style nothing is shown.</param>
    public void ShowDamageText(string key, in BytesArray content, Vector3 position, float scale)
    {
        for (int i = 0; i < _styles.Length; i++)
        {
            if (_styles[i].Key != key)
                continue;
            ShowDamageText(i, content, position, scale);
            return;
        }
    }

    public DamageTextObject? ShowDamageText(int fontType, in BytesArray content, Vector3 position, float scale)
    {
        if (_hide || _styles[fontType].Setting is not { IsFull: false, Curves.Length: > 0 } style)
            return null;
        DamageTextObject text = _free.Count > 0 ? _free.Pop() : new();
        style.Add(text, content.Text, position, scale);
        return text;
    }

    /// <summary>Hidden, numbers that are there go and no new ones come.</summary>
    public void HideAllDamageText(bool hide)
    {
        _hide = hide;
        if (hide)
            ReleaseAllDamageTextObject();
    }

    public void ReleaseAllDamageTextObject() => Release(all: true);

    internal void Update() => Release(all: false);

    private void Release(bool all)
    {
        foreach (DamageTextAnimationItem style in _styles)
            style.Setting?.Release(_free, all);
    }
}
