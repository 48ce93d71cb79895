namespace ClientOnly.Map;

/// <summary>Marks an area of a scene while a map is laid out.</summary>
public abstract class FakeCollider : Component;
