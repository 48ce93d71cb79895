using System.Diagnostics;
using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Common.Bootstrap;
using Ombrel.Client.Tests.Base;
using RemoteFileRepo.Runtime;

using Manifest = Assets.Scripts.Downloader.Manifest;

namespace Ombrel.Client.Tests.App;

/// <summary>Players without a publisher's key take new files from a server that proves who it is, and from no other.</summary>
[Collection("window")]
public sealed class TrustedServerTests : IDisposable
{
    private const string CertificateVariable = "OMBREL_TEST_CERTIFICATE";

    private readonly ContentServer _server = new();
    private readonly SynchronizationContext? _context = SynchronizationContext.Current;

    public TrustedServerTests()
    {
        MainLoop.Install();
        Environment.SetEnvironmentVariable("OMBREL_UPDATEKEY", null);
    }

    public void Dispose()
    {
        SynchronizationContext.SetSynchronizationContext(_context);
        Environment.SetEnvironmentVariable("OMBREL_CDN2", null);
        Preferences.Delete(nameof(GlobalConfig.RemoteCatalogUrlOverride));
        _server.Dispose();
    }

    /// <summary>Whom it trusts a process reads once, so this one has its own.</summary>
    [Fact]
    public void OnlyACertificateStandsInForASignature()
    {
        if (!OperatingSystem.IsLinux())
            Assert.Skip("only there a variable names whom a process trusts");
        if (Environment.GetEnvironmentVariable(CertificateVariable) is not { } path)
        {
            RunAgainWithACertificate();
            return;
        }
        using X509Certificate2 known = X509CertificateLoader.LoadPkcs12FromFile(path, null), unknown = MakeCertificate();
        using SecureServer trusted = new(_server.Address, known), stranger = new(_server.Address, unknown);
        PublishUnsigned("1.0.1", 'o');

        Assert.Null(Ask(_server.Address));
        Assert.Null(Ask(stranger.Address));
        Assert.Null(Ask(stranger.Address, second: _server.Address));
        GlobalConfig.RemoteCatalogUrlOverride = trusted.Address; // whoever speaks for the game server may have a certificate, too
        Assert.Null(Ask(stranger.Address));
        Assert.Throws<IOException>(() => AskForLibraries(_server.Address));
        Assert.Empty(_server.Requests);

        File.Copy(Path.Combine(_server.Folder, "version.xml"), Path.Combine(_server.Folder, "elsewhere.xml"));
        _server.Special = (name, context) => name == "version.xml" && Redirect(context, _server.Address + "Desktop/elsewhere.xml");
        Assert.Null(Ask(trusted.Address));
        Assert.DoesNotContain("elsewhere.xml", _server.Requests);
        _server.Special = null;

        Assert.NotNull(AskForLibraries(trusted.Address));
        File.WriteAllText(Path.Combine(_server.Folder, "assets/a.ab"), new string('f', 1000));
        Assert.Equal(DownloadError.Incomplete, Update(Ask(trusted.Address)!)); // not the file of the list
        PublishUnsigned("1.0.2", 'n');
        Assert.Equal(DownloadError.None, Update(Ask(trusted.Address)!));
        Assert.Equal(new string('n', 1000), File.ReadAllText(BuildConfig.WritablePath + "assets/a.ab"));
    }

    private static void RunAgainWithACertificate()
    {
        string folder = Directory.CreateTempSubdirectory("certificate").FullName, path = Path.Combine(folder, "server.pfx");
        using X509Certificate2 certificate = MakeCertificate();
        File.WriteAllBytes(path, certificate.Export(X509ContentType.Pkcs12));
        File.WriteAllText(path + ".pem", certificate.ExportCertificatePem());
        var start = new ProcessStartInfo(
            Path.ChangeExtension(typeof(TrustedServerTests).Assembly.Location, null),
            ["-method", $"{typeof(TrustedServerTests).FullName}.{nameof(OnlyACertificateStandsInForASignature)}"]) { RedirectStandardOutput = true };
        start.Environment[CertificateVariable] = path;
        start.Environment["SSL_CERT_FILE"] = path + ".pem";
        using Process process = Process.Start(start)!;
        string output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        Directory.Delete(folder, recursive: true);
        Assert.True(process.ExitCode == 0, output);
    }

    /// <summary>For this machine, by an authority of its own.</summary>
    private static X509Certificate2 MakeCertificate()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=test", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddIpAddress(IPAddress.Loopback);
        request.CertificateExtensions.Add(names.Build());
        return request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
    }

    /// <summary>As other tools than ours make a version.</summary>
    private void PublishUnsigned(string version, char letter)
    {
        _server.Add("assets/a.ab", 1000, letter);
        _server.Publish(version);
        File.Delete(Path.Combine(_server.Folder, "version.xml.sig"));
        File.WriteAllText(Path.Combine(_server.Folder, "version.xml"), $"<root>\r\n  <data version=\"{version}\" size=\"0\" type=\"0\" />\r\n</root>");
        File.WriteAllText(Path.Combine(_server.Folder, "manifest.json"), """{ "Version": "1.0.0", "Files": [], "Hashes": [], "Size": [] }""");
    }

    private static VersionData? Ask(string address, string? second = null)
    {
        Environment.SetEnvironmentVariable("OMBREL_REMOTECATALOGURL", address);
        Environment.SetEnvironmentVariable("OMBREL_CDN2", second == null ? null : second + "Desktop");
        GlobalConfig.UnloadAll();
        VersionData? found = null;
        bool isDone = false;
        var packaged = new VersionData();
        packaged.ParseWithXml("<data version=\"0.0.0\" />");
        var downloader = new VersionDataDownloader(BuildConfig.WritablePath + "version.xml.temp", packaged, (_, version) => (found, isDone) = (version, true));
        downloader.Start();
        Assert.True(ContentServer.Until(() => isDone));
        downloader.Stop();
        return found;
    }

    private static FetchRemoteManifestResult? AskForLibraries(string address)
    {
        Task<FetchRemoteManifestResult?> answer = new FileRepo(address + "Desktop", "Set").FetchRemoteManifest();
        Assert.True(ContentServer.Until(() => answer.IsCompleted));
        return answer.GetAwaiter().GetResult();
    }

    private static DownloadError Update(VersionData remote)
    {
        var packaged = new VersionData();
        packaged.ParseWithXml("<data version=\"0.0.0\" />");
        var downloader = new Downloader(packaged, remote, new Manifest());
        DownloadError? result = null;
        downloader.CheckSubVersion((error, bytes) =>
        {
            Assert.Equal((DownloadError.None, 1000ul), (error, bytes));
            downloader.DownloadSubVersion(problem => result = problem, static (_, _) => { });
        });
        Assert.True(ContentServer.Until(() => result != null));
        downloader.Stop();
        return result!.Value;
    }

    private static bool Redirect(HttpListenerContext context, string address)
    {
        context.Response.Redirect(address);
        return true;
    }
}
