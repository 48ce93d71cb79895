namespace UI;

/// <summary>Shows one of its pictures, or none for a number that has none.</summary>
public sealed class SpriteSelect : Component, ISelect
{
    [Stored] private Image? image;
    [Stored] private Sprite[] sprites = [];
    [Stored] private int initialIndex = -1;

    public void Set(int state)
    {
        initialIndex = -1;
        bool isShown = (uint)state < (uint)sprites.Length;
        image!.Sprite = isShown ? sprites[state] : null;
        image.SceneObject.SetActive(isShown);
    }

    protected override void OnStarted()
    {
        if (initialIndex >= 0)
            Set(initialIndex);
    }
}
