namespace MapEditor.MonsterLayout;

public sealed class MonsterLayout : LayoutMarker;
