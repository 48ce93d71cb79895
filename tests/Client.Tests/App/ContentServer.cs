using System.Net;
using System.Security.Cryptography;
using System.Text;
using Common.Bootstrap;
using Ombrel.Client.Tests.Base;
using Ombrel.Publish;
using Content = Ombrel.Engine.Content;

namespace Ombrel.Client.Tests.App;

/// <summary>A web server with published content, and a program that knows its key and has an empty folder for downloads.</summary>
internal sealed class ContentServer : IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("updates").FullName;
    private readonly string _content = Content.Root;
    private readonly ECDsa _key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
    private readonly TestServer _server;
    private readonly StringBuilder _manifest = new();
    private readonly List<string> _requests = [];
    private int _inFlight;

    public ContentServer()
    {
        _server = new(Answer, sideBySide: true);
        AppPaths.Redirect(Path.Combine(_root, "player"));
        Environment.SetEnvironmentVariable("OMBREL_REMOTECATALOGURL", _server.Address);
        Environment.SetEnvironmentVariable("OMBREL_UPDATEKEY", Convert.ToBase64String(_key.ExportSubjectPublicKeyInfo()));
        GlobalConfig.UnloadAll();
        VersionData.CDN1Avalible = true;
        Clock.Reset();
    }

    public string Address => _server.Address;

    public string Folder => Path.Combine(_root, "Desktop");

    public string Player => Path.Combine(_root, "player");

    /// <summary>Names of the files that were asked for since <see cref="Forget"/>.</summary>
    public string[] Requests
    {
        get
        {
            lock (_requests)
                return [.. _requests];
        }
    }

    public List<string> Ranges { get; } = [];

    public int MostAtOnce { get; private set; }

    /// <summary>Answers in the server's place, unless it says no.</summary>
    public Func<string, HttpListenerContext, bool>? Special { get; set; }

    public void Dispose()
    {
        SceneManager.Reset();
        _server.Dispose();
        AssetsFactory.Manifest = null;
        (VersionData.Current, VersionData.Remote) = (null, null);
        Environment.SetEnvironmentVariable("OMBREL_REMOTECATALOGURL", null);
        Environment.SetEnvironmentVariable("OMBREL_UPDATEKEY", null);
        Environment.SetEnvironmentVariable("OMBREL_REMOTECATALOGNAME", null);
        GlobalConfig.UnloadAll();
        AppPaths.Redirect(null);
        Content.Root = _content;
        Content.Clear();
        Directory.Delete(_root, recursive: true);
    }

    public byte[] Sign(byte[] file) => _key.SignData(file, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);

    public void Forget()
    {
        lock (_requests)
            _requests.Clear();
    }

    /// <summary>Packs a whole game.</summary>
    public void Publish(string content, string version)
    {
        ContentPacker.Pack(content, Folder, version, _key);
        Content.Root = _content;
    }

    public void PublishLibraries(string libraries, string version)
    {
        LibraryPacker.Pack(libraries, Folder, version, _key);
        Environment.SetEnvironmentVariable("OMBREL_REMOTECATALOGNAME", LibraryPacker.CatalogName);
        GlobalConfig.UnloadAll();
    }

    /// <summary>A file of one letter repeated, and its line in the manifest.</summary>
    public void Add(string name, int size, char letter = 'x', int priority = 0)
    {
        byte[] file = Encoding.ASCII.GetBytes(new string(letter, size));
        string path = Path.GetFullPath(Path.Combine(Folder, name));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, file);
        _manifest.Append($"{name} {Convert.ToHexStringLower(MD5.HashData(file))} {size} {priority}\n");
    }

    /// <summary>Signs what was added since the last version.</summary>
    public VersionData Publish(string version)
    {
        ContentPacker.Sign(Folder, version, Encoding.UTF8.GetBytes(_manifest.ToString()), _key);
        _manifest.Clear();
        var published = new VersionData();
        published.ParseWithFilePath(Path.Combine(Folder, "version.xml"));
        return published;
    }

    /// <summary>Draws frames until something is so, for some seconds at most.</summary>
    public static bool Until(Func<bool> isSo, int seconds = 30)
    {
        for (long end = Environment.TickCount64 + seconds * 1000; Environment.TickCount64 < end; Thread.Sleep(1))
        {
            EngineLoop.Frame(1f / 60);
            if (isSo())
                return true;
        }
        return false;
    }

    private void Answer(HttpListenerContext context)
    {
        string name = Uri.UnescapeDataString(context.Request.Url!.AbsolutePath)["/Desktop/".Length..];
        lock (_requests)
        {
            _requests.Add(name);
            if (context.Request.Headers["Range"] is { } range)
                Ranges.Add(range);
            MostAtOnce = Math.Max(MostAtOnce, ++_inFlight);
        }
        bool isAnswered = true;
        try
        {
            isAnswered = Special?.Invoke(name, context) == true;
        }
        finally
        {
            // Who has his last byte may ask for the next file before this one's answer has returned.
            lock (_requests)
                _inFlight--;
        }
        if (isAnswered)
            return;
        string path = Path.Combine(Folder, name);
        if (File.Exists(path))
            Send(context, File.ReadAllBytes(path));
        else
            context.Response.StatusCode = 404;
    }

    private static void Send(HttpListenerContext context, byte[] file)
    {
        int from = 0;
        if (context.Request.Headers["Range"] is { } range)
        {
            from = int.Parse(range["bytes=".Length..^1]);
            context.Response.StatusCode = 206;
        }
        context.Response.ContentLength64 = file.Length - from;
        context.Response.OutputStream.Write(file, from, file.Length - from);
    }
}
