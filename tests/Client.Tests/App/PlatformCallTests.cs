using Assets.Scripts.Platform;

namespace Ombrel.Client.Tests.App;

public sealed class PlatformCallTests : IDisposable
{
    private const string LoginKey = "LoginConst.AutoLoginKey";

    private readonly string _root = Directory.CreateTempSubdirectory("platform").FullName;

    public PlatformCallTests()
    {
        AppPaths.Redirect(_root);
        Preferences.DeleteAll();
    }

    public void Dispose()
    {
        Preferences.DeleteAll();
        PlatformBase.FallbackMsgReceiver = null;
        AppPaths.Redirect(null);
        Directory.Delete(_root, recursive: true);
    }

    [Fact]
    public void LoginKeyIsNeitherLoggedNorStoredReadably()
    {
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
        var usual = CrossPlatformAPI.platformPlugins;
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
        CrossPlatformAPI.platformPlugins = usual;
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
}
