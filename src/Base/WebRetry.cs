using System.Globalization;

namespace Ombrel.Base;

/// <summary>Requests that are sent once more, after a pause, when the first attempt fails.</summary>
public static class WebRetry
{
    /// <summary>
    /// Calls back on the main loop with the answer of the attempt that succeeded, or with what went wrong in the second: the
    /// status code, or the error's text. The request is released afterwards.
    /// </summary>
    public static void Send(Func<WebRequest> make, Action<WebRequest, string?> done) => Send(make, done, attemptsLeft: 1);

    private static void Send(Func<WebRequest> make, Action<WebRequest, string?> done, int attemptsLeft)
    {
        WebRequest request = make();
        request.Completed += completed =>
        {
            if (!completed.Succeeded && attemptsLeft > 0)
                _ = SendLater(make, done, attemptsLeft - 1);
            else
                done(completed, ErrorOf(completed));
            completed.Dispose();
        };
        request.Send();
    }

    private static async Task SendLater(Func<WebRequest> make, Action<WebRequest, string?> done, int attemptsLeft)
    {
        await Task.Delay(TimeSpan.FromSeconds(new RetryPause().Next())).ConfigureAwait(false);
        MainLoop.Post(() => Send(make, done, attemptsLeft));
    }

    private static string? ErrorOf(WebRequest request) =>
        request.IsStatusError ? request.StatusCode.ToString(CultureInfo.InvariantCulture) : request.Error;
}
