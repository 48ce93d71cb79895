using System.Globalization;

// Application, connection, maps, tweens and texts.
public static partial class HostLuaBridge
{
    // Application and frame.
    public static void ExitGame() => CallFunction(nameof(ExitGame));
    public static void ApplicationPause(bool paused)
    {
        if (!paused)
            Facade?.RetrieveProxy<PingProxy>().AwakeFromBackground();
        CallFunction(nameof(ApplicationPause), paused);
    }
    public static void LuaUpdate(float deltaTime) => CallFunction(nameof(LuaUpdate), deltaTime);
    public static void SkipView(bool enable) => CallFunction(nameof(SkipView), enable);
    public static void SetFps(int fps) => CallFunction(nameof(SetFps), fps);
    public static void UpdateFightGmState() => CallFunction(nameof(UpdateFightGmState));
    public static void MsgReceiver(string? json) => CallFunction(nameof(MsgReceiver), json);
    public static void WebSocketEvent(string? msg) => CallFunction(nameof(WebSocketEvent), msg);
    public static void DiskFull() => CallFunction(nameof(DiskFull));
    public static void WindowsSizeChanged() => CallFunction(nameof(WindowsSizeChanged));
    public static void SetRenderQuality(Config.QualityLevelEnum quality) => CallFunction(nameof(SetRenderQuality), (int)quality);
    public static void EnablePerformantMode() => CallFunction(nameof(EnablePerformantMode));

    // Loading, connection and frame recovery.
    public static void UpdateLoadingProgress(float progress)
    {
        Log.Detail("加载日志：HostLuaBridge:UpdateLoadingProgress： " + progress);
        CallFunction(nameof(UpdateLoadingProgress), progress);
    }
    public static void LoadStageDone() => CallFunction(nameof(LoadStageDone));
    public static void SelectHostDone(bool success, object? hosts) =>
        CallFunction(nameof(SelectHostDone), success, ScriptValue.Host(hosts));
    public static void ReportPort(int port) => CallFunction(nameof(ReportPort), port);
    public static void EnterBattleFieldError(int type, int errorCode, int progress) =>
        CallFunction(nameof(EnterBattleFieldError), type, errorCode, progress);
    public static void OpenReconnectionTips() => CallFunction(nameof(OpenReconnectionTips));
    public static void CloseReconnectionTips() => CallFunction(nameof(CloseReconnectionTips));
    public static void PingTimeOut(string? reason) => CallFunction(nameof(PingTimeOut), reason);
    public static void FrameStuck(string? info) => CallFunction(nameof(FrameStuck), info);
    public static void MissingFrame(string? info) => CallFunction(nameof(MissingFrame), info);

    /// <summary>The watchdog gave up: 1 no frames came, 2 an awaited one didn't.</summary>
    public static void MissingFrameException(int errorCode)
    {
        if (Facade is not { } facade)
            return;
        CallFunction(
            nameof(MissingFrameException), errorCode, facade.LogicFrame.FrameIndex, facade.LogicFrame.ServerFrame,
            facade.RetrieveProxy<StageProxy>().DungeonId);
    }

    public static void QuitDungeon(int errorCode) => CallFunction(nameof(QuitDungeon), errorCode);
    public static void Replay(byte[] enterResponse) => CallFunction(nameof(Replay), enterResponse);

    // Texts.
    public static string GetTextFromLua(int id) => Functions?.CallForText(nameof(GetTextFromLua), id) ?? "";
    public static void ShowTextTip(string? text) => CallFunction("ShowTextTipStr", text);
    public static void ShowTextTip(int id) => ShowTextTip(Facade?.Presentation.GetText(id.ToString(CultureInfo.InvariantCulture)));

    // Tweens.
    public static void OnTweenStart(int tweenId) => CallFunction(nameof(OnTweenStart), tweenId);
    public static void OnTweenPlay(int tweenId) => CallFunction(nameof(OnTweenPlay), tweenId);
    public static void OnTweenUpdate(int tweenId) => CallFunction(nameof(OnTweenUpdate), tweenId);
    public static void OnTweenComplete(int tweenId) => CallFunction(nameof(OnTweenComplete), tweenId);
    public static void OnTweenPause(int tweenId) => CallFunction(nameof(OnTweenPause), tweenId);
    public static void OnTweenKill(int tweenId) => CallFunction(nameof(OnTweenKill), tweenId);

    // Strategic maps.
    public static void ClickSandTableBuilding(int buildingId) => CallFunction(nameof(ClickSandTableBuilding), buildingId);
    public static void ClickSandTableEmptyArea() => CallFunction(nameof(ClickSandTableEmptyArea));
    public static void SandTableCameraPropertyChanged() => CallFunction(nameof(SandTableCameraPropertyChanged));
    public static void SwitchSandTableLayerVisible(int layer) => CallFunction(nameof(SwitchSandTableLayerVisible), layer);
    public static void MyActorCreateDone() => CallFunction(nameof(MyActorCreateDone));
    public static void SwitchSandTableDetail(bool isDetailShow) => CallFunction(nameof(SwitchSandTableDetail), isDetailShow);
    public static void ClickTileGuildLeague(object? tile) => CallFunction(nameof(ClickTileGuildLeague), ScriptValue.Host(tile));
    public static void UpdateDragGuildLeague(float w, float h, float x, float y) => CallFunction(nameof(UpdateDragGuildLeague), w, h, x, y);
    public static void UpdateMyPosition(float x, float y) => CallFunction(nameof(UpdateMyPosition), x, y);
    public static string GetHeadIco(int clanId) => Functions?.CallForText(nameof(GetHeadIco), clanId) ?? "";
}
