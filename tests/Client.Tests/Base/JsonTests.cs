namespace Ombrel.Client.Tests.Base;

public sealed class JsonTests
{
    [Fact]
    public void SettingsMayBeWrittenWithoutQuotesAndInAnyLetterCase()
    {
        Dictionary<string, string>? texts = Json.ReadTexts("""{"enableGM": true, "channel": 2, "language": "CHS", "Language": "EN", "cdn2": null}""", "test");
        Assert.Equal(["true", "2", "EN"], ((string[])["enableGM", "channel", "LANGUAGE"]).Select(name => texts![name]));
        Assert.Equal(3, texts!.Count);
    }
}
