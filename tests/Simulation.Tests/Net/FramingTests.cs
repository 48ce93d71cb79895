namespace Ombrel.Simulation.Tests.Net;

public class FramingTests
{
    private readonly LoopBuffer _buffer = new(16);
    private readonly List<string> _messages = [];

    private void Receive(params byte[] bytes)
    {
        _buffer.Write(bytes, bytes.Length);
        Decoder.Decode(null!, _buffer, (_, type, body) => _messages.Add($"{type}:{Convert.ToHexString(body)}"));
    }

    [Fact]
    public void FramesAreMadeAndCutAlike()
    {
        Assert.Equal("0400EC13", Convert.ToHexString(Encoder.Encode(5100, [])));
        Assert.Equal("07008F13010203", Convert.ToHexString(Encoder.Encode(5007, [1, 2, 3])));
        Assert.Throws<ArgumentException>(() => Encoder.Encode(1, new byte[65532]));

        Receive(4, 0, 0xEC);
        Assert.Empty(_messages);
        Receive(0x13, 7, 0, 0x8F, 0x13, 1);
        Receive(2, 3, 5, 0);
        Assert.Equal(["5100:", "5007:010203"], _messages);
        Assert.Equal(2, _buffer.Length);

        byte[] large = Encoder.Encode(9, new byte[65531]);
        Receive([1, 0, 0xAA, .. large]);
        Assert.Equal("1:AA", _messages[2]);
        Assert.Equal(2 + 2 * 65531, _messages[3].Length);
        Assert.Equal(0, _buffer.Length);

        // Less than its own header: nothing after it can be trusted.
        Assert.Throws<InvalidDataException>(() => Receive(3, 0, 1, 0));
    }

    [Fact]
    public void IdOfAnAnswerIsReadFromWholeFramesOnly()
    {
        Assert.Equal(5100, Decoder.DecodeMessageType([4, 0, 0xEC, 0x13]));
        Assert.Equal(0, Decoder.DecodeMessageType([10, 0, 1, 0]));
        Assert.Equal(0, Decoder.DecodeMessageType([4, 0, 1]));
    }

    [Fact]
    public void ByteArrayReadsWhatItWrote()
    {
        using var bytes = new ByteArray();
        bytes.WriteShort(-2);
        bytes.WriteString("abcdef", 4);
        bytes.WriteString("ab", 4);
        bytes.ResetPosition();
        Assert.Equal(-2, bytes.ReadShort());
        Assert.Equal("abcd", bytes.ReadString(4));
        Assert.Equal("ab\0\0", bytes.ReadString(100));
        Assert.Equal(0, bytes.ReadInt());
        Assert.Equal("", bytes.ReadString(-1));

        bytes.ResetPosition();
        bytes.WriteMultiBytes([1, 0, 0]);
        Assert.Equal(3, bytes.Length);
        bytes.WriteUnsignedByte(0);
        bytes.ResetPosition();
        Assert.Equal(1, bytes.ReadInt());
        Assert.False(bytes.BytesAvailable);
    }
}
