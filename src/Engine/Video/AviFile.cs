using System.Buffers.Binary;

namespace Ombrel.Engine;

/// <summary>A video whose pictures are JPEG files and whose sound is plain samples: an AVI file with MJPEG and PCM.</summary>
internal sealed class AviFile
{
    private const int DeepestList = 4;
    private const short PlainSamples = 1;

    private readonly byte[] _file;
    private readonly List<Range> _pictures = [];
    private readonly MemoryStream _samples = new();
    private ReadOnlyMemory<byte> _soundFormat;
    private bool _inPictureStream;

    private AviFile(byte[] file) => _file = file;

    public int PictureCount => _pictures.Count;

    public float SecondsPerPicture { get; private set; }

    /// <summary>null and a log line when it can't be played.</summary>
    public static AviFile? Read(string name, byte[] file)
    {
        var video = new AviFile(file);
        if (file.AsSpan().StartsWith("RIFF"u8))
            video.ReadChunks(0, file.Length, 0);
        if (video.PictureCount > 0 && video.SecondsPerPicture is > 0f and < 60f)
            return video;
        Log.Error($"video {name}: not an AVI file with JPEG pictures");
        return null;
    }

    public Picture? ReadPicture(string name, int number) => PictureFile.Read(name, _file.AsSpan(_pictures[number]));

    /// <summary>The bytes of a wav file; null for a silent video.</summary>
    public byte[]? GetSound()
    {
        if (_samples.Length == 0 || _soundFormat.Length < 16 || BinaryPrimitives.ReadInt16LittleEndian(_soundFormat.Span) != PlainSamples)
            return null;
        var sound = new MemoryStream();
        using var writer = new BinaryWriter(sound);
        writer.Write("RIFF"u8);
        writer.Write(36 + (int)_samples.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write(_soundFormat.Span[..16]);
        writer.Write("data"u8);
        writer.Write((int)_samples.Length);
        _samples.WriteTo(sound);
        return sound.ToArray();
    }

    /// <summary>A name, a length and as many bytes, filled up to an even number.</summary>
    private void ReadChunks(long start, long end, int depth)
    {
        while (start + 8 <= end)
        {
            Span<byte> head = _file.AsSpan((int)start, 8);
            uint size = BinaryPrimitives.ReadUInt32LittleEndian(head[4..]);
            long body = start + 8, bodyEnd = Math.Min(body + size, end);
            if (!head.StartsWith("LIST"u8) && !head.StartsWith("RIFF"u8))
                ReadChunk(head[..4], (int)body, (int)bodyEnd);
            else if (depth < DeepestList)
                ReadChunks(body + 4, bodyEnd, depth + 1);
            start = body + size + (size & 1);
        }
    }

    private void ReadChunk(ReadOnlySpan<byte> name, int start, int end)
    {
        Span<byte> body = _file.AsSpan(start, end - start);
        if (name.SequenceEqual("strh"u8))
        {
            _inPictureStream = body.StartsWith("vids"u8);
            if (_inPictureStream && body.Length >= 28)
                SecondsPerPicture = (float)BinaryPrimitives.ReadUInt32LittleEndian(body[20..]) / BinaryPrimitives.ReadUInt32LittleEndian(body[24..]);
        }
        else if (name.SequenceEqual("strf"u8) && !_inPictureStream)
        {
            _soundFormat = _file.AsMemory(start, end - start);
        }
        else if (name.EndsWith("wb"u8))
        {
            _samples.Write(body);
        }
        else if (name.EndsWith("dc"u8) || name.EndsWith("db"u8))
        {
            // An empty one repeats the last.
            if (body.Length > 0)
                _pictures.Add(start..end);
            else if (_pictures.Count > 0)
                _pictures.Add(_pictures[^1]);
        }
    }
}
