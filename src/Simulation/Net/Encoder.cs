using System.Buffers.Binary;

namespace CSCommon.Network;

/// <summary>Puts a message into its frame: total length and id, 16 bits each and lowest byte first, then the body.</summary>
public static class Encoder
{
    public const ushort HeaderLength = 4;

    public static byte[] Encode(ushort msgType, byte[] messageBody)
    {
        int length = messageBody.Length + HeaderLength;
        if (length > ushort.MaxValue)
            throw new ArgumentException($"A body of {messageBody.Length} bytes doesn't fit into a frame.", nameof(messageBody));
        byte[] frame = BytesPool.Instance.Get(length);
        BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)length);
        BinaryPrimitives.WriteUInt16LittleEndian(frame.AsSpan(2), msgType);
        messageBody.CopyTo(frame, HeaderLength);
        return frame;
    }
}
