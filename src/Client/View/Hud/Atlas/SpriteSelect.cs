namespace UI;

/// <summary>Shows one of its pictures, or none for a number that has none.</summary>
public sealed class SpriteSelect : Component, ISelect
{
    [Stored] private Image? _image;
    [Stored] private Sprite[] _sprites = [];
    [Stored] private int _initialIndex = -1;

    public void Set(int state)
    {
        _initialIndex = -1;
        bool isShown = (uint)state < (uint)_sprites.Length;
        _image!.Sprite = isShown ? _sprites[state] : null;
        _image.SceneObject.SetActive(isShown);
    }

    protected override void OnStarted()
    {
        if (_initialIndex >= 0)
            Set(_initialIndex);
    }
}
