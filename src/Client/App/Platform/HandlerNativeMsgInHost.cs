using System.Text.Json;

namespace Assets.Scripts.Platform;

/// <summary>Messages of the phone's own side that a function of the program takes, not the scripts' receiver.</summary>
public static class HandlerNativeMsgInHost
{
    private const string AlipayUCG = "HandlerAlipayUCG";

    public static Action<string>? HandlerAlipayUCGAction { get; set; }

    public static void MsgEntry(string text)
    {
        if (Json.Read<Dictionary<string, JsonElement>>(text, nameof(HandlerNativeMsgInHost)) is not { } message)
            return;
        if (!message.TryGetValue("fName", out JsonElement name) || !message.TryGetValue("fArg", out JsonElement argument))
            Log.Warning("HandlerNativeMsgInHost error: a message needs fName and fArg");
        else if (name.ToString() == AlipayUCG)
            HandlerAlipayUCGAction?.Invoke(argument.ToString());
    }
}
