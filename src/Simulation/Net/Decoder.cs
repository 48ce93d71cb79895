using System.Buffers.Binary;

namespace CSCommon.Network;

/// <summary>Cuts received bytes into messages, however the transport split or joined them.</summary>
public static class Decoder
{
    public const ushort HeaderLength = Encoder.HeaderLength;

    public static bool UseCipher { get; set; }

    public static void Decode(ISocketChannel socketChannel, LoopBuffer buffer, Action<ISocketChannel, ushort, byte[]> handler)
    {
        while (buffer.Length >= HeaderLength)
        {
            int length = buffer[0] | buffer[1] << 8;
            if (length < HeaderLength)
                throw new InvalidDataException("output buffer bigger than source buffer");
            if (buffer.Length < length)
                return;

            buffer.ReadByte();
            buffer.ReadByte();
            ushort msgType = (ushort)(buffer.ReadByte() | buffer.ReadByte() << 8);
            byte[] body = BytesPool.Instance.Get(length - HeaderLength);
            buffer.ReadBytes(body);
            handler(socketChannel, msgType, body);
        }
    }

    /// <summary>The bytes begin and end with messages, as nearly every datagram does.</summary>
    public static bool IsWhole(ReadOnlySpan<byte> bytes)
    {
        while (bytes.Length >= HeaderLength)
        {
            int length = BinaryPrimitives.ReadUInt16LittleEndian(bytes);
            if (length < HeaderLength || length > bytes.Length)
                return false;
            bytes = bytes[length..];
        }
        return bytes.IsEmpty;
    }

    /// <summary>The id of the frame at the start of the bytes; 0 when no whole frame stands there.</summary>
    public static ushort DecodeMessageType(byte[] buffer)
    {
        if (buffer.Length < HeaderLength || BinaryPrimitives.ReadUInt16LittleEndian(buffer) > buffer.Length)
            return 0;
        return BinaryPrimitives.ReadUInt16LittleEndian(buffer.AsSpan(2));
    }

    /// <summary>There is no cipher: with the switch on nothing can be read.</summary>
    public static byte[]? Decrypt(byte[] bytes) => UseCipher ? null : bytes;
}
