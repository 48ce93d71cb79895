namespace Ombrel.Base;

/// <summary>Work that a routine can wait for by yielding it.</summary>
public interface IPending
{
    bool IsDone { get; }
}
