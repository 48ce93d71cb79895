namespace CSCommon.Buff;

/// <summary>A buff as it was put on a unit. Its record is used again after it ends: then this isn't the same any more.</summary>
public readonly struct BuffLife(BuffData buff)
{
    private readonly int _uses = buff.Uses;

    public BuffData Buff { get; } = buff;

    public bool IsSame => Buff.Uses == _uses;
}
