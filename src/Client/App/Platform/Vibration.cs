namespace Assets.Scripts.Platform;

/// <summary>Short shocks that the player feels, on devices that can vibrate.</summary>
public static class Vibration
{
    /// <summary>The device's vibrator, which takes milliseconds and a strength from 0 to 255; desktops have none.</summary>
    public static Action<long, int>? Vibrator { get; set; }

    /// <param name="amplitude">From 0 to 1.</param>
    public static void Vibrate(long milliseconds, float amplitude) =>
        Vibrator?.Invoke(milliseconds, (int)(Math.Clamp(amplitude, 0f, 1f) * byte.MaxValue));
}
