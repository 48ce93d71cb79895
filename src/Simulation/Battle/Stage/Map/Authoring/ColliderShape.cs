namespace CSCommon.Map;

public enum ColliderShape : byte
{
    Circle = 0,
    Box = 1,
    Polygon = 2,
    Sector = 3,
}
