namespace ClientOnly.Map;

/// <summary>Notices when a battle's pictures are too much for the machine.</summary>
public sealed class FPSProtection
{
    private const float Patience = 5f;
    private const int LowRateOfHighFPS = 49;
    private const int LowRateOfHighQuality = 19;
    private const int LowRateOfMiddleQuality = 14;
    private const int SparingFPS = 30;

    private float _elapse;

    /// <summary>High quality, or the high frame rate, is too much.</summary>
    public bool IsHighHinted { get; private set; }

    /// <summary>Middle quality is too much.</summary>
    public bool IsMiddleHinted { get; private set; }

    public void EnterScene() => SetInStage(true);

    public void ExitScene() => SetInStage(false);

    private static void SetInStage(bool isInStage)
    {
        Config.IsInStage = isInStage;
        Config.FPS = Config.FPS; // the wanted rate holds again
    }

    public void Update(float deltaTime, bool skipView)
    {
        bool isWatching = !skipView && Clock.TimeScale >= 1f && Performance.AutoQualitySettings && !(IsHighHinted && IsMiddleHinted);
        if (isWatching && IsTooSlowForHigh())
            IsHighHinted |= HasLasted(deltaTime, IsHighHinted);
        else if (isWatching && Config.QualityLevel == Config.QualityLevelEnum.Middle && Performance.FPS <= LowRateOfMiddleQuality)
            IsMiddleHinted |= HasLasted(deltaTime, IsMiddleHinted);
        else
            _elapse = 0f;
    }

    private static bool IsTooSlowForHigh() =>
        (Config.QualityLevel == Config.QualityLevelEnum.High && Performance.FPS <= LowRateOfHighQuality)
        || (Config.HighFPSMode && Performance.FPS <= LowRateOfHighFPS);

    private bool HasLasted(float deltaTime, bool isHinted)
    {
        _elapse += deltaTime;
        if (_elapse < Patience || isHinted)
            return false;
        _elapse = 0f;
        return true;
    }

    /// <summary>Draws less often from now on.</summary>
    public void LowFPSHandler()
    {
        Config.FPS = SparingFPS;
        Config.HighFPSMode = false;
        HostLuaBridge.SetFps(SparingFPS);
        IsHighHinted = IsMiddleHinted = true;
    }
}
