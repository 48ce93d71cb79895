using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace Ombrel.Base;

/// <summary>
/// One HTTP request. It runs in the background; a routine can yield it, and <see cref="Completed"/> is called on the main
/// loop. Servers are trusted by the platform's rules.
/// </summary>
public sealed class WebRequest(string url, string method = "GET") : IPending, IDisposable
{
    private static readonly HttpClient Client = MakeClient(DecompressionMethods.All);

    /// <summary>
    /// For the rest of a file. A server may send that of the compressed one, even to those who refuse it by a header; unpacking
    /// it would fail each time, while its owner sees that it doesn't fit and begins anew.
    /// </summary>
    private static readonly HttpClient PlainClient = MakeClient(DecompressionMethods.None);

    private readonly CancellationTokenSource _cancel = new();
    private readonly List<KeyValuePair<string, string>> _headers = [];
    private MultipartFormDataContent? _form;
    private HttpContent? _body;
    private Dictionary<string, string> _answerHeaders = [];
    private readonly MemoryStream _data = new();
    private long _received, _expected = -1;
    private int _started;
    private volatile bool _done, _aborted;

    public string Url { get; } = url;

    public string Method { get; } = method;

    /// <summary>A longer answer is an error: a few bytes can unpack to gigabytes, and a server may never stop.</summary>
    public long MostBytes { get; set; } = 16 << 20;

    /// <summary>Seconds for the whole request; 0 waits for ever.</summary>
    public int Timeout { get; set; }

    /// <summary>The answer's body goes straight into this file, which is new or replaced.</summary>
    public string? File { get; set; }

    /// <summary>Adds to <see cref="File"/> instead, when the server sends only a part (status 206).</summary>
    public bool Continue { get; set; }

    public bool IsDone => _done;

    /// <summary>An answer came, and its status is no error.</summary>
    public bool Succeeded => _done && Error == null;

    /// <summary>What went wrong, null if nothing did.</summary>
    public string? Error { get; private set; }

    /// <summary>There was an answer, but its status says that it failed.</summary>
    public bool IsStatusError { get; private set; }

    /// <summary>0 when no answer came.</summary>
    public int StatusCode { get; private set; }

    public long ReceivedBytes => Interlocked.Read(ref _received);

    /// <summary>Of the answer's body, 0 to 1; 0 while its length is unknown.</summary>
    public float Progress => _done && Error == null ? 1f : _expected > 0 ? Math.Min(1f, (float)ReceivedBytes / _expected) : 0f;

    /// <summary>The answer's body as far as it has come, unless it went to a file.</summary>
    public byte[] Data
    {
        get
        {
            lock (_data)
                return _data.ToArray();
        }
    }

    public string Text => Encoding.UTF8.GetString(Data);

    public event Action<WebRequest>? Completed;

    public static WebRequest Post(string url, byte[] body, string contentType)
    {
        var request = new WebRequest(url, "POST");
        request.SetBody(body, contentType);
        return request;
    }

    public void SetHeader(string name, string value) => _headers.Add(new(name, value));

    public void SetBody(byte[] body, string contentType)
    {
        _body = new ByteArrayContent(body);
        _body.Headers.TryAddWithoutValidation("Content-Type", contentType);
    }

    /// <summary>Adds a field to a multipart form.</summary>
    public void AddField(string name, string value) => AddPart(new StringContent(value, Encoding.UTF8), name, null);

    /// <summary>Adds a file to a multipart form.</summary>
    public void AddFile(string name, byte[] content, string fileName, string contentType = "application/octet-stream")
    {
        var part = new ByteArrayContent(content);
        part.Headers.TryAddWithoutValidation("Content-Type", contentType);
        AddPart(part, name, fileName);
    }

    private void AddPart(HttpContent part, string name, string? fileName)
    {
        part.Headers.ContentDisposition = new("form-data") { Name = Quoted(name), FileName = fileName == null ? null : Quoted(fileName) };
        (_form ??= []).Add(part);
    }

    /// <summary>Many servers read names in quotes only.</summary>
    private static string Quoted(string name) => $"\"{name.Replace("\\", "").Replace("\"", "%22").Replace("\r", "").Replace("\n", "")}\"";

    public string? GetAnswerHeader(string name) => _answerHeaders.GetValueOrDefault(name);

    public WebRequest Send()
    {
        if (Interlocked.Exchange(ref _started, 1) == 1)
            throw new InvalidOperationException("a request is sent once");
        _ = Task.Run(Run);
        return this;
    }

    /// <summary>Ends it with an error, unless it is over.</summary>
    public void Abort()
    {
        _aborted = true;
        _cancel.Cancel();
    }

    /// <summary>Aborts it if it still runs; nobody hears of it then.</summary>
    public void Dispose()
    {
        Completed = null;
        if (!_done)
            Abort();
    }

    private async Task Run()
    {
        try
        {
            if (Timeout > 0)
                _cancel.CancelAfter(TimeSpan.FromSeconds(Timeout));
            await Exchange(_cancel.Token).ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
            Error = _aborted ? "Request aborted" : "Request timeout";
        }
        catch (Exception e)
        {
            string reason = SafeFile.ReasonOf(e);
            Error = e.InnerException is { } cause ? $"{reason} ({cause.Message})" : reason;
        }
        _done = true;
        MainLoop.Post(() => Completed?.Invoke(this));
    }

    private async Task Exchange(CancellationToken cancel)
    {
        if (!Uri.TryCreate(Url, UriKind.Absolute, out Uri? address) || address.Scheme is not ("http" or "https"))
            throw new InvalidOperationException("Malformed URL");
        using var message = new HttpRequestMessage(new(Method), address) { Content = (HttpContent?)_form ?? _body };
        foreach ((string name, string value) in _headers)
        {
            if (!message.Headers.TryAddWithoutValidation(name, value))
                message.Content?.Headers.TryAddWithoutValidation(name, value);
        }

        using HttpResponseMessage answer = await (Continue ? PlainClient : Client).SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancel).ConfigureAwait(false);
        StatusCode = (int)answer.StatusCode;
        _answerHeaders = Headers(answer);
        _expected = answer.Content.Headers.ContentLength ?? -1;
        // A redirect is only left where it must not be followed: from https to http, or in a circle.
        IsStatusError = StatusCode >= 300;
        if (Method != "HEAD")
            await Receive(answer, cancel).ConfigureAwait(false);
        if (IsStatusError)
            Error = $"HTTP/1.1 {StatusCode} {answer.ReasonPhrase}";
    }

    private static HttpClient MakeClient(DecompressionMethods compression)
    {
        var handler = new SocketsHttpHandler { AutomaticDecompression = compression, PooledConnectionLifetime = TimeSpan.FromMinutes(2) };
        return new(handler) { Timeout = System.Threading.Timeout.InfiniteTimeSpan };
    }

    private static Dictionary<string, string> Headers(HttpResponseMessage answer)
    {
        var all = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (HttpHeaders group in (HttpHeaders[])[answer.Headers, answer.Content.Headers])
        {
            foreach ((string name, IEnumerable<string> values) in group)
                all[name] = string.Join(", ", values);
        }
        return all;
    }

    private async Task Receive(HttpResponseMessage answer, CancellationToken cancel)
    {
        // An error page never replaces the file.
        bool toFile = File != null && !IsStatusError;
        FileMode mode = Continue && StatusCode == 206 ? FileMode.Append : FileMode.Create;
        await using FileStream? file = toFile ? new FileStream(File!, mode, FileAccess.Write) : null;
        await using Stream source = await answer.Content.ReadAsStreamAsync(cancel).ConfigureAwait(false);
        byte[] buffer = new byte[64 * 1024];
        int count;
        while ((count = await source.ReadAsync(buffer, cancel).ConfigureAwait(false)) > 0)
        {
            if (ReceivedBytes + count > MostBytes)
                throw new InvalidDataException($"the answer is longer than {MostBytes} bytes");
            if (file != null)
            {
                await file.WriteAsync(buffer.AsMemory(0, count), cancel).ConfigureAwait(false);
            }
            else
            {
                lock (_data)
                    _data.Write(buffer, 0, count);
            }
            Interlocked.Add(ref _received, count);
        }
    }
}
