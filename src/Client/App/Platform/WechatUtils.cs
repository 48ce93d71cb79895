/*
 * Keeps the messenger's functions callable for scripts while no messenger is there. Only two of
 * them do work: SetMiniGameRuntimePlatform notes where the scripts say they run, and
 * GetUITopLeftCorner works out a panel's place on the screen. The others have empty bodies or
 * return a fixed value, and callbacks given to them are never invoked, so a script must not wait
 * for one.
 */
using System.Numerics;

/// <summary>
/// What scripts ask of the messenger that can run the game as a small program inside itself. Here no messenger does: the
/// functions that need one do nothing, and answer with nothing.
/// </summary>
public static class WechatUtils
{
    /// <summary>
    /// The scope names are plain texts for scripts to pass on; GetPrivilege takes one and ignores
    /// it.
    /// </summary>
    public const string ScopeUserInfo = "scope.userInfo";
    public const string ScopeUserFuzzyLocation = "scope.userFuzzyLocation";
    public const string ScopeWerun = "scope.werun";
    public const string ScopeWritePhotosAlbum = "scope.writePhotosAlbum";
    public const string ScopeWxFriendInteraction = "scope.WxFriendInteraction";
    public const string ScopeGameClubData = "scope.gameClubData";

    private const string Preference = "MiniGamePlatform";

    /// <summary>The messenger runs on a desktop, with a mouse.</summary>
    public static bool IsWxPC { get; set; }

    public static bool m_PrivacySetting { get; set; }

    /// <summary>The scripts tell where the messenger runs: "android", "ios" or a desktop's name.</summary>
    public static void SetMiniGameRuntimePlatform(string platform)
    {
        Log.Info("SetMiniGameRuntimePlatform:" + platform);
        // The match is exact, case included: "windows" raises the flag, "ios" leaves it as it was.
        if (platform is not ("android" or "ios"))
            IsWxPC = true;
        Preferences.SetString(Preference, "wx_" + platform);
    }

    /// <summary>In pixels of the window, y upwards.</summary>
    public static Vector2 GetUITopLeftCorner(RectTransform panel)
    {
        // The canvas is needed for its camera, without which world places can't be turned into
        // pixels; a panel outside one gets (0, 0) and an error in the log.
        if (panel.SceneObject.GetComponentInParent<Canvas>() is not { } canvas)
        {
            Log.Error("UI element is not under a canvas.");
            return Vector2.Zero;
        }
        Span<Vector3> corners = stackalloc Vector3[4];
        panel.GetWorldCorners(corners);
        // Starts at the far ends, so that the first corner replaces both values.
        var corner = new Vector2(float.PositiveInfinity, float.NegativeInfinity);
        foreach (Vector3 place in corners)
        {
            Vector2 point = RectGeometry.WorldToScreen(canvas.EventCamera, place);
            // Left and top are sought separately. Corners at (10, 20), (10, 80), (110, 80) and
            // (110, 20) give (10, 80); for a turned panel the result is the corner of the box
            // around it, which need not be a corner of the panel.
            corner = new(Math.Min(corner.X, point.X), Math.Max(corner.Y, point.Y));
        }
        return corner;
    }

    /// <summary>
    /// The callback stays uncalled, with neither a result nor an error.
    /// </summary>
    public static void GetPrivacySetting(ScriptFunction? callback)
    {
    }

    public static void ShowPrivacyWindow(Action<bool>? callback)
    {
    }

    public static void GetPrivilege(string scope, ScriptFunction? callback)
    {
    }

    public static void GetUserInfo(ScriptFunction? callback)
    {
    }

    public static void CreateUserInfoButton(RectTransform? area, ScriptFunction? callback)
    {
    }

    public static void DestroyWXUserInfoButton()
    {
    }

    public static void SetSystemInfoSync()
    {
    }

    /// <summary>
    /// Nothing is kept by the storage functions here, and Preferences aren't touched; those of
    /// CrossPlatformAPI do store.
    /// </summary>
    public static void StorageSetIntSync(string key, int value)
    {
    }

    /// <summary>
    /// Answers 0 whatever the caller gives as absent; the string and float forms likewise answer ""
    /// and 0.
    /// </summary>
    public static int StorageGetIntSync(string key, int absent) => 0;

    public static void StorageSetStringSync(string key, string value)
    {
    }

    public static string StorageGetStringSync(string key, string absent) => "";

    public static void StorageSetFloatSync(string key, float value)
    {
    }

    public static float StorageGetFloatSync(string key, float absent) => 0f;

    public static void StorageDeleteAllSync()
    {
    }

    public static void StorageDeleteKeySync(string key)
    {
    }

    public static bool StorageHasKeySync(string key) => false;

    public static void CreateGameClub(RectTransform? area, ScriptFunction? callback, string link)
    {
    }

    public static void CreateGameClubWechat(RectTransform? area, ScriptFunction? callback, string link)
    {
    }

    public static void CreateGameClubAliPay(RectTransform? area, ScriptFunction? callback, string link)
    {
    }

    public static void DestroyGameClub()
    {
    }

    public static void CleanFileCache()
    {
    }

    public static void GetAppBaseInfo()
    {
    }

    public static void GetMiniGameVersion()
    {
    }

    public static string GetSdkVersion() => "";
}
