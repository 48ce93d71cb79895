using Tulvo.Runtime;

namespace Ombrel.Simulation.Tests.Net;

public sealed class AccelerationTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly SocksRelay _relay = new();
    private readonly FakeService _service;
    private readonly List<string> _log = [];

    public AccelerationTests()
    {
        TulvoApi.Service = _service = new(_relay.Port);
        Log.Written += Hear;
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        _game.Dispose();
        _relay.Dispose();
        TulvoApi.Service = new NoTulvoService();
        Preferences.DeleteAll();
    }

    private void Hear(LogLevel level, string text) => _log.Add(text);

    /// <summary>A phone's service that does as it is told, at once.</summary>
    private sealed class FakeService(int port) : ITulvoService
    {
        public List<string> Calls { get; } = [];
        public IAccCallback? Listener { get; private set; }
        public bool IsAvailable => true;
        public bool IsVpnConnected => false;

        private void Answer(IApiCallback answer, string call, int number = 0)
        {
            Calls.Add(call);
            answer.OnSuccess(number.ToString());
        }

        public void Init(string deviceId, string dataKey, bool debug) => Calls.Add("init " + dataKey);
        public void Register(IApiCallback answer, bool isActivateCellular, int mode, IRegisterCallback callback) => Answer(answer, "register");
        public void StartAcc(IApiCallback answer, string config) => Answer(answer, "start " + config, port);
        public void StopAcc(IApiCallback answer) => Answer(answer, "stop");
        public void StartMeasure(IApiCallback answer, string config) => Answer(answer, "measure " + config);
        public void StopMeasure(IApiCallback answer) => Answer(answer, "stop measure");

        public void RegisterAccCallback(IApiCallback answer, IAccCallback callback)
        {
            Listener = callback;
            Answer(answer, "listen", 5);
        }

        public void UnregisterAccCallback(IApiCallback answer, int id) => Answer(answer, "unlisten " + id);
        public void RegisterMeasureCallback(IApiCallback answer, IMeasureCallback callback) => Answer(answer, "listen to measure", 6);
        public void UnregisterMeasureCallback(IApiCallback answer, int id) => Answer(answer, "unlisten to measure " + id);
    }

    [Fact]
    public void TheBattleGoesThroughTheLocalProxyWhileTheServiceRuns()
    {
        MNetwork hub = MNetwork.Instance;
        hub.StartAcc(1, "device", "");
        Assert.Empty(_service.Calls);
        hub.StartAcc(1, "device", "secret");
        Assert.Equal(
            [
                "init secret", "listen to measure",
                """measure {"time":8000,"RTT":60,"quickTime":2000,"quickRtt":80,"startForeground":0}""", "listen",
                """start {"mAccMode":2,"mSocksPort":0,"mStartForeground":0,"mSocksEnable":1}""",
            ],
            _service.Calls);
        _service.Listener!.OnAccSuccess([], "", 0);

        hub.Connect(MNetwork.NetChannel.BattleField, isUdp: true, "10.0.0.1", 7000, null);
        for (int i = 0; i < 1000 && !hub.IsConnected(MNetwork.NetChannel.BattleField); i++)
            Thread.Sleep(5);
        Assert.True(hub.IsUsingAcc);
        hub.SendMessage((int)MNetwork.NetChannel.BattleField, 5100, []);
        Assert.Equal("000000010A0000011B58" + "0400EC13", _relay.Receive());

        _service.Calls.Clear();
        hub.SetAccEnabled(1, "device", "secret", enable: false);
        Assert.Equal(["stop", "stop measure"], _service.Calls);
        hub.Disconnect();
        Assert.False(hub.IsUsingAcc);
        Assert.DoesNotContain(_log, line => line.Contains("secret"));
    }

    [Fact]
    public void WithoutTheServiceEverythingStaysIdle()
    {
        TulvoApi.Service = new NoTulvoService();
        MNetwork.Instance.StartAcc(1, "device", "secret");
        using var client = new TulvoClient();
        client.Init(AccStrategy.Dynamic, "device", "secret", debug: false, initWhenVpnConnected: false);
        client.StartAcc().Forget();
        client.StartMeasure(null).Forget();
        Assert.Equal(
            (OrvikSdkState.Idle, OrvikOperationState.Idle, OrvikOperationState.Idle), (client.SdkState, client.AccServerState, client.MeasureState));
    }

    [Fact]
    public void SettingsAreWrittenAsTheServiceReadsThem()
    {
        Assert.Equal("{}", new AccConfig().ToString());
        Assert.Equal(67, AccConfig.Redundant.ToString().Length);
        var config = new AccConfig
        {
            mSocksUsername = "a\"b", mEncryption = false, mPriority = new() { [1] = 5 }, mBlackList = [],
            mAccRules = [new() { mMode = 1 }, new() { mProto = "udp" }],
        };
        Assert.Equal(
            """{"mAccRules":[{"mMode":1},{"mProto":"udp"}],"mBlackList":[],"mPriority":{"1":5},"mEncryption":0,"mSocksUsername":"a\"b"}""",
            config.ToString());
    }
}
