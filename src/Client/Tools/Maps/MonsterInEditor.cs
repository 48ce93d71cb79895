namespace MapEditor.MonsterLayout;

public sealed class MonsterInEditor : LayoutMarker;
