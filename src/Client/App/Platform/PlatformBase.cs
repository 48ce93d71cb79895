namespace Assets.Scripts.Platform;

/// <summary>
/// What the system around the game offers. A desktop has nobody to log in with, to pay or to show adverts, so those calls
/// answer as a device without such services does. Others derive from it.
/// </summary>
public class PlatformBase
{
    /// <summary>The account's login key, which its owner alone may read.</summary>
    protected const string AutoLoginKey = "LoginConst.AutoLoginKey";

    /// <summary>Takes the messages that nobody else has taken.</summary>
    public static Action<string>? FallbackMsgReceiver { get; set; }

    /// <summary>The program must be started again when its window has closed.</summary>
    public static bool IsRestarting { get; private set; }

    /// <summary>Puts a picture from a folder of the game's among the user's own.</summary>
    public virtual void SaveJpg(string fileName, string path)
    {
        try
        {
            string target = SafeFile.PathInside(AppPaths.Pictures, fileName) ?? throw new IOException("no name for a picture: " + fileName);
            File.Copy(Path.Combine(path, fileName), target, overwrite: true);
            Log.Info("Saved " + target);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("The picture can't be saved: " + error.Message);
        }
    }

    public virtual void RestartApp()
    {
        IsRestarting = true;
        Ombrel.Engine.Platform.Window.Close();
    }

    /// <summary>Shows the package in its folder: the player unpacks it where he likes.</summary>
    public virtual void InstallApp(string path) => Device.ShowFile(path);

    public virtual void Vibrate(float duration, float amplitude)
    {
    }

    public virtual void ChannelSdkInit()
    {
    }

    public virtual void ChannelLogin()
    {
    }

    public virtual void PayItem(string argument)
    {
    }

    /// <summary>By the browser.</summary>
    public virtual void Download(string url) => Device.OpenAddress(url);

    /// <summary>In bytes, where downloads go; as much as can be told when nobody knows.</summary>
    public virtual long GetFreeSpace()
    {
        try
        {
            return new DriveInfo(AppPaths.Persistent).AvailableFreeSpace;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Warning("The free space can't be told: " + error.Message);
            return long.MaxValue;
        }
    }

    public virtual void CallFunWithArg(string name, string argument)
    {
        switch (name)
        {
            case "ChannelLogin":
                Answer("GetUserId", "ChannelNone");
                break;
            case "ShowAd":
                Answer("AdReward", "true");
                break;
            case CrossPlatformAPI.QuerySKDInit:
                CrossPlatformAPI.FireSKDInit();
                break;
        }
    }

    public virtual string? CallActionWithArg(string name, string argument) => null;

    /// <summary>A message of the system's side. Its text is never logged: logins arrive this way.</summary>
    public virtual void MsgReceiver(string text) => FallbackMsgReceiver?.Invoke(text);

    public virtual void StorageSetIntSync(string key, int value) => Preferences.SetInt(key, value);

    public virtual int StorageGetIntSync(string key, int absent) => Preferences.GetInt(key, absent);

    public virtual void StorageSetStringSync(string key, string value) =>
        Preferences.SetString(key, key == AutoLoginKey ? SecretText.Protect(value) : value);

    public virtual string StorageGetStringSync(string key, string absent)
    {
        string value = Preferences.GetString(key, absent);
        return key == AutoLoginKey && Preferences.Has(key) ? SecretText.Read(value) ?? absent : value;
    }

    public virtual void StorageSetFloatSync(string key, float value) => Preferences.SetFloat(key, value);

    public virtual float StorageGetFloatSync(string key, float absent) => Preferences.GetFloat(key, absent);

    public virtual void StorageDeleteAllSync() => Preferences.DeleteAll();

    public virtual void StorageDeleteKeySync(string key) => Preferences.Delete(key);

    public virtual bool StorageHasKeySync(string key) => Preferences.Has(key);

    private static void Answer(string name, string argument) =>
        FallbackMsgReceiver?.Invoke(Json.Write(new MsgParam { fName = name, fArg = argument }));

    public sealed class MsgParam
    {
        public string fName = "";
        public string fArg = "";
    }
}
