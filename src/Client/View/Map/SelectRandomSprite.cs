namespace GamePlay.Hotfix.Map;

/// <summary>Shows another one of its pictures each time the object appears.</summary>
public sealed class SelectRandomSprite : Component
{
    [Stored] private Sprite[] sprites = [];
    [Stored] private SpriteRenderer? spriteRenderer;

    protected override void OnEnabled()
    {
        if (sprites.Length > 0 && spriteRenderer != null)
            spriteRenderer.Sprite = sprites[Random.Shared.Next(sprites.Length)];
    }
}
