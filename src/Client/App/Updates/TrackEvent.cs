namespace Assets.Scripts.Downloader;

/// <summary>Tells the system's side how far the start-up has come, and which downloads failed.</summary>
public static class TrackEvent
{
    private const double ErrorInterval = 3;

    private static readonly Dictionary<string, double> _errorInterval = [];
    private static double _startTime;

    /// <summary>Steps below 0 belong to the update, the others to the game scene.</summary>
    private static readonly Dictionary<int, (int Id, string Name)> infoDic = new()
    {
        [-1] = (1, "启动"),
        [-2] = (2, "检查更新"),
        [-3] = (3, "更新完成"),
        [2] = (4, "游戏场景启动"),
        [3] = (5, "加载DefaultAssets"),
        [4] = (6, "StartHost"),
        [5] = (7, "StartLuaEngine"),
        [6] = (8, "WaitFirstUIPanel"),
        [7] = (9, "InitFrameworkDone"),
    };

    public static void StartGame(int step)
    {
        if (step == -1)
            _startTime = 0;
        if (infoDic.TryGetValue(step, out (int Id, string Name) info))
        {
            double duration = Math.Round((float)(Clock.RealTime - _startTime), 2);
            Send("StartGameEvent", new EventArg(info.Id, info.Name, "成功", duration));
        }
        _startTime = Clock.RealTime;
    }

    /// <summary>One address is told every three seconds at most.</summary>
    public static void DownloadResError(string url, string error)
    {
        double now = Clock.RealTime;
        if (_errorInterval.TryGetValue(url, out double last) && now - last < ErrorInterval)
            return;
        _errorInterval[url] = now;
        Send("DownloadResError", new DResError(url, error + "err", 1f));
    }

    private static void Send<T>(string name, T body) => CrossPlatformAPI.CallFunWithArg(name, Json.Write(body));

    private sealed record EventArg(int step_id, string step_name, string result, double duration);

    private sealed record DResError(string url, string failed_reason, float sample_rate_wfb);
}
