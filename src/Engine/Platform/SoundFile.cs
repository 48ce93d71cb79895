using System.Buffers.Binary;

namespace Ombrel.Engine;

/// <summary>What the head of a sound file tells: its kind (".wav", ".ogg") and its length in seconds.</summary>
internal readonly record struct SoundFile(string Extension, float Length)
{
    /// <summary>null and a log line when it is neither a wav nor an ogg file.</summary>
    public static SoundFile? Inspect(string name, ReadOnlySpan<byte> file)
    {
        SoundFile? info = file.StartsWith("RIFF"u8) ? Wav(file) : file.StartsWith("OggS"u8) ? Ogg(file) : null;
        if (info == null) Log.Error($"sound {name}: {(file.IsEmpty ? "no data" : "not a readable wav or ogg file")}");
        return info;
    }

    private static SoundFile? Wav(ReadOnlySpan<byte> file)
    {
        uint bytesPerSecond = 0;
        for (long at = 12; at + 8 <= file.Length;)
        {
            var chunk = file[(int)at..];
            uint size = BinaryPrimitives.ReadUInt32LittleEndian(chunk[4..]);
            if (chunk.StartsWith("fmt "u8) && chunk.Length >= 24) bytesPerSecond = BinaryPrimitives.ReadUInt32LittleEndian(chunk[16..]);
            if (chunk.StartsWith("data"u8))
                return bytesPerSecond == 0 ? null : new(".wav", Math.Min(size, chunk.Length - 8) / (float)bytesPerSecond);
            at += 8 + size + (size & 1);
        }
        return null;
    }

    private static SoundFile? Ogg(ReadOnlySpan<byte> file)
    {
        int head = file.IndexOf("\u0001vorbis"u8), last = file.LastIndexOf("OggS"u8);
        if (head < 0 || head + 16 > file.Length || last + 14 > file.Length) return null;
        uint rate = BinaryPrimitives.ReadUInt32LittleEndian(file[(head + 12)..]);
        long samples = BinaryPrimitives.ReadInt64LittleEndian(file[(last + 6)..]);
        return rate == 0 || samples < 0 ? null : new(".ogg", samples / (float)rate);
    }
}
