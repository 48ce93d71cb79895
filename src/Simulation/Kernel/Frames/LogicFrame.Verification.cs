using Protocol;

namespace Frame;

// A finished battle can be verified: its frames, played again from its enter response, must end the same.
public sealed partial class LogicFrame
{
    private readonly CsVerification _csVerification = new();

    public void ResetVerification(CsPworldEnterRes enterResponse)
    {
        _stageProxy.ExitStage();
        _stageProxy.MsgPWorldEnterRes(enterResponse);
        _stageProxy.EnterStage();
        _gameState.GameStart(0);
    }

    /// <summary>Plays one frame; none when it isn't the next.</summary>
    public CsVerification? VerifyOneStep(CsFrame frame)
    {
        if (frame.Index != _frameIndex)
        {
            Log.Info("VerifyOneStep: frame index of Verification is different from frame index of Input, "
                + $"Input: {frame.Index} Verification:{_frameIndex}");
            return null;
        }
        EnterFrame(frame);
        FillVerification();
        _frameIndex++;
        return _csVerification;
    }

    /// <summary>Plays a whole timeline, or empty frames until the battle ends by itself. The record is always the same object.</summary>
    public CsVerification VerifyAll(IReadOnlyList<CsFrame> frames)
    {
        while (frames.Count == 0 || _frameIndex < frames.Count)
        {
            EnterFrame(frames.Count == 0 ? new() { Index = _frameIndex } : frames[_frameIndex]);
            if (_gameState.IsFinished || _frameIndex == frames.Count - 1)
                break;
            _frameIndex++;
        }
        FillVerification();
        return _csVerification;
    }

    private void FillVerification()
    {
        _csVerification.IsFinished = _gameState.IsFinished;
        _csVerification.FrameIndex = _frameIndex;
        _csVerification.Req = null;
        _csVerification.State.Clear();
        if (!_gameState.IsFinished)
            return;
        _csVerification.Req = _stageProxy.DungeonResult;
        _stageProxy.FillPlayerState(_csVerification.State);
        _stageProxy.PrintPlayerState();
    }
}
