using System.Numerics;

namespace ClientOnly.Map;

public class FakeBoxCollider : FakeCollider
{
    [Stored] public Vector3 size;
    [Stored] public Vector2 offset;

    /// <summary>Takes the size of the sprite on the same object.</summary>
    public void Sync()
    {
        if (GetComponent<SpriteRenderer>()?.Sprite is { } sprite)
            size = new Vector3(sprite.Area.Width, sprite.Area.Height, 0);
    }
}
