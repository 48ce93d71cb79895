namespace MapEditor.MonsterLayout;

/// <summary>Marks where troops begin.</summary>
public sealed class BirthPointExporter : LayoutMarker;
