using ClientOnly.Map;

namespace Ombrel.Client.Tests.View;

public sealed class FrameRateTests : IDisposable
{
    private readonly (Config.QualityLevelEnum Quality, bool HighFPS, int FPS, bool Auto) _before =
        (Config.QualityLevel, Config.HighFPSMode, Performance.FPS, Performance.AutoQualitySettings);

    public void Dispose() =>
        (Config.QualityLevel, Config.HighFPSMode, Performance.FPS, Performance.AutoQualitySettings) = _before;

    [Theory]
    [InlineData(Config.QualityLevelEnum.High, false, 19, true, false)]
    [InlineData(Config.QualityLevelEnum.High, false, 20, false, false)]
    [InlineData(Config.QualityLevelEnum.Middle, false, 15, false, false)]
    [InlineData(Config.QualityLevelEnum.Middle, false, 14, false, true)]
    [InlineData(Config.QualityLevelEnum.Low, false, 5, false, false)]
    [InlineData(Config.QualityLevelEnum.Low, true, 49, true, false)]
    [InlineData(Config.QualityLevelEnum.High, true, 50, false, false)]
    public void FiveSlowSecondsAreTooMany(Config.QualityLevelEnum quality, bool highFPS, int fps, bool high, bool middle)
    {
        (Config.QualityLevel, Config.HighFPSMode, Performance.FPS, Performance.AutoQualitySettings) = (quality, highFPS, fps, true);
        var watch = new FPSProtection();
        for (int i = 0; i < 3; i++)
        {
            watch.Update(3f, false);
            watch.Update(0.1f, true); // a frame without a picture begins the count anew
        }
        Assert.False(watch.IsHighHinted || watch.IsMiddleHinted);
        watch.Update(3f, false);
        watch.Update(3f, false);
        Assert.Equal((high, middle), (watch.IsHighHinted, watch.IsMiddleHinted));
    }
}
