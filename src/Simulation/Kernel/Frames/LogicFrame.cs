using Protocol;

namespace Frame;

/// <summary>
/// The lockstep player: it plays the battle's frames strictly by index, paces them, and catches up when they have piled
/// up. The battle server, the local frame server and replays all feed it.
/// </summary>
public sealed partial class LogicFrame
{
    /// <summary>Waiting frames from which on the views are skipped.</summary>
    public const int SyncImmediatelyThreshold = 50;

    /// <summary>Milliseconds that one run without views may take.</summary>
    public const int ANR = 3000;

    private const float Slack = 0.01f;

    // Single precision converted: not the nearest fixed-point values, and every client steps by these.
    public static readonly fix InterpolatedTime = 0.05f;
    public static fix FrameIntervalF { get; private set; } = 0.1f;

    public static int FrameIntervalMS { get; private set; } = 100;
    public static float FrameInterval { get; private set; } = 0.1f;

    /// <summary>In units of 100 ns.</summary>
    public static int FrameIntervalTick { get; private set; } = 1_000_000;

    public static int FramePerSecond { get; private set; } = 10;

    private readonly GameFacade _gameFacade;
    private readonly LogicFrameManager _manager = new();
    private GamepadProxy _gamepad = null!;
    private GameStateProxy _gameState = null!;
    private StageProxy _stageProxy = null!;
    private LoadingProxy _loadingProxy = null!;
    private FixRandom? _fixRandom;

    /// <summary>The raised time scale while a small backlog is caught up, else 0.</summary>
    private float _frameSpeed;

    private float _timeScale = 1f;
    private int _frameIndex;
    private bool _isStart;
    private bool _skipView;
    private float _frameInterval;

    /// <summary>The last frame that came from too far ahead to be believed.</summary>
    private int _leap;

    public LogicFrame(GameFacade gameFacade)
    {
        _gameFacade = gameFacade;
        Init();
    }

    /// <summary>Frames are made here and played as soon as they exist, not at the battle server's pace.</summary>
    public bool IsLocalMode { get; set; } = true;

    public bool IsReplay { get; set; }

    /// <summary>The local user only watches.</summary>
    public bool IsAudience { get; set; }

    /// <summary>Nobody here takes part: it is a recording, or a battle of others. Nothing in it becomes the player's own.</summary>
    public bool IsWatched => IsReplay || IsAudience;

    /// <summary>The scripts want every frame played without views.</summary>
    public bool DontRender { get; set; }

    /// <summary>How often a module asked for the generator.</summary>
    public int CallRandomTimes { get; set; }

    /// <summary>The frame played last.</summary>
    public CsFrame? Current { get; private set; }

    /// <summary>The next frame to play.</summary>
    public int FrameIndex => _frameIndex;

    /// <summary>The newest frame that has arrived.</summary>
    public int ServerFrame => _manager.Frames.MaxFrameIndex;

    public bool IsStart => _isStart;

    public WatchDog WatchDog { get; } = new();

    public LogicFrameManager Manager => _manager;

    public bool SkipView
    {
        get => _skipView;
        set
        {
            _skipView = value;
            HostLuaBridge.SkipView(value);
        }
    }

    public bool IsChasingFrame
    {
        get
        {
            if (!_isStart || _manager.Frames.Peek(_frameIndex) == null)
                return false;
            return (ServerFrame - _frameIndex > SyncImmediatelyThreshold && _skipView) || _frameSpeed != 0f;
        }
    }

    public FixRandom Random
    {
        get
        {
            CallRandomTimes++;
            return _fixRandom ??= new(0);
        }
    }

    public static int GetCurrentFrameRate() => FramePerSecond;

    public static float GetCurrentFrameInterval() => FrameInterval;

    private void Init()
    {
        _gamepad = _gameFacade.RetrieveProxy<GamepadProxy>();
        _loadingProxy = _gameFacade.RetrieveProxy<LoadingProxy>();
        _gameState = _gameFacade.RetrieveProxy<GameStateProxy>();
        _stageProxy = _gameFacade.RetrieveProxy<StageProxy>();
        _missingFrameLoader = new(_gameFacade, MsgMissingFrameRes);
        RegisterNetMessage();
    }

    private void RegisterNetMessage()
    {
        MNetwork.Instance.RegisterMessage(CsFrameRes.Descriptor, CsMsgType.MsgFrameRes, message => MsgFrameRes((CsFrameRes)message));
        MNetwork.Instance.RegisterMessage(
            CsMissingFrameRes.Descriptor, CsMsgType.MsgMissingFrameRes, message => MsgMissingFrameRes((CsMissingFrameRes)message));
    }

    public void SetRandomSeed(int seed)
    {
        if (_fixRandom == null)
            _fixRandom = new(seed);
        else
            _fixRandom.Reinitialise(seed);
    }

    /// <summary>The start time isn't kept.</summary>
    public void Start(long time)
    {
        if (_isStart)
            return;
        _isStart = true;
        _frameIndex = 0;
    }

    /// <summary>Once a drawn frame, with its time.</summary>
    public void Update(float deltaTime)
    {
        if (!_isStart)
        {
            SyncToView(deltaTime);
            return;
        }
        // While frames are missing, and before the stage stands, no view time passes either.
        if (_isMissingFrame || !_stageProxy.IsReady)
            return;

        _frameInterval -= deltaTime;
        if ((IsLocalMode || IsReplay || _frameInterval <= Slack || _frameSpeed > 0f) && PlayLogicFrame())
        {
            _frameIndex++;
            _frameInterval = FrameInterval;
        }
        SyncToView(deltaTime);
    }

    /// <summary>
    /// Plays the frame that is due; true when the caller has to move on to the next. With many frames waiting it plays
    /// them back to back without views.
    /// </summary>
    public bool PlayLogicFrame()
    {
        long start = -1;
        while (_frameIndex <= ServerFrame)
        {
            CsFrame? frame = _manager.Frames[_frameIndex];
            if (frame == null)
            {
                MissingFrameRequest(_frameIndex);
                break;
            }
            _manager.Frames[_frameIndex] = null;
            EnterFrame(frame);
            bool isBehind = ServerFrame - _frameIndex >= SyncImmediatelyThreshold || DontRender;
            SkipView = isBehind;
            if (Current != frame)
                break; // the scripts have left the battle

            if (!isBehind)
            {
                AdaptSpeed();
                return true;
            }

            _frameIndex++;
            WatchDog.FeedDog();
            PassUnseen();

            long now = WallClock.Milliseconds;
            if (start < 0)
                start = now;
            else if (now - start >= ANR)
                break;
        }
        SkipView = false;
        return false;
    }

    /// <summary>Plays frames one after the other, however many they are, without views.</summary>
    public void PlayUnseen(IEnumerable<CsFrame> frames)
    {
        SkipView = true;
        foreach (CsFrame frame in frames)
        {
            if (!SkipView || !PlayUnseen(frame))
                break;
        }
        SkipView = false;
    }

    /// <summary>False when the scripts have left the battle meanwhile.</summary>
    private bool PlayUnseen(CsFrame frame)
    {
        EnterFrame(frame);
        if (Current != frame)
            return false;
        _frameIndex++;
        PassUnseen();
        return Current == frame;
    }

    // A busy main thread must not look like a dead connection, and the camera follows the frames that nobody sees.
    private void PassUnseen()
    {
        _loadingProxy.ResetPing();
        _gameFacade.DispatchEvent(MEventType.SyncCameraPosition);
        SyncToView(FrameIntervalF);
    }

    private void AdaptSpeed()
    {
        if (_frameIndex >= ServerFrame)
        {
            ResetFrameSpeed();
        }
        else if (!_gameState.IsFinished)
        {
            _frameSpeed = (float)FrameIntervalF / Config.TimePerFrame;
            Clock.TimeScale = _frameSpeed;
        }
    }

    public void ResetFrameSpeed()
    {
        if (_frameSpeed <= 0f)
            return;
        _frameSpeed = 0f;
        Clock.TimeScale = _timeScale;
    }

    public void EnterFrame(CsFrame frame)
    {
        Current = frame;
        _gameFacade.EnterFrame(FrameIntervalF, frame);
    }

    public void AddFrame(CsFrame frame) => _manager.Frames.Add(frame);

    public void SyncToView(float deltaTime)
    {
        Profiler.Enter(Profiler.SimulationStageEnum.Presentation);
        Scheduler.Instance.Update(deltaTime);
        Profiler.Leave();
    }

    private void MsgFrameRes(CsFrameRes message)
    {
        WatchDog.FeedDog();
        // Frames that come too early are asked for again once the stage stands.
        if (!_stageProxy.IsReady || message.Frames.Count == 0 || !IsBelieved(message.Frames))
            return;

        if (ServerFrame - _frameIndex <= 10)
            _gamepad.SendInputReq();

        int first = message.Frames[0].Index;
        if (_isMissingFrame)
            Log.Info($"MsgFrameRes when MissingFrame, server:{first} local: {_frameIndex}");
        _manager.Frames.Add(message.Frames);

        if (first == 0 && !_isStart)
            _gameState.GameStart(0);
        else if (first >= 2 && !_isStart)
            MissingFrameRequest(0);
        else if (_isMissingFrame && _manager.Frames.Peek(_frameIndex) != null)
            _isMissingFrame = false;
        else if (_isMissingFrame)
            MissingFrameRequest(_frameIndex);
    }

    // After a single wrong index this client would take itself to be behind for the rest of the battle. Whoever really is
    // behind, as after a sleep, hears it again with the next frames.
    private bool IsBelieved(RepeatedField<CsFrame> frames)
    {
        int newest = 0;
        for (int i = 0; i < frames.Count; i++)
            newest = int.Max(newest, frames[i].Index);
        int reach = SyncImmediatelyThreshold + frames.Count;
        bool isRepeated = newest != _leap && int.Abs(newest - _leap) <= reach;
        if (newest - ServerFrame <= reach || isRepeated)
            return true;
        _leap = newest;
        return false;
    }

    /// <summary>The frames waiting in the buffer are dropped, but for those that nobody would send again.</summary>
    public void SetFrameRate(int framesPerSecond)
    {
        if (framesPerSecond < 1)
        {
            Log.Error("帧率必须大于0，当前设置值：" + framesPerSecond);
            return;
        }
        // An interval is a whole number of milliseconds.
        if (framesPerSecond > 1000)
        {
            Log.Error("帧率不能大于1000，当前设置值：" + framesPerSecond);
            return;
        }
        if (framesPerSecond is < 5 or > 60)
            Log.Warning("帧率设置超出建议范围(5-60)，当前设置值：" + framesPerSecond);

        FrameIntervalMS = 1000 / framesPerSecond;
        FrameInterval = FrameIntervalMS / 1000f;
        FrameIntervalF = FrameInterval;
        FrameIntervalTick = FrameIntervalMS * 10000;
        FramePerSecond = framesPerSecond;
        FrameBuffer waiting = _manager.Frames;
        _manager.UpdateMaxFrame();
        if (_isStart && (IsLocalMode || IsReplay))
            Keep(waiting);
        Log.Info($"帧率已修改为：{framesPerSecond}FPS，帧间隔：{FrameInterval}秒，最大帧数：{LogicFrameManager.MaxFrame}");
    }

    // A skipped battle has its frames made ahead: without them it would stand still.
    private void Keep(FrameBuffer waiting)
    {
        for (int i = _frameIndex; i <= waiting.MaxFrameIndex; i++)
        {
            if (waiting.Peek(i) is { } frame)
                AddFrame(frame);
        }
    }

    public void SetTimeScale(float scale)
    {
        // A time that is no number would stay so for ever.
        if (scale < 0.1f || !float.IsFinite(scale))
        {
            Log.Error("不应该将游戏播放速度设置到0.1以下， 请求设置的值：" + scale);
            return;
        }
        _timeScale = scale;
        Clock.TimeScale = scale;
    }

    public delegate void InterpolatorStep(fix deltaTime, ref bool stop);

    /// <summary>Cuts a logic interval into smaller steps.</summary>
    public static void Interpolator(InterpolatorStep action)
    {
        bool stop = false;
        fix elapsed = InterpolatedTime;
        action(InterpolatedTime, ref stop);
        while (!stop && elapsed < FrameIntervalF)
        {
            fix step = elapsed + InterpolatedTime > FrameIntervalF ? FrameIntervalF - elapsed : InterpolatedTime;
            elapsed += InterpolatedTime;
            action(step, ref stop);
        }
    }

    /// <summary>The generator keeps its state until the next battle seeds it.</summary>
    public void Clear()
    {
        _manager.Clear();
        _frameSpeed = 0f;
        _timeScale = 1f;
        Clock.TimeScale = 1f;
        _frameIndex = _leap = 0;
        _isStart = _isMissingFrame = _skipView = IsAudience = IsReplay = false;
        _missingReqTime = 0;
        _frameInterval = 0f;
        _lastRequestFrame = -1;
        IsLocalMode = true;
        CallRandomTimes = 0;
        Current = null;
    }
}
