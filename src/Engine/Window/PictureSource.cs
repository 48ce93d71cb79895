namespace Ombrel.Engine;

/// <summary>Tells whether two pictures come from the same file as it was then.</summary>
internal readonly record struct PictureSource(string Name, int Length, int Hash)
{
    public PictureSource(string name, ReadOnlySpan<byte> file) : this(name, file.Length, HashOf(file)) { }

    private static int HashOf(ReadOnlySpan<byte> file)
    {
        var hash = new HashCode();
        hash.AddBytes(file);
        return hash.ToHashCode();
    }
}
