using System.Globalization;
using System.Text;
using System.Text.Json;

namespace ClientOnly.Tools;

/// <summary>
/// Puts a question of the player to an outside chat service and passes the answer on as it arrives. Address, key and bot are
/// the settings "chatUrl", "chatKey" and "chatBotId".
/// </summary>
public static class ChatServiceClient
{
    private const float PollInterval = 1f;

    private static WebRequest? _request;

    /// <summary>The first line of the answer that nobody has read.</summary>
    private static int _parsedIndex;

    private static bool _isFirstContent;

    /// <summary>Gets each piece of the answer.</summary>
    public static Action<string>? ChatProgress { get; set; }

    /// <summary>Hears whether the whole answer has come.</summary>
    public static Action<bool>? ChatDone { get; set; }

    /// <summary>A question that is still being answered is given up.</summary>
    public static void SendMessage(string message)
    {
        Abort();
        _parsedIndex = 0;
        _isFirstContent = true;
        string url = Settings.Get("chatUrl", ""), key = Settings.Get("chatKey", "");
        if (key.Length == 0 || !IsSafe(url))
        {
            Log.Warning("The chat needs the settings chatKey and chatUrl, an https address");
            ChatDone?.Invoke(false);
            return;
        }
        _request = WebRequest.Post(url, Encoding.UTF8.GetBytes(WriteQuestion(message)), "application/json");
        _request.SetHeader("Authorization", "Bearer " + key);
        _request.Send();
        Scheduler.NeverPause.RepeatCallForever(PollInterval, OnTick);
    }

    /// <summary>The key travels encrypted, or not beyond this machine.</summary>
    private static bool IsSafe(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out Uri? address) && (address.Scheme == Uri.UriSchemeHttps || address.IsLoopback);

    private static string WriteQuestion(string message)
    {
        uint uin = HostLuaBridge.Facade?.RetrieveProxy<GameStateProxy>().Manager.Uin ?? 0;
        return Json.Write(new
        {
            bot_id = Settings.Get("chatBotId", ""),
            user_id = uin.ToString(CultureInfo.InvariantCulture),
            stream = true,
            additional_messages = new[] { new { content = message, content_type = "text", role = "user", type = "question" } },
        });
    }

    /// <summary>Nobody hears of the question any more.</summary>
    public static void Abort()
    {
        Scheduler.NeverPause.CancelCallback(OnTick);
        _request?.Dispose();
        _request = null;
    }

    private static void OnTick(float elapsed)
    {
        WebRequest request = _request!;
        bool isDone = request.IsDone;
        ProcessMessage(request, isDone);
        // Whoever heard a piece may have asked something else.
        if (!isDone || _request != request)
            return;
        bool succeeded = request.Succeeded;
        if (succeeded)
            ChatProgress?.Invoke("\n");
        else
            Log.Warning("The chat service failed: " + request.Error);
        if (_request != request)
            return;
        Abort();
        ChatDone?.Invoke(succeeded);
    }

    // The answer is a row of events, each a line with its name and a line "data:" with an object.
    private static void ProcessMessage(WebRequest request, bool isDone)
    {
        string text = request.Text;
        if (!isDone)
            text = text[..(text.LastIndexOf('\n') + 1)];
        string[] lines = text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        while (_request == request && _parsedIndex + 1 < lines.Length)
        {
            string name = lines[_parsedIndex], data = lines[_parsedIndex + 1];
            _parsedIndex += 2;
            // It repeats what came in pieces.
            if (name.EndsWith(".completed", StringComparison.Ordinal) || ReadPiece(data) is not { } piece)
                continue;
            ChatProgress?.Invoke(_isFirstContent ? piece + "\n" : piece);
            _isFirstContent = false;
        }
    }

    private static string? ReadPiece(string line)
    {
        const string Prefix = "data:";
        if (!line.StartsWith(Prefix, StringComparison.Ordinal))
            return null;
        try
        {
            using JsonDocument data = JsonDocument.Parse(line[Prefix.Length..]);
            JsonElement root = data.RootElement;
            bool isAnswer = root.ValueKind == JsonValueKind.Object
                && root.TryGetProperty("type", out JsonElement type) && type.ValueEquals("answer");
            return isAnswer && root.TryGetProperty("content", out JsonElement content) ? content.ToString().Replace(" ", "") : null;
        }
        catch (JsonException e)
        {
            Log.Error("The chat service sent an event that can't be read: " + e.Message);
            return null;
        }
    }
}
