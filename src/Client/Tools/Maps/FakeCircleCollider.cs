namespace ClientOnly.Map;

public sealed class FakeCircleCollider : FakeCollider
{
    [Stored] public float radius;
}
