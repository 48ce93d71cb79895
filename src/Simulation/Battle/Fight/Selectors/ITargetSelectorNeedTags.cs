namespace CSCommon.Fight;

public interface ITargetSelectorNeedTags
{
    /// <summary>Units with tags must share one with these.</summary>
    TagData Tags { get; set; }
}
