using Google.Protobuf;

namespace Protocol;

/// <summary>The login carries the player's token: what is written about it names the player and the battle only.</summary>
public sealed partial class CsPworldAwakeReq : ICustomDiagnosticMessage
{
    public string ToDiagnosticString() => $$"""{ "uin": {{Uin}}, "pworldId": "{{JsonEncoded(PworldId)}}" }""";

    private static string JsonEncoded(string text) => System.Text.Json.JsonEncodedText.Encode(text).ToString();
}
