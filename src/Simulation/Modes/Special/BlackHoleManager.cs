namespace CSCommon.BlackHole.Data;

public class BlackHoleManager
{
    public BlackHoleData? MyHole => null;
    public BlackHoleData? ObservedHole => null;
}
