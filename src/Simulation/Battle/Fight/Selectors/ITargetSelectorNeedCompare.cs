namespace CSCommon.Fight;

public interface ITargetSelectorNeedCompare
{
    /// <summary>0 seeks the smallest value, 1 the largest; no other value finds anybody.</summary>
    fix Compare { get; set; }
}
