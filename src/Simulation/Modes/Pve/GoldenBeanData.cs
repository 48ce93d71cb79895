using CSCommon.PickUp;

namespace CSCommon.Reward.Data;

/// <summary>A golden bean on the ground.</summary>
public class GoldenBeanData : IPickUpAble
{
    public fix3 Position { get; set; }
}
