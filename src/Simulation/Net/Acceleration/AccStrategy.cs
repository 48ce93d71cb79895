namespace Tulvo.Runtime;

public enum AccStrategy
{
    /// <summary>As long as the service runs.</summary>
    FullTime = 0,

    /// <summary>When the measured paths ask for it.</summary>
    Dynamic = 1,
}
