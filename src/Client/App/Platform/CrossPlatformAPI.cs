/*
 * Gives the game and its scripts one static door to the system around them. Calls are handed
 * unchanged to the current platformPlugins, except GetEmulator and TrackEvent, which are settled
 * here. Readiness is a round trip: RegisterSDKInit keeps a callback and sends a named query, and
 * the answer comes back through FireSKDInit, either straight from PlatformBase or later from
 * PlatformReceiver.
 */
namespace Assets.Scripts.Platform;

/// <summary>What the game and its scripts ask of the system around them.</summary>
public static class CrossPlatformAPI
{
    /// <summary>The named call that asks whether the system's side is ready.</summary>
    public const string QuerySKDInit = "QuerySKDInit";

    /// <summary>Waits for the system's side to be ready.</summary>
    public static Action? SdkInitCallBack { get; set; }

    /// <summary>
    /// Starts as the plain PlatformBase, so calls work before anything is assigned. It is read anew
    /// at each call, so a replacement takes effect from the next one.
    /// </summary>
    public static PlatformBase platformPlugins { get; set; } = new();

    public static void InstallApp(string path) => platformPlugins.InstallApp(path);

    public static void SaveJpg(string fileName, string path) => platformPlugins.SaveJpg(fileName, path);

    public static void Vibrate(float duration, float amplitude) => platformPlugins.Vibrate(duration, amplitude);

    public static void RestartApp() => platformPlugins.RestartApp();

    public static void Download(string url) => platformPlugins.Download(url);

    /// <summary>
    /// In bytes; long.MaxValue stands for an unknown amount, so a comparison with a needed size
    /// then passes.
    /// </summary>
    public static long GetFreeSpace() => platformPlugins.GetFreeSpace();

    public static bool GetEmulator() => false;

    public static void CallFunWithArg(string name, string argument) => platformPlugins.CallFunWithArg(name, argument);

    public static string? CallActionWithArg(string name, string argument) => platformPlugins.CallActionWithArg(name, argument);

    public static void ChannelSdkInit() => platformPlugins.ChannelSdkInit();

    public static void MsgReceiver(string text) => platformPlugins.MsgReceiver(text);

    /// <summary>Calls back once when the system's side is ready; a later caller replaces an earlier one.</summary>
    public static void RegisterSDKInit(Action callback)
    {
        // Kept before the query is sent, because PlatformBase answers inside that very call; in
        // the other order the answer would find no callback.
        SdkInitCallBack = callback;
        CallFunWithArg(QuerySKDInit, "");
    }

    public static void FireSKDInit()
    {
        Log.Info(SdkInitCallBack != null ? "Fire succ" : "SdkInitCallBack == null");
        // Taken out and cleared before it runs: a second ready signal then calls nothing, and a
        // callback that registers a new one doesn't have it wiped out afterwards.
        Action? callback = SdkInitCallBack;
        SdkInitCallBack = null;
        callback?.Invoke();
    }

    /// <summary>The game's events are told to nobody.</summary>
    public static void TrackEvent(string name, string data)
    {
    }

    public static void StorageSetIntSync(string key, int value) => platformPlugins.StorageSetIntSync(key, value);

    public static int StorageGetIntSync(string key, int absent) => platformPlugins.StorageGetIntSync(key, absent);

    /// <summary>
    /// PlatformBase encrypts the value under its login key and StorageGetStringSync decrypts it, so
    /// that entry has to be read through this pair and not from Preferences directly.
    /// </summary>
    public static void StorageSetStringSync(string key, string value) => platformPlugins.StorageSetStringSync(key, value);

    public static string StorageGetStringSync(string key, string absent) => platformPlugins.StorageGetStringSync(key, absent);

    public static void StorageSetFloatSync(string key, float value) => platformPlugins.StorageSetFloatSync(key, value);

    public static float StorageGetFloatSync(string key, float absent) => platformPlugins.StorageGetFloatSync(key, absent);

    public static void StorageDeleteAllSync() => platformPlugins.StorageDeleteAllSync();

    public static void StorageDeleteKeySync(string key) => platformPlugins.StorageDeleteKeySync(key);

    public static bool StorageHasKeySync(string key) => platformPlugins.StorageHasKeySync(key);
}
