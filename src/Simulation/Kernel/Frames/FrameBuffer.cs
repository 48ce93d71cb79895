using Protocol;

namespace Frame;

/// <summary>
/// A ring of logic frames that wait to be played. A frame's place follows from its index, so frames may arrive in any
/// order and gaps stay visible.
/// </summary>
public sealed class FrameBuffer(int size)
{
    private CsFrame?[] _buffer = new CsFrame?[size];
    private int _readIndex;
    private int _writeIndex;

    /// <summary>The highest index stored since the last <see cref="Clear"/>.</summary>
    public int MaxFrameIndex { get; set; }

    public int Capacity => _buffer.Length;

    /// <summary>Reading moves the play position there; writing replaces the frame that was read last.</summary>
    public CsFrame? this[int index]
    {
        get
        {
            if (index < 0)
                return null;
            _readIndex = index % _buffer.Length;
            return Peek(index);
        }
        set => _buffer[_readIndex] = value;
    }

    public CsFrame? Peek(int index)
    {
        if (index < 0)
            return null;
        CsFrame? frame = _buffer[index % _buffer.Length];
        return frame?.Index == index ? frame : null;
    }

    public void Add(IList<CsFrame> frames)
    {
        CheckFreeSpace(frames.Count);
        for (int i = 0; i < frames.Count; i++)
            AddFrame(frames[i]);
    }

    public void Add(CsFrame frame)
    {
        CheckFreeSpace(1);
        AddFrame(frame);
    }

    private void AddFrame(CsFrame frame)
    {
        if (frame.Index is < 0 or > FrameTimeline.LongestBattle)
        {
            Log.Warning("FrameBuffer drops a frame with the index " + frame.Index);
            return;
        }
        int slot = frame.Index % _buffer.Length;
        _buffer[slot] = frame;
        if (frame.Index > MaxFrameIndex)
        {
            MaxFrameIndex = frame.Index;
            _writeIndex = slot;
        }
    }

    /// <summary>Grows when the way from the play position to the newest frame leaves no room for more.</summary>
    public void CheckFreeSpace(int need)
    {
        int used = _writeIndex - _readIndex;
        if (used < 0)
            used += _buffer.Length;
        if (used + need < _buffer.Length)
            return;

        int size = 2 * _buffer.Length;
        while (size < used + need)
            size += _buffer.Length;
        Log.Warning($"FrameBuffer's size overflow, it will extend size, used room {used} need size: {need} new size: {size}");
        Extend(size, used);
    }

    private void Extend(int size, int used)
    {
        var buffer = new CsFrame?[size];
        foreach (CsFrame? frame in _buffer)
        {
            if (frame != null)
                buffer[frame.Index % size] = frame;
        }
        _buffer = buffer;
        // The frame that was read last has been played and is gone: its place follows from the newest one.
        _writeIndex = MaxFrameIndex % size;
        _readIndex = int.Max(0, MaxFrameIndex - used) % size;
    }

    public void Clear()
    {
        _readIndex = _writeIndex = MaxFrameIndex = 0;
        Array.Clear(_buffer);
    }
}
