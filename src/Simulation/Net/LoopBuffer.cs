namespace CSCommon.Network;

/// <summary>The bytes a channel has received and not yet cut into messages: a ring that doubles when it is full.</summary>
public sealed class LoopBuffer(int size)
{
    private byte[] _buffer = new byte[size];
    private int _start;
    private int _length;

    public int Length => _length;

    /// <summary>Counted from the oldest byte held.</summary>
    public byte this[int index] => _buffer[(_start + index) % _buffer.Length];

    public void Write(byte[] src, int size)
    {
        CheckSize(size);
        int end = (_start + _length) % _buffer.Length;
        int first = int.Min(size, _buffer.Length - end);
        Array.Copy(src, 0, _buffer, end, first);
        Array.Copy(src, first, _buffer, 0, size - first);
        _length += size;
    }

    private void CheckSize(int count)
    {
        while (_buffer.Length < count + _length)
        {
            byte[] larger = new byte[2 * _buffer.Length];
            Log.Warning("LoopBuffer size overflow, it will extend to double size : " + larger.Length);
            CopyTo(larger, _length);
            _buffer = larger;
            _start = 0;
        }
    }

    private void CopyTo(byte[] output, int count)
    {
        int first = int.Min(count, _buffer.Length - _start);
        Array.Copy(_buffer, _start, output, 0, first);
        Array.Copy(_buffer, 0, output, first, count - first);
    }

    public byte ReadByte()
    {
        if (_length == 0)
            throw new InvalidOperationException("buffer length is Zero");
        byte value = _buffer[_start];
        Skip(1);
        return value;
    }

    public void ReadBytes(byte[] output)
    {
        if (_length < output.Length)
            throw new InvalidOperationException("output buffer bigger than source buffer");
        CopyTo(output, output.Length);
        Skip(output.Length);
    }

    private void Skip(int count)
    {
        _start = (_start + count) % _buffer.Length;
        _length -= count;
    }

    public void Clear() => _start = _length = 0;
}
