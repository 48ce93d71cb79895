namespace CSCommon.Fight;

public interface ITargetSelectorNeedPriorityTags
{
    /// <summary>Units that share one of these tags go before all others.</summary>
    TagData PriorityTags { get; set; }
}
