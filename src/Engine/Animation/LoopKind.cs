namespace Ombrel.Engine;

public enum LoopKind
{
    /// <summary>Each loop begins at the start again.</summary>
    Restart,
    /// <summary>Forth and back.</summary>
    Yoyo,
    /// <summary>Each loop begins where the last one ended.</summary>
    Incremental,
}
