using System.Globalization;
using System.Text.Json;
using Protocol;

namespace CSCommon.Frame;

/// <summary>Fetches a stored battle from the record service.</summary>
public static class RecordLoader
{
    /// <summary>Seconds of one attempt.</summary>
    public const int TimeOut = 10;

    /// <summary>Success, the serialised enter response, and the serialised frames; a record may have none.</summary>
    public delegate void Result(bool success, byte[]? entryBytes, byte[]? frameBytes);

    // Named as the service writes them.
    private sealed record RecordData(string? err, PWorldData? data);

    private sealed record PWorldData(string? enter, string? frames);

    public static void Download(string host, CsPworldType type, string recordId, Result result)
    {
        if (string.IsNullOrEmpty(host))
            result(false, null, null);
        else
            WebRetry.Send(() => MakeRequest(host + "/replayshow", type, recordId), (answer, error) => Answered(answer, error, result));
    }

    private static WebRequest MakeRequest(string url, CsPworldType type, string recordId)
    {
        var request = new WebRequest(url, "POST") { Timeout = TimeOut };
        request.AddField("iortsVer", DesignDataLoader.Revision.ToString(CultureInfo.InvariantCulture));
        request.AddField("pworldType", ((int)type).ToString(CultureInfo.InvariantCulture));
        request.AddField("recordId", recordId);
        request.AddFile("body", [0], "body");
        return request;
    }

    private static void Answered(WebRequest answer, string? error, Result result)
    {
        if (error == null)
        {
            LoadDone(answer.Text, result);
            return;
        }
        Log.Error("RecorderLoader:StartRequestAsync " + error);
        result(false, null, null);
    }

    /// <summary>A record that can't be read whole is no record.</summary>
    public static void LoadDone(string text, Result result)
    {
        RecordData? record = null;
        try
        {
            record = AnyText.Read<RecordData>(text);
        }
        catch (JsonException)
        {
            // Reported below, as an answer without content is.
        }
        if (record == null)
        {
            Log.Error("RecorderLoader：LoadDone: parse json failed");
            result(false, null, null);
            return;
        }
        if (!string.IsNullOrEmpty(record.err))
        {
            Log.Error("RecorderLoader：LoadDone: request failed: " + record.err);
            result(false, null, null);
            return;
        }

        byte[] entryBytes;
        byte[]? frameBytes;
        try
        {
            entryBytes = Convert.FromBase64String(record.data!.enter!);
            frameBytes = string.IsNullOrEmpty(record.data.frames) ? null : Convert.FromBase64String(record.data.frames);
        }
        catch (Exception e)
        {
            Log.Error($"RecorderLoader：LoadDone:{e} json: {text}");
            result(false, null, null);
            return;
        }
        result(true, entryBytes, frameBytes);
    }
}
