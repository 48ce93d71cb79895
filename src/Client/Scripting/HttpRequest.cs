using System.Globalization;
using System.Text;

namespace ClientOnly.Tools;

/// <summary>Plain HTTP for the scripts: a text comes back, or what went wrong. It lives on an object of its own.</summary>
public sealed class HttpRequest : Component
{
    private const string FormType = "application/x-www-form-urlencoded";
    private const int PingTimeout = 1;

    private static HttpRequest? _instance;

    private int _timeout = 5;

    /// <summary>An answer may come when the battle in which it was asked for is over.</summary>
    public static HttpRequest Instance
    {
        get
        {
            if (!_instance.Alive())
            {
                _instance = new SceneObject("HttpRequest").AddComponent<HttpRequest>();
                SceneManager.KeepAcrossScenes(_instance.SceneObject);
            }
            return _instance;
        }
    }

    /// <summary>Seconds for each attempt of later requests.</summary>
    public int Timeout
    {
        set => _timeout = value;
    }

    /// <summary>
    /// Tries twice and calls back once: with the answer, or else with the status code or the error's text.
    /// </summary>
    public void RequestAsync(string? url, Action<string> callback, string method = "GET")
    {
        if (string.IsNullOrEmpty(url))
            return;
        int seconds = _timeout;
        Send(() => new(url, method) { Timeout = seconds }, callback);
    }

    public void LuaRequestAsync(string? url, ScriptFunction? callback, string method = "GET") =>
        RequestAsync(url, answer => callback?.CallBack(answer), method);

    /// <summary>Posts what stands behind the question mark.</summary>
    public void RequestAsyncPOST(string? url, Action<string> callback, string contentType = FormType)
    {
        if (string.IsNullOrEmpty(url))
            return;
        string[] parts = url.Split('?');
        byte[] body = Encoding.UTF8.GetBytes(parts.Length > 1 ? parts[1] : "");
        int seconds = _timeout;
        Send(() =>
        {
            WebRequest request = WebRequest.Post(parts[0], body, contentType);
            request.Timeout = seconds;
            return request;
        }, callback);
    }

    private void Send(Func<WebRequest> make, Action<string> callback) => WebRetry.Send(make, (request, error) =>
    {
        if (this.Alive())
            callback(error ?? request.Text);
    });

    /// <summary>Asks once, a second at most, and hands over the status code: 0 when nobody answered.</summary>
    public void PingLuaRequestAsync(string? url, ScriptFunction? callback, string method = "GET")
    {
        if (string.IsNullOrEmpty(url))
            return;
        var request = new WebRequest(url, method) { Timeout = PingTimeout };
        request.Completed += answer =>
        {
            if (this.Alive())
                callback?.CallBack(answer.StatusCode.ToString(CultureInfo.InvariantCulture));
            answer.Dispose();
        };
        request.Send();
    }

    /// <summary>Answers that are still out reach nobody.</summary>
    public void Release() => SceneObject.Destroy();
}
