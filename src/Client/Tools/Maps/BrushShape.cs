namespace Assets.PathFinding;

public enum BrushShape
{
    Square = 0,
    Circle = 1,
}
