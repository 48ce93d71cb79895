namespace Frame;

/// <summary>Owns the frame buffer; its room follows the frame rate.</summary>
public sealed class LogicFrameManager
{
    private const int Seconds = 61;

    public LogicFrameManager() => ReinitializeFrameBuffer();

    public static int MaxFrame { get; private set; } = LogicFrame.FramePerSecond * Seconds;

    public FrameBuffer Frames { get; set; } = null!;

    public static int GetMaxFrame() => MaxFrame;

    public void Clear() => Frames.Clear();

    public void UpdateMaxFrame()
    {
        MaxFrame = LogicFrame.FramePerSecond * Seconds;
        ReinitializeFrameBuffer();
    }

    public void ReinitializeFrameBuffer() => Frames = new(MaxFrame);
}
