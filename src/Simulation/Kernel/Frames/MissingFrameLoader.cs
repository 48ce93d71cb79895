using System.Globalization;
using System.Text.Json;
using Protocol;

namespace Frame;

/// <summary>Asks the missing-frame service over HTTP, beside the battle channel.</summary>
public sealed class MissingFrameLoader(GameFacade gameFacade, Action<CsMissingFrameRes> missingFrameRes)
{
    /// <summary>Seconds of one attempt.</summary>
    public const int TimeOut = 5;

    private readonly GameStateProxy _gameState = gameFacade.RetrieveProxy<GameStateProxy>();
    private readonly StageProxy _stageProxy = gameFacade.RetrieveProxy<StageProxy>();
    private string _host = "";

    // Named as the service writes them.
    private sealed record MissingFrameData(string? err, Body? update);

    private sealed record Body(string? startFrame, string? frames);

    public void SetHost(string? host)
    {
        if (!string.IsNullOrEmpty(host))
            _host = host + "/missingFrame?";
    }

    public void Request(int start)
    {
        if (_host.Length == 0)
            return;
        string battle = _stageProxy.DungeonId;
        string url = $"{_host}uin={_gameState.Manager.Uin}&pworldId={Uri.EscapeDataString(battle)}&startFrame={start}";
        WebRetry.Send(() => new WebRequest(url) { Timeout = TimeOut }, (answer, error) =>
        {
            if (battle != _stageProxy.DungeonId)
                return; // the next one may miss the same frame
            if (error == null)
            {
                LoadDone(answer.Text);
                return;
            }
            Log.Error("MissingFrameLoader:StartRequestAsync " + error);
            HostLuaBridge.MissingFrame($"MissingFrameLoader:StartRequestAsync: {error} url: {url}");
        });
    }

    public void LoadDone(string text)
    {
        MissingFrameData? data = null;
        try
        {
            data = AnyText.Read<MissingFrameData>(text);
        }
        catch (JsonException)
        {
            // Reported below, as an answer without content is.
        }
        if (data?.update == null)
        {
            Log.Error("MissingFrameLoader：LoadDone: parse json failed, " + text);
            return;
        }
        if (!string.IsNullOrEmpty(data.err))
        {
            Log.Error("MissingFrameLoader：LoadDone: request failed: " + data.err);
            return;
        }
        if (!int.TryParse(data.update.startFrame, NumberStyles.Integer, CultureInfo.InvariantCulture, out int startFrame))
        {
            Log.Error("MissingFrameLoader：LoadDone: startFrame error: " + startFrame);
            return;
        }
        if (!gameFacade.LogicFrame.IsMissingFrame(startFrame))
            return;

        Log.Info("Missing frame response from http, startFrame " + startFrame);
        CsMissingFrameRes message;
        try
        {
            message = CsMissingFrameRes.Parser.ParseFrom(Convert.FromBase64String(data.update.frames ?? ""));
        }
        catch (Exception e)
        {
            Log.Error($"MissingFrameLoader：LoadDone: parse frames error: {e} json: {text}");
            return;
        }
        missingFrameRes(message);
    }
}
