using System.Buffers.Binary;

namespace Ombrel.Engine;

/// <summary>One face of a TrueType or OpenType file: its measures and which characters it has.</summary>
internal sealed class FontFile
{
    private readonly Dictionary<uint, (int At, int Length)> _tables = [];
    private readonly int _characters, _characterFormat, _widths, _widthCount;

    /// <summary>As a plain font file, also when it came out of a collection.</summary>
    public byte[] Data { get; }

    public int UnitsPerEm { get; }

    /// <summary>Of the whole line, as the rasteriser counts it.</summary>
    public int Ascent { get; }

    public int Descent { get; }

    /// <summary>The top of the square in which a Chinese character stands, for size 1.</summary>
    public float SquareTop { get; }

    private FontFile(byte[] data)
    {
        Data = data;
        int count = U16(4);
        for (int i = 0; i < count; i++) _tables[U32(12 + 16 * i)] = ((int)U32(20 + 16 * i), (int)U32(24 + 16 * i));
        UnitsPerEm = U16(Table("head") + 18);
        int lines = Table("hhea");
        Ascent = I16(lines + 4);
        Descent = I16(lines + 6);
        _widthCount = U16(lines + 34);
        _widths = Table("hmtx");
        (_characters, _characterFormat) = FindCharacters(Table("cmap"));
        SquareTop = SquareTopOf();
    }

    /// <summary>null when the file is no font, or one without a Unicode table.</summary>
    public static FontFile? Open(string path, int face) => Read(path, () => Face(File.ReadAllBytes(path), face));

    public static FontFile? Read(string path, Func<byte[]> read)
    {
        try
        {
            return new(read());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or KeyNotFoundException or ArgumentException or IndexOutOfRangeException or InvalidDataException)
        {
            Log.Warning($"font {path} can't be used: {e.Message}");
            return null;
        }
    }

    public bool Has(int rune) => Index(rune) != 0;

    /// <summary>For size 1.</summary>
    public float Advance(int rune)
    {
        int index = Math.Min(Index(rune), _widthCount - 1);
        return (float)U16(_widths + index * 4) / UnitsPerEm;
    }

    private float SquareTopOf()
    {
        // the typographic measures of Chinese fonts span the square; those of others come near it
        if (!_tables.TryGetValue(Tag("OS/2"), out var table)) return 0.88f;
        float top = I16(table.At + 68), bottom = I16(table.At + 70);
        return top - bottom <= 0 ? 0.88f : top / (top - bottom);
    }

    private (int At, int Format) FindCharacters(int table)
    {
        int best = 0, bestFormat = 0;
        for (int i = 0; i < U16(table + 2); i++)
        {
            int platform = U16(table + 4 + 8 * i), at = table + (int)U32(table + 8 + 8 * i), format = U16(at);
            if (platform is 0 or 3 && format is 4 or 12 && format > bestFormat) (best, bestFormat) = (at, format);
        }
        return best != 0 ? (best, bestFormat) : throw new InvalidDataException("no table of Unicode characters");
    }

    private int Index(int rune) => _characterFormat == 12 ? IndexInGroups(rune) : IndexInSegments(rune);

    private int IndexInGroups(int rune)
    {
        int low = 0, high = (int)U32(_characters + 12) - 1;
        while (low <= high)
        {
            int middle = (low + high) / 2, at = _characters + 16 + 12 * middle;
            if (rune < U32(at)) high = middle - 1;
            else if (rune > U32(at + 4)) low = middle + 1;
            else return (int)(U32(at + 8) + (rune - U32(at)));
        }
        return 0;
    }

    private int IndexInSegments(int rune)
    {
        int doubled = U16(_characters + 6), ends = _characters + 14, starts = ends + doubled + 2;
        for (int i = 0; i < doubled; i += 2)
        {
            if (rune > U16(ends + i)) continue;
            int start = U16(starts + i);
            if (rune < start) return 0;
            int delta = U16(starts + doubled + i), offsetAt = starts + 2 * doubled + i, offset = U16(offsetAt);
            if (offset == 0) return (rune + delta) & 0xFFFF;
            int index = U16(offsetAt + offset + 2 * (rune - start));
            return index == 0 ? 0 : (index + delta) & 0xFFFF;
        }
        return 0;
    }

    private int Table(string name) => _tables[Tag(name)].At;

    private static uint Tag(string name) => (uint)(name[0] << 24 | name[1] << 16 | name[2] << 8 | name[3]);

    private int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(Data.AsSpan(at));

    private int I16(int at) => BinaryPrimitives.ReadInt16BigEndian(Data.AsSpan(at));

    private uint U32(int at) => BinaryPrimitives.ReadUInt32BigEndian(Data.AsSpan(at));

    /// <summary>The rasteriser reads no collections, so one face is taken out of its own.</summary>
    private static byte[] Face(byte[] file, int index)
    {
        if (!file.AsSpan().StartsWith("ttcf"u8)) return file;
        int Number(int at) => (int)BinaryPrimitives.ReadUInt32BigEndian(file.AsSpan(at));
        int start = Number(12 + 4 * index), tables = BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(start + 4));
        byte[] head = file.AsSpan(start, 12 + 16 * tables).ToArray();
        var body = new MemoryStream();
        for (int i = 0; i < tables; i++)
        {
            int entry = 12 + 16 * i;
            while (body.Length % 4 != 0) body.WriteByte(0);
            BinaryPrimitives.WriteUInt32BigEndian(head.AsSpan(entry + 8), (uint)(head.Length + body.Length));
            body.Write(file, Number(start + entry + 8), Number(start + entry + 12));
        }
        return [.. head, .. body.ToArray()];
    }
}
