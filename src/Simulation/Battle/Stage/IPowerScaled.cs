namespace CSCommon.Stage;

/// <summary>A mode whose design row scales the power of its robots and monsters.</summary>
public interface IPowerScaled
{
    /// <summary>1 while no row is current.</summary>
    fix PowerScaling { get; }
}
