/// <summary>
/// Figures of the running client, for the overlay and the scripts, and two judgements of the frame rate that the effects
/// ask for. Each reading of a judgement also moves its clock.
/// </summary>
public static class Performance
{
    private const int LowFPS = 20;
    private const int LowFPSOfHighMode = 49;
    private const float ProtectionDelay = 2f;
    private const float AfterEffectDelay = 5f;

    // What the scripts put here is shown.
    public static long Seed;
    public static string? DungeonId;
    public static int DungeonType;
    public static int Revision;
    public static int FrameCount;
    public static bool IsLowEndDevice;

    /// <summary>Milliseconds to the battle server and back; -1 when it doesn't answer.</summary>
    public static int Ping;

    public static int IcmpPing;

    public static int FPS = 60;

    /// <summary>The judgements hold only during battles.</summary>
    public static bool AutoQualitySettings;

    private static int _netUsage;
    private static bool _showPerformance;
    private static float _lastFPS15Time, _lastLowFPSTime;
    private static bool _holdLowFPS;

    /// <summary>Shows and hides the overlay, when there is one.</summary>
    public static Action<bool>? Overlay { get; set; }

    /// <summary>Bytes that went over the battle's and the game's connections.</summary>
    public static int NetUsage => Volatile.Read(ref _netUsage);

    public static bool ShowPerformance
    {
        get => _showPerformance;
        set
        {
            _showPerformance = value;
            Overlay?.Invoke(value);
        }
    }

    /// <summary>What the second ping measures.</summary>
    public static string IcmpPingHost => CSCommon.Network.IcmpPing.Host;

    public static string IcmpPingIp => CSCommon.Network.IcmpPing.Ip;

    public static bool IsLocalMode => HostLuaBridge.Facade!.LogicFrame.IsLocalMode;

    /// <summary>More than two seconds of at most 20 frames: effects that nobody needs are left out.</summary>
    public static bool IsFPSProtection
    {
        get
        {
            if (!AutoQualitySettings)
                return false;
            if (FPS > LowFPS || _lastFPS15Time == 0f)
            {
                _lastFPS15Time = Clock.UnscaledTime;
                return false;
            }
            return Clock.UnscaledTime - _lastFPS15Time > ProtectionDelay;
        }
    }

    /// <summary>More than five seconds of few frames: effects over the whole screen stay off until it runs well again.</summary>
    public static bool IsDisableAfterEffect
    {
        get
        {
            if (!AutoQualitySettings)
                return false;
            bool low = FPS < LowFPS || (Config.HighFPSMode && FPS <= LowFPSOfHighMode);
            if (!low || _lastLowFPSTime == 0f)
                _lastLowFPSTime = Clock.UnscaledTime;
            else if (Clock.UnscaledTime - _lastLowFPSTime > AfterEffectDelay)
                _holdLowFPS = true;
            _holdLowFPS &= low;
            return _holdLowFPS;
        }
    }

    /// <summary>From any thread.</summary>
    public static void AddNetUsage(int bytes) => Interlocked.Add(ref _netUsage, bytes);

    public static void Clear()
    {
        _lastFPS15Time = _lastLowFPSTime = 0f;
        _holdLowFPS = false;
    }
}
