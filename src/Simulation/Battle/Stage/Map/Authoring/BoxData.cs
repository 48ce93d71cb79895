namespace CSCommon.Map;

public struct BoxData(GroundBox box)
{
    public GroundBox Box = box;
}
