using System.Buffers.Binary;

namespace Ombrel.Engine;

/// <summary>Looks at the heads of sound files, all of which are wav files.</summary>
internal static class SoundFile
{
    public const string Extension = ".wav";

    /// <summary>In seconds; null and a log line when it is no such file.</summary>
    public static float? LengthOf(string name, ReadOnlySpan<byte> file)
    {
        float? length = file.StartsWith("RIFF"u8) ? FindLength(file) : null;
        if (length == null)
            Log.Error($"sound {name}: {(file.IsEmpty ? "no data" : "not a readable wav file")}");
        return length;
    }

    private static float? FindLength(ReadOnlySpan<byte> file)
    {
        uint bytesPerSecond = 0;
        for (long at = 12; at + 8 <= file.Length;)
        {
            ReadOnlySpan<byte> chunk = file[(int)at..];
            uint size = BinaryPrimitives.ReadUInt32LittleEndian(chunk[4..]);
            if (chunk.StartsWith("fmt "u8) && chunk.Length >= 24)
                bytesPerSecond = BinaryPrimitives.ReadUInt32LittleEndian(chunk[16..]);
            if (chunk.StartsWith("data"u8))
                return bytesPerSecond == 0 ? null : Math.Min(size, chunk.Length - 8) / (float)bytesPerSecond;
            at += 8L + size + (size & 1); // wider than the size, or the sum could stand still
        }
        return null;
    }
}
