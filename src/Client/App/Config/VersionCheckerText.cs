namespace ClientOnly.App;

/// <summary>The texts of the start-up, before the game's own texts are there: Chinese, English for every other language.</summary>
public static class VersionCheckerText
{
    public static string TipsTitle => Choose("温馨提示", "Tip");
    public static string Yes => Choose("确定", "Confirm");
    public static string No => Choose("退出", "Leave");
    public static string Retry => Choose("重试", "Retry");
    public static string TipsInit => Choose("正在检测更新。。。", "Searching for updates...");
    public static string TipsEnterGame => Choose("正在为您创建游戏世界。。。", "Creating game world...");
    public static string TipsBytesLoaded =>
        Choose("正在下载：{0:F}MB/{1:F}MB    {2:F}{3}/S", "Downloading: {0:F}MB/{1:F}MB {2:F} {3}/S");
    public static string TipsLocal => Choose("本地版本：{0}", "Local Version: {0}");
    public static string TipsRemote => Choose("最新版本：{0}", "Latest Version: {0}");
    public static string TipsNet => Choose("未检测到可用的网络，是否重试？", "No network connection detected. Try again?");
    public static string TipsFail => Choose("网络异常，是否重试？", "Connection error, try again?");
    public static string TipsIncomplete =>
        Choose("服务器上的更新不完整，请稍后重试", "The update on the server is incomplete. Please try again later.");
    public static string TipsReadOnly => Choose(
        "无法保存更新，请检查文件夹内的权限：\n{0}", "The update can't be saved. Please check the permissions in this folder:\n{0}");
    public static string DiskFull => Choose("存储空间不足，清理空间后重试", "Insufficient storage, please clear some space and try again.");
    public static string DiskFullWithSize =>
        Choose("存储空间不足，请保留{0:F}MB剩余空间", "Insufficient storage, please clear {0:F}MB of space.");
    public static string TipsMainVersion => Choose(
        "游戏版本过低，是否下载新版本？({0:F}MB，已复制下载链接)",
        "The game version is too low, do you want to upgrade to the latest version? ({0:F}MB)");
    public static string TipsSubVersion => Choose(
        "游戏世界更新啦，是否下载新内容？({0:F}MB)",
        "The game has been updated, do you want to download the new content? ({0:F}MB)");
    public static string TipsUnpack => Choose(
        "新版本已下载，请解压后启动：\n{0}", "The new version is here. Please unpack this file and start the game in it:\n{0}");
    public static string TipsInstall =>
        Choose("请从本游戏获取来源重新获取最新安装包", "Please re-downloaded the latest APK from where you got this game.");
    public static string TipsOpenNotification => Choose(
        "请打开\"通知与状态栏\"查看下载进度", "Please open \"Notifications and Status Bar\" to view download progress");
    public static string BackgroundDownload => Choose("后台下载", "Backend Download");
    public static string NeedRestart => Choose("请重启应用", "Please restart the app");
    public static string DllLoadError => Choose("代码加载失败", "Failed to load code");

    /// <summary>Has no English form.</summary>
    public static string TipsLaunchFail => "启动失败,进度{0}/{1}，是否重试？";

    private static string Choose(string chinese, string english) => LanguageConfig.Current == "CHS" ? chinese : english;
}
