using Protocol;

namespace CSCommon.Rogue;

public interface IFrameUpdateable
{
    /// <summary>Once a logic frame.</summary>
    void EnterFrame(fix deltaTime, CsFrame frame);
}
