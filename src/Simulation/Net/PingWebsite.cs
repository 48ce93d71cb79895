using System.Collections;

namespace CSCommon.Network;

/// <summary>A public website, for comparison with the game's own servers.</summary>
public static class PingWebsite
{
    public static string GetURL()
    {
        bool isDomestic = HostLuaBridge.Facade?.RetrieveProxy<GameStateProxy>().Manager.IsDomestic ?? true;
        return isDomestic ? Settings.Get("pingWebsite", "https://www.example.com") : Settings.Get("pingWebsiteAbroad", "https://www.example.org");
    }

    /// <summary>Answers 1 at once, without asking anybody.</summary>
    public static void Ping(Action<int>? callback) => callback?.Invoke(1);

    /// <summary>Measures a real request, as a routine: milliseconds, or the largest number when it fails.</summary>
    public static IEnumerator StartRequestAsync(Action<int> callback)
    {
        double start = Clock.RealTime;
        using var request = new WebRequest(GetURL(), "HEAD");
        yield return request.Send();
        int elapsed = (int)((Clock.RealTime - start) * 1000);
        Log.Info($"result: {request.Error ?? "Success"} bytes:{request.ReceivedBytes} time:{elapsed}");
        callback(request.Succeeded ? elapsed : int.MaxValue);
    }
}
