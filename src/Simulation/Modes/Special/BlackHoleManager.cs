namespace CSCommon.BlackHole.Data;

public class BlackHoleManager
{
    public List<BlackHoleData> BlackHoleList { get; } = [];
    public BlackHoleData? MyHole => null;
    public BlackHoleData? ObservedHole => null;
}
