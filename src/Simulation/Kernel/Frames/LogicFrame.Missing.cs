using Protocol;

namespace Frame;

// A lockstep client can't skip a frame: what hasn't arrived is asked for again, on the battle channel and over HTTP.
public sealed partial class LogicFrame
{
    private const int SameRequestPause = 500;

    private readonly CsMissingFrameReq _csMissingFrameReq = new();
    private MissingFrameLoader _missingFrameLoader = null!;
    private bool _isMissingFrame;
    private long _missingReqTime;
    private int _lastRequestFrame = -1;

    public void SetMissingFrameHost(string? host) => _missingFrameLoader.SetHost(host);

    /// <summary>Still waits for exactly this frame.</summary>
    public bool IsMissingFrame(int frame) =>
        _isMissingFrame && frame == _frameIndex && _manager.Frames.Peek(frame) == null;

    public void MissingFrameRequest(int start)
    {
        ResetFrameSpeed();
        if (!MNetwork.Instance.IsConnected(MNetwork.NetChannel.BattleField) || _frameIndex >= ServerFrame)
            return;
        long now = WallClock.Milliseconds;
        if (start == _lastRequestFrame && now - _missingReqTime < SameRequestPause)
            return;

        _missingReqTime = now;
        _isMissingFrame = true;
        _lastRequestFrame = start;
        Log.Info("Missing frames, start: " + start);
        _csMissingFrameReq.StartFrame = start;
        MNetwork.Instance.SendMessage(MNetwork.NetChannel.BattleField, CsMsgType.MsgMissingFrameReq, _csMissingFrameReq);
        WatchDog.WaitSpecificFood(start);
        _missingFrameLoader.Request(start);
    }

    /// <summary>Frames come by a new connection from now on. What the last one still owed is lost, and asked for again.</summary>
    public void Resume()
    {
        WatchDog.Forgive();
        _lastRequestFrame = -1;
        if (_isMissingFrame)
            MissingFrameRequest(_frameIndex);
    }

    private void MsgMissingFrameRes(CsMissingFrameRes message)
    {
        if (message.Frames.Count == 0)
            return;
        int first = message.Frames[0].Index;
        Log.Info($"MsgMissingFrameRes server:{message.CurrentFrame} start: {first} end:{message.Frames[^1].Index} local: {_frameIndex}");
        WatchDog.FeedSpecificFood(first);

        // An answer to an older request leaves the present one open.
        if (!_stageProxy.IsReady || first != _frameIndex || !FrameTimeline.Rises(message.Frames, first))
            return;
        if (_manager.Frames.Peek(_frameIndex) == null)
        {
            SkipView = true;
            if (SkipView) // else the scripts have left the battle upon it
                TakeMissingFrames(message);
            SkipView = false;
        }
        _isMissingFrame = false;
    }

    // Frames far behind the server are played at once, the others wait for the normal play.
    private void TakeMissingFrames(CsMissingFrameRes message)
    {
        long start = WallClock.Milliseconds;
        int counter = _frameIndex;
        for (int next = 0; next < message.Frames.Count; counter++)
        {
            WatchDog.FeedDog();
            CsFrame frame = message.Frames[next];
            if (frame.Index == counter)
                next++;
            else
                frame = new() { Index = counter };

            if (counter == 0 && !_isStart)
                _gameState.GameStart(message.CurrentFrame * FrameIntervalTick);
            if (message.CurrentFrame - counter >= SyncImmediatelyThreshold || DontRender)
            {
                if (!PlayUnseen(frame))
                    return;
            }
            else
            {
                _manager.Frames.Add(frame);
            }
            if (WallClock.Milliseconds - start >= ANR)
                return;
        }
    }
}
