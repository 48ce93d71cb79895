namespace Tulvo.Runtime;

public enum PathType
{
    Mobile = 0,
    Wifi = 1,
    SecondaryWifi = 11,
    SecondaryMobile = 12,
}
