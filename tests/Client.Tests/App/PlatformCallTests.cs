using System.Numerics;
using Assets.Scripts.Platform;

namespace Ombrel.Client.Tests.App;

public sealed class PlatformCallTests : IDisposable
{
    private const string LoginKey = "LoginConst.AutoLoginKey";

    private readonly string _root = Directory.CreateTempSubdirectory("platform").FullName;
    private readonly PlatformBase _usual = CrossPlatformAPI.platformPlugins;
    private readonly Phone _phone = new();

    public PlatformCallTests()
    {
        AppPaths.Redirect(_root);
        Preferences.DeleteAll();
    }

    public void Dispose()
    {
        Preferences.DeleteAll();
        PlatformBase.FallbackMsgReceiver = null;
        CrossPlatformAPI.platformPlugins = _usual;
        AppPaths.Redirect(null);
        Directory.Delete(_root, recursive: true);
    }

    [Fact]
    public void EachCallReachesThePhonesSideUnderItsName()
    {
        CrossPlatformAPI.platformPlugins = new PlatformAndroid(() => _phone);
        CrossPlatformAPI.RestartApp();
        CrossPlatformAPI.InstallApp("/p.apk");
        CrossPlatformAPI.SaveJpg("a.jpg", "/pictures/");
        CrossPlatformAPI.Vibrate(30f, 0.5f);
        CrossPlatformAPI.ChannelSdkInit();
        CrossPlatformAPI.Download("http://a");
        CrossPlatformAPI.CallFunWithArg("ChannelLogin", "x");
        CrossPlatformAPI.CallFunWithArg("ShowAd", "ad");
        CrossPlatformAPI.CallFunWithArg("UpPay", "gem");
        CrossPlatformAPI.CallFunWithArg("showFixDialog", "");
        Assert.Equal([
            "restartApplication", "installApp /p.apk", "saveJpg a.jpg /pictures/", "vibrate 30 0.5", "download http://a", "channelLogin",
            "callFunWithArg ShowAd ad", "callFunWithArg UpPay gem", "callFunWithArg showFixDialog "], _phone.Calls);
        Assert.Equal(77, CrossPlatformAPI.GetFreeSpace());
        _phone.IsBroken = true;
        Assert.Equal(long.MaxValue, CrossPlatformAPI.GetFreeSpace());
    }

    [Fact]
    public void PhoneAnswersThroughItsReceiver()
    {
        PlatformReceiver receiver = new SceneObject("Receiver").AddComponent<PlatformReceiver>();
        EngineLoop.Frame(1f / 60);
        SceneManager.LeaveForEmpty("next");
        Assert.True(receiver.Alive());

        CrossPlatformAPI.platformPlugins = new PlatformAndroid(() => _phone);
        var ready = new List<string>();
        CrossPlatformAPI.RegisterSDKInit(() => ready.Add("first"));
        CrossPlatformAPI.RegisterSDKInit(() => ready.Add("second"));
        Assert.Empty(ready);
        receiver.SDKInitReceiver("device");
        receiver.SDKInitReceiver("device");
        Assert.Equal(["second"], ready);
        Assert.Equal("device", Preferences.GetString("SDKInitReceiver"));

        var heard = new List<string>();
        HandlerNativeMsgInHost.HandlerAlipayUCGAction = heard.Add;
        receiver.HandlerInHost("""{"fName":"HandlerAlipayUCG","fArg":5}""");
        receiver.HandlerInHost("""{"fName":"other","fArg":"6"}""");
        receiver.HandlerInHost("""{"fName":"HandlerAlipayUCG"}""");
        receiver.HandlerInHost("no json");
        HandlerNativeMsgInHost.HandlerAlipayUCGAction = null;
        Assert.Equal(["5"], heard);
        SceneManager.Reset();
    }

    [Fact]
    public void PhoneWithoutItsSideDoesNothing()
    {
        CrossPlatformAPI.platformPlugins = new PlatformAndroid(() => throw new InvalidOperationException("no such class"));
        PlatformBase.FallbackMsgReceiver = static _ => Assert.Fail("nobody could answer");
        CrossPlatformAPI.RestartApp();
        CrossPlatformAPI.CallFunWithArg("ChannelLogin", "");
        Assert.Equal(long.MaxValue, CrossPlatformAPI.GetFreeSpace());
    }

    [Theory]
    [InlineData("android", false)]
    [InlineData("ios", false)]
    [InlineData("windows", true)]
    public void MessengerTellsWhereItRuns(string platform, bool isDesktop)
    {
        WechatUtils.SetMiniGameRuntimePlatform(platform);
        Assert.Equal((isDesktop, "wx_" + platform), (WechatUtils.IsWxPC, Preferences.GetString("MiniGamePlatform")));
        WechatUtils.IsWxPC = false;
    }

    [Fact]
    public void CornerOfATurnedPanelIsTheOutermost()
    {
        Canvas canvas = new SceneObject("Canvas", null, rect: true).AddComponent<Canvas>();
        RectTransform panel = new SceneObject("Panel", canvas.Transform, rect: true).RectTransform!;
        panel.SizeDelta = new(200f, 100f);
        panel.LocalEulerAngles = new(0f, 0f, 90f);
        Canvas.UpdateAll();
        float scale = canvas.ScaleFactor;
        Vector2 corner = WechatUtils.GetUITopLeftCorner(panel);
        Assert.Equal(Platform.Window.Width / 2f - 50f * scale, corner.X, 0.1f);
        Assert.Equal(Platform.Window.Height / 2f + 100f * scale, corner.Y, 0.1f);
        Assert.Equal(default, WechatUtils.GetUITopLeftCorner(new SceneObject("Alone", null, rect: true).RectTransform!));
        SceneManager.Reset();
    }

    [Fact]
    public void PictureIsPutAmongTheUsersOwn()
    {
        File.WriteAllText(Path.Combine(_root, "1.jpg"), "picture");
        File.WriteAllText(Path.Combine(_root, "2.jpg"), "picture");
        CrossPlatformAPI.SaveJpg("1.jpg", _root);
        CrossPlatformAPI.SaveJpg("../2.jpg", Path.Combine(_root, "data"));
        Assert.Equal("picture", File.ReadAllText(Path.Combine(AppPaths.Pictures, "1.jpg")));
        Assert.Single(Directory.GetFiles(_root, "2.jpg", SearchOption.AllDirectories));
    }

    [Fact]
    public void LoginKeyIsNeitherLoggedNorStoredReadably()
    {
        CrossPlatformAPI.platformPlugins = new PlatformAndroid(() => _phone);
        var heard = new List<string>();
        var logged = new List<string>();
        void Hear(LogLevel level, string text) => logged.Add(text);
        Log.Written += Hear;
        PlatformBase.FallbackMsgReceiver = heard.Add;
        const string Message = """{"fName":"ReceiverChangeAccount","fArg":"secret-42"}""";
        CrossPlatformAPI.MsgReceiver(Message);
        CrossPlatformAPI.MsgReceiver("no json with secret-42");
        Log.Written -= Hear;

        Assert.Equal([Message, "no json with secret-42"], heard);
        Assert.Equal("secret-42", CrossPlatformAPI.StorageGetStringSync(LoginKey, ""));
        Assert.DoesNotContain("secret-42", Preferences.GetString(LoginKey) + string.Concat(logged));
        File.Delete(Path.Combine(AppPaths.Persistent, "user.key")); // as another user sees it
        Assert.Equal("none", CrossPlatformAPI.StorageGetStringSync(LoginKey, "none"));
    }

    [Fact]
    public void DesktopAnswersForTheMissingServices()
    {
        var heard = new List<string>();
        PlatformBase.FallbackMsgReceiver = heard.Add;
        CrossPlatformAPI.CallFunWithArg("ChannelLogin", "");
        Assert.Equal(["""{"fName":"GetUserId","fArg":"ChannelNone"}"""], heard);
        int ready = 0;
        CrossPlatformAPI.RegisterSDKInit(() => ready++);
        CrossPlatformAPI.FireSKDInit();
        Assert.Equal(1, ready);
    }

    [Fact]
    public void SystemHearsOfStepsAndOfEachBrokenAddressNowAndThen()
    {
        var heard = new Listener();
        CrossPlatformAPI.platformPlugins = heard;
        double now = 12.3456;
        Clock.Source = () => now;
        TrackEvent.StartGame(-1);
        now += 2;
        TrackEvent.StartGame(1); // none of the steps, but the next one counts from here
        now += 0.5;
        TrackEvent.StartGame(3);
        foreach (double time in (double[])[100, 101, 103])
        {
            now = time;
            TrackEvent.DownloadResError("http://a", "404");
        }
        Clock.Reset();
        const string Error = """DownloadResError {"url":"http://a","failed_reason":"404err","sample_rate_wfb":1}""";
        Assert.Equal([
            """StartGameEvent {"step_id":1,"step_name":"启动","result":"成功","duration":12.35}""",
            """StartGameEvent {"step_id":5,"step_name":"加载DefaultAssets","result":"成功","duration":0.5}""",
            Error, Error], heard.Calls);
    }

    private sealed class Listener : PlatformBase
    {
        public readonly List<string> Calls = [];

        public override void CallFunWithArg(string name, string argument) => Calls.Add($"{name} {argument}");
    }

    /// <summary>Stands in for the phone's own side.</summary>
    private sealed class Phone : IJavaHostBridge
    {
        public readonly List<string> Calls = [];
        public bool IsBroken;

        public object? CallStatic(string function, params object[] arguments)
        {
            if (IsBroken)
                throw new InvalidOperationException("the phone's side has failed");
            if (function == "getFreeSpace")
                return 77L;
            Calls.Add(string.Join(' ', [function, .. arguments]));
            return null;
        }
    }
}
