using CSCommon.PickUp;

namespace CSCommon.Box.Data;

/// <summary>A treasure box on the battlefield.</summary>
public class BoxData : IPickUpAble
{
    public fix3 Position { get; set; }
}
