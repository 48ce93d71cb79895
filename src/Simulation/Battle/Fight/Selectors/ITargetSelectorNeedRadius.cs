namespace CSCommon.Fight;

public interface ITargetSelectorNeedRadius
{
    fix Radius { get; set; }
}
