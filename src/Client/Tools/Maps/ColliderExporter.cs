namespace MapEditor.MonsterLayout;

/// <summary>Marks whose colliders belong to the map.</summary>
public sealed class ColliderExporter : LayoutMarker;
