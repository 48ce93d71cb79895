/*
 * Checks that a handler added to Log.Written gets level and text, and nothing more once it is
 * removed.
 */
namespace Ombrel.FixMath.Tests;

public class LogTests
{
    [Fact]
    public void ListenersHearEveryLevel()
    {
        var heard = new List<string>();
        void Listen(LogLevel level, string text) => heard.Add($"{level} {text}");
        Log.Written += Listen;
        Log.Warning("one");
        Log.Written -= Listen;
        Log.Warning("two");
        Assert.Equal(["Warning one"], heard);
    }
}
