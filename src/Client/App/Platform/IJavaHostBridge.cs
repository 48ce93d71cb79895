namespace Assets.Scripts.Platform;

/// <summary>Where the phone's own side begins: its class with the functions that the game calls. Its answers come to <see cref="PlatformReceiver"/>.</summary>
public interface IJavaHostBridge
{
    /// <summary>The answer is none for a function that has none.</summary>
    object? CallStatic(string function, params object[] arguments);
}
