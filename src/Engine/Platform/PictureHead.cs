using System.Buffers.Binary;

namespace Ombrel.Engine;

/// <summary>How large a picture file says that it is. A few bytes can name gigabytes, so it is asked before anything is unpacked.</summary>
public static class PictureHead
{
    /// <summary>Of width times height.</summary>
    public const long MostPixels = 4096 * 4096;

    /// <summary>None when it is no PNG, JPEG or BMP file, or one whose head is unusual.</summary>
    public static long? CountPixels(ReadOnlySpan<byte> file) => file switch
    {
        [0x89, (byte)'P', (byte)'N', (byte)'G', ..] when file.Length >= 24 && file[12..].StartsWith("IHDR"u8) =>
            (long)BinaryPrimitives.ReadUInt32BigEndian(file[16..]) * BinaryPrimitives.ReadUInt32BigEndian(file[20..]),
        [(byte)'B', (byte)'M', ..] when file.Length >= 26 && file[14] >= 40 =>
            Math.Abs((long)BinaryPrimitives.ReadInt32LittleEndian(file[18..])) * Math.Abs((long)BinaryPrimitives.ReadInt32LittleEndian(file[22..])),
        [0xFF, 0xD8, ..] => CountJpeg(file[2..]),
        _ => null,
    };

    /// <summary>The size stands in the first segment that describes a frame.</summary>
    private static long? CountJpeg(ReadOnlySpan<byte> rest)
    {
        while (rest.Length >= 9 && rest[0] == 0xFF)
        {
            if (rest[1] is >= 0xC0 and <= 0xC2)
                return (long)BinaryPrimitives.ReadUInt16BigEndian(rest[5..]) * BinaryPrimitives.ReadUInt16BigEndian(rest[7..]);
            int length = 2 + BinaryPrimitives.ReadUInt16BigEndian(rest[2..]);
            if (rest[1] == 0xFF || length > rest.Length)
                return null;
            rest = rest[length..];
        }
        return null;
    }
}
