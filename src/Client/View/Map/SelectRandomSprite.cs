namespace GamePlay.Hotfix.Map;

/// <summary>Shows another one of its pictures each time the object appears.</summary>
public sealed class SelectRandomSprite : Component
{
    [Stored] private Sprite[] _sprites = [];
    [Stored] private SpriteRenderer? _spriteRenderer;

    protected override void OnEnabled()
    {
        if (_sprites.Length > 0 && _spriteRenderer != null)
            _spriteRenderer.Sprite = _sprites[Random.Shared.Next(_sprites.Length)];
    }
}
