namespace MapEditor.MonsterLayout;

public sealed class LayOutByGroup : LayoutMarker;
