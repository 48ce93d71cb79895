using System.Buffers.Binary;
using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>One face of a TrueType or OpenType file: its measures and which characters it has.</summary>
internal sealed unsafe class FontFile
{
    private readonly Dictionary<uint, (int At, int Length)> _tables = [];
    private readonly int _characters, _characterFormat, _widths, _widthCount;

    private readonly byte* _data;
    private readonly int _length;
    private readonly object _owner; // of the memory

    /// <summary>As a plain font file, also when it came out of a collection. It keeps its place in memory.</summary>
    public ReadOnlySpan<byte> Data => new(_data, _length);

    public int UnitsPerEm { get; }

    /// <summary>Of the whole line, as the rasteriser counts it.</summary>
    public int Ascent { get; }

    public int Descent { get; }

    /// <summary>The top of the square in which a Chinese character stands, for size 1.</summary>
    public float SquareTop { get; }

    private FontFile(object owner, byte* data, int length)
    {
        _owner = owner;
        _data = data;
        _length = length;
        int count = U16(4);
        for (int i = 0; i < count; i++)
            _tables[U32(12 + 16 * i)] = ((int)U32(20 + 16 * i), (int)U32(24 + 16 * i));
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
    public static FontFile? Open(string path, int face) => Try(path, () =>
    {
        // Chinese fonts are large: mapped, they take the memory of the characters that were drawn.
        using FileStream file = File.OpenRead(path);
        using var map = MemoryMappedFile.CreateFromFile(file, null, 0, MemoryMappedFileAccess.CopyOnWrite, HandleInheritability.None, leaveOpen: true);
        MemoryMappedViewAccessor view = map.CreateViewAccessor(0, 0, MemoryMappedFileAccess.CopyOnWrite);
        byte* data = null;
        view.SafeMemoryMappedViewHandle.AcquirePointer(ref data);
        int length = checked((int)file.Length);
        PutForward(new(data, length), face);
        return new(view, data, length);
    });

    public static FontFile? Read(string name, byte[] file) => Try(name, () =>
    {
        byte[] data = GC.AllocateUninitializedArray<byte>(file.Length, pinned: true);
        file.CopyTo(data, 0);
        return new(data, (byte*)Marshal.UnsafeAddrOfPinnedArrayElement(data, 0), data.Length);
    });

    private static FontFile? Try(string name, Func<FontFile> open)
    {
        try
        {
            return open();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or KeyNotFoundException or ArgumentException or IndexOutOfRangeException or InvalidDataException or OverflowException)
        {
            Log.Warning($"font {name} can't be used: {e.Message}");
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
        // The typographic measures of Chinese fonts span the square; those of others come near it.
        if (!_tables.TryGetValue(Tag("OS/2"), out (int At, int Length) table))
            return 0.88f;
        float top = I16(table.At + 68), bottom = I16(table.At + 70);
        return top - bottom <= 0 ? 0.88f : top / (top - bottom);
    }

    private (int At, int Format) FindCharacters(int table)
    {
        int best = 0, bestFormat = 0;
        for (int i = 0; i < U16(table + 2); i++)
        {
            int platform = U16(table + 4 + 8 * i), at = table + (int)U32(table + 8 + 8 * i), format = U16(at);
            if (platform is 0 or 3 && format is 4 or 12 && format > bestFormat)
                (best, bestFormat) = (at, format);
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
            if (rune < U32(at))
                high = middle - 1;
            else if (rune > U32(at + 4))
                low = middle + 1;
            else
                return (int)(U32(at + 8) + (rune - U32(at)));
        }
        return 0;
    }

    private int IndexInSegments(int rune)
    {
        int doubled = U16(_characters + 6), ends = _characters + 14, starts = ends + doubled + 2;
        for (int i = 0; i < doubled; i += 2)
        {
            if (rune > U16(ends + i))
                continue;
            int start = U16(starts + i);
            if (rune < start)
                return 0;
            int delta = U16(starts + doubled + i), offsetAt = starts + 2 * doubled + i, offset = U16(offsetAt);
            if (offset == 0)
                return (rune + delta) & 0xFFFF;
            int index = U16(offsetAt + offset + 2 * (rune - start));
            return index == 0 ? 0 : (index + delta) & 0xFFFF;
        }
        return 0;
    }

    private int Table(string name) => _tables[Tag(name)].At;

    private static uint Tag(string name) => (uint)(name[0] << 24 | name[1] << 16 | name[2] << 8 | name[3]);

    private int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(Data[at..]);

    private int I16(int at) => BinaryPrimitives.ReadInt16BigEndian(Data[at..]);

    private uint U32(int at) => BinaryPrimitives.ReadUInt32BigEndian(Data[at..]);

    /// <summary>The rasteriser reads no collections, only the font at the beginning of the file: so the face's list of tables goes there.</summary>
    private static void PutForward(Span<byte> file, int face)
    {
        if (!file.StartsWith("ttcf"u8))
            return;
        Span<byte> list = file[(int)BinaryPrimitives.ReadUInt32BigEndian(file[(12 + 4 * face)..])..];
        list = list[..(12 + 16 * BinaryPrimitives.ReadUInt16BigEndian(list[4..]))];
        for (int table = 12; table < list.Length; table += 16)
        {
            if (BinaryPrimitives.ReadUInt32BigEndian(list[(table + 8)..]) < list.Length)
                throw new InvalidDataException("a table lies before the lists");
        }
        list.CopyTo(file);
    }
}
