using System.Buffers.Binary;
using System.Text;

namespace CSCommon.Network;

/// <summary>
/// Growing bytes with one position for reading and writing, numbers with the lowest byte first. A read beyond the end
/// is told on the console and answers nothing.
/// </summary>
public sealed class ByteArray : IDisposable
{
    private readonly MemoryStream _memoryStream = new();

    public bool BytesAvailable => _memoryStream.Position < _memoryStream.Length;

    public long Length => _memoryStream.Length;

    public long Position => _memoryStream.Position;

    public void ResetPosition() => _memoryStream.Position = 0;

    public sbyte ReadByte() => Read(nameof(ReadByte), 1, out Span<byte> bytes) ? (sbyte)bytes[0] : default;

    public byte ReadUnsignByte() => Read(nameof(ReadUnsignByte), 1, out Span<byte> bytes) ? bytes[0] : default;

    public short ReadShort() =>
        Read(nameof(ReadShort), 2, out Span<byte> bytes) ? BinaryPrimitives.ReadInt16LittleEndian(bytes) : default;

    public ushort ReadUnsignedShort() =>
        Read(nameof(ReadUnsignedShort), 2, out Span<byte> bytes) ? BinaryPrimitives.ReadUInt16LittleEndian(bytes) : default;

    public int ReadInt() => Read(nameof(ReadInt), 4, out Span<byte> bytes) ? BinaryPrimitives.ReadInt32LittleEndian(bytes) : default;

    public uint ReadUnsignedInt() =>
        Read(nameof(ReadUnsignedInt), 4, out Span<byte> bytes) ? BinaryPrimitives.ReadUInt32LittleEndian(bytes) : default;

    /// <summary>May be shorter than asked for when the data ends.</summary>
    public string ReadString(int length) => Run(nameof(ReadString), length) is { } bytes ? Encoding.UTF8.GetString(bytes) : "";

    public byte[]? ReadMultiBytes(int length) => Run(nameof(ReadMultiBytes), length);

    public byte[]? ReadAllBytes() => Run(nameof(ReadAllBytes), (int)_memoryStream.Length);

    public void WriteBoolean(bool value) => _memoryStream.WriteByte(value ? (byte)1 : (byte)0);

    public void WriteByte(sbyte value) => _memoryStream.WriteByte((byte)value);

    public void WriteUnsignedByte(byte value) => _memoryStream.WriteByte(value);

    public void WriteShort(short value) => WriteUnsignedShort((ushort)value);

    public void WriteUnsignedShort(ushort value)
    {
        Span<byte> bytes = stackalloc byte[2];
        BinaryPrimitives.WriteUInt16LittleEndian(bytes, value);
        _memoryStream.Write(bytes);
    }

    public void WriteInt(int value) => WriteUnsignedInt((uint)value);

    public void WriteUnsignedInt(uint value)
    {
        Span<byte> bytes = stackalloc byte[4];
        BinaryPrimitives.WriteUInt32LittleEndian(bytes, value);
        _memoryStream.Write(bytes);
    }

    /// <summary>At the start it replaces everything.</summary>
    public void WriteMultiBytes(byte[]? value)
    {
        if (value == null)
        {
            Fail(nameof(WriteMultiBytes));
            return;
        }
        if (_memoryStream.Position == 0)
            _memoryStream.SetLength(0);
        _memoryStream.Write(value);
    }

    /// <summary>Exactly <paramref name="length"/> bytes: cut, or filled up with zeros.</summary>
    public void WriteString(string? value, int length)
    {
        if (value == null || length < 0)
        {
            Fail(nameof(WriteString));
            return;
        }
        byte[] text = Encoding.UTF8.GetBytes(value);
        Array.Resize(ref text, length);
        _memoryStream.Write(text);
    }

    private bool Read(string operation, int length, out Span<byte> bytes)
    {
        int position = (int)_memoryStream.Position;
        if (_memoryStream.Length - position < length)
        {
            Fail(operation);
            bytes = default;
            return false;
        }
        bytes = _memoryStream.GetBuffer().AsSpan(position, length);
        _memoryStream.Position += length;
        return true;
    }

    private byte[]? Run(string operation, int length)
    {
        if (length < 0)
        {
            Fail(operation);
            return null;
        }
        byte[] bytes = new byte[int.Min(length, (int)(_memoryStream.Length - _memoryStream.Position))];
        _memoryStream.ReadExactly(bytes);
        return bytes;
    }

    private static void Fail(string operation) => Console.WriteLine($"ByteArray:{operation} error");

    public void Dispose() => _memoryStream.Dispose();
}
