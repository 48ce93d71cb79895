namespace ClientOnly.HUD;

/// <summary>A short text of one byte a character, in a buffer that is used again.</summary>
public struct BytesArray(int capacity)
{
    public readonly byte[] Bytes = new byte[capacity];

    public int Length { get; private set; }

    public readonly ReadOnlySpan<byte> Text => Bytes.AsSpan(0, Length);

    /// <summary>The buffer doesn't grow.</summary>
    public void Add(byte value) => Bytes[Length++] = value;

    public void Clear() => Length = 0;
}
