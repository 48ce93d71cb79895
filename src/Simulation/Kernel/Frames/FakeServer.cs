using Protocol;

namespace Frame;

/// <summary>
/// Stands in for the battle server where the client simulates alone: one frame a logic interval from the local player's
/// input. The frames with input are kept, so that the whole battle can be uploaded.
/// </summary>
public sealed class FakeServer(GameFacade gameFacade)
{
    private const float StuckCheckInterval = 3f;
    private const float NetworkCheckInterval = 1f;

    private readonly GameStateProxy _gameState = gameFacade.RetrieveProxy<GameStateProxy>();
    private readonly GamepadProxy _gamepadProxy = gameFacade.RetrieveProxy<GamepadProxy>();
    private readonly StageProxy _stageProxy = gameFacade.RetrieveProxy<StageProxy>();
    private readonly CsInput _input = new();
    private readonly List<CsFrame> _compressedFrames = [];
    private fix _elapse;
    private int _frameIndex;
    private bool _isStart;
    private uint _playerId;
    private bool _isLostConnection;
    private long _lostConnectionTime;
    private bool _hasInput;
    private int _lastFrameIndex = -1;

    /// <summary>The first frame and every frame with input.</summary>
    public IReadOnlyList<CsFrame> CompressedFrames => _compressedFrames;

    /// <summary>The short form of the battle up to the frame played last; frames made ahead for a skipped battle stay out.</summary>
    public CsFrameRes PlayedFrames(CsFrame last)
    {
        var played = new CsFrameRes();
        foreach (CsFrame frame in _compressedFrames)
        {
            if (frame.Index < last.Index)
                played.Frames.Add(frame);
        }
        played.Frames.Add(last);
        return played;
    }

    public void Start(uint playerId)
    {
        _isStart = true;
        _frameIndex = 0;
        _playerId = playerId;
        _lastFrameIndex = -1;
        // A whole interval, so that the first update makes the first frame.
        _elapse = LogicFrame.FrameIntervalF;
        Scheduler.NeverPause.RepeatCall(StuckCheckInterval, CheckState);
    }

    public void Stop()
    {
        _isStart = false;
        _isLostConnection = false;
        _lostConnectionTime = 0;
        _compressedFrames.Clear();
        // A battle that is skipped as it starts has its first frames made before anybody asks for input.
        ClearInput();
        _lastFrameIndex = -1;
        Scheduler.NeverPause.CancelCallback(CheckState);
    }

    /// <summary>Makes the frame that is due; waits while the player catches up.</summary>
    public void Update(float deltaTime)
    {
        if (!_isStart || gameFacade.LogicFrame.IsChasingFrame)
            return;
        _elapse += deltaTime;
        if (_elapse < LogicFrame.FrameIntervalF)
            return;
        _elapse -= LogicFrame.FrameIntervalF;
        ClearInput();
        _gamepadProxy.SendInputReq();
        EnterFrame();
    }

    /// <summary>Adds an input to that of the next frame: the latest counts, but drags add up.</summary>
    public void Input(CsInput input)
    {
        _hasInput = true;
        _input.Radians = input.Radians;
        _input.JoyButton = input.JoyButton;
        _input.JoystickState = input.JoystickState;
        _input.TargetId = input.TargetId;
        _input.Directionx += input.Directionx;
        _input.Directiony += input.Directiony;
    }

    public void ClearInput()
    {
        _hasInput = false;
        _input.Radians = _input.JoyButton = _input.Directionx = _input.Directiony = 0;
        _input.JoystickState = CsJoystickState.NoInput;
        _input.TargetId = 0;
    }

    public void EnterFrame() => gameFacade.LogicFrame.AddFrame(MakeFrame());

    /// <summary>Goes on with a battle that was left: has as many frames played again, with the input that they had.</summary>
    public void CatchUp(CsFrameRes played, int count) => gameFacade.LogicFrame.PlayUnseen(MakeAgain(played, count));

    private IEnumerable<CsFrame> MakeAgain(CsFrameRes played, int count)
    {
        CsJoystickState stick = CsJoystickState.NoInput;
        for (int next = 0; _frameIndex < count;)
        {
            // What the scripts ask for meanwhile they have asked for before.
            _gamepadProxy.Manager.ClearInput();
            ClearInput();
            if (played.Frames[next].Index == _frameIndex)
                Input(played.Frames[next++].Players[0].Gaming.Input);
            if (_input.JoystickState != CsJoystickState.NoInput)
                stick = _input.JoystickState;
            yield return MakeFrame();
        }
        // Whoever held it has let go of it meanwhile.
        if (stick == CsJoystickState.Roll)
            _gamepadProxy.Manager.JoystickState = CsJoystickState.Stop;
    }

    private CsFrame MakeFrame()
    {
        var frame = new CsFrame { Index = _frameIndex };
        frame.Players.Add(new CsPworldPlayer { Uin = _playerId, Gaming = new() { Input = new(_input) } });
        if (_hasInput || _frameIndex == 0)
            _compressedFrames.Add(frame);
        _frameIndex++;
        return frame;
    }

    public void Pause()
    {
        if (_isStart && !_gameState.IsFinished)
            gameFacade.Pause = true;
    }

    /// <summary>Makes up for lost time: all its frames at once, up to the end of the stage.</summary>
    public void Resume(long pauseTime)
    {
        if (!_isStart || _gameState.IsFinished)
            return;
        gameFacade.Pause = false;
        if (_stageProxy.Mode.IsGuideStage)
            return;
        long frames = long.Min(GetStageTime(), pauseTime) / LogicFrame.FrameIntervalMS;
        for (long i = 0; i < frames; i++)
            EnterFrame();
    }

    /// <summary>The stage's time limit in milliseconds.</summary>
    public int GetStageTime() => fix.FloorToInt((_stageProxy.Mode.FightTime ?? _stageProxy.TotalTime) * 1000);

    public void Skip()
    {
        if (_stageProxy.AutoFight)
            Resume(GetStageTime());
        else
            Log.Error("不是自动战斗的场景怎么跳过战斗啊？");
    }

    /// <summary>Remembers when the game server was lost, and makes the missed frames when it is back.</summary>
    public bool IsLostConnection()
    {
        if (_gameState.IsFinished)
            return _isLostConnection;

        bool connected = MNetwork.Instance.IsConnected(MNetwork.NetChannel.Game);
        if (connected && _isLostConnection)
        {
            _isLostConnection = false;
            Scheduler.NeverPause.CancelCallback(CheckNetworkState);
            Resume(WallClock.Milliseconds - _lostConnectionTime);
        }
        else if (!connected && !_isLostConnection)
        {
            _isLostConnection = true;
            _lostConnectionTime = WallClock.Milliseconds;
            Scheduler.NeverPause.RepeatCall(NetworkCheckInterval, CheckNetworkState);
        }
        return _isLostConnection;
    }

    private void CheckNetworkState(float elapsed) => IsLostConnection();

    // Reports a battle that stands still, once a start.
    private void CheckState(float elapsed)
    {
        if (_gameState.IsFinished || !MNetwork.Instance.IsConnected(MNetwork.NetChannel.Game))
            return;
        LogicFrame player = gameFacade.LogicFrame;
        if (player.FrameIndex != _lastFrameIndex)
        {
            _lastFrameIndex = player.FrameIndex;
            return;
        }
        Scheduler.NeverPause.CancelCallback(CheckState);
        string info = $"frame:{_frameIndex} logicFrame:{_lastFrameIndex} net:{_isLostConnection} chasing:{player.IsChasingFrame} "
            + $"hasFrame:{player.Manager.Frames.Peek(_frameIndex) != null} maxFrame:{player.ServerFrame} "
            + $"skip:{player.SkipView} pause:{gameFacade.Pause}";
        Log.Info(info);
        HostLuaBridge.FrameStuck(info);
    }
}
