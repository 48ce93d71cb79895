using System.Security.Cryptography;
using Ombrel.Publish;
using Content = Ombrel.Engine.Content;

namespace Ombrel.Client.Tests.Tools;

[Collection("window")]
public sealed class PublishTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("publish").FullName;
    private readonly string _content = Content.Root;

    public void Dispose()
    {
        Content.Root = _content;
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Players would be locked out, get nothing new, or have nothing to play.</summary>
    [Fact]
    public void WhatWouldHarmPlayersIsRefused()
    {
        string game = Path.Combine(_folder, "content"), server = Path.Combine(_folder, "server/Desktop");
        Directory.CreateDirectory(Path.Combine(game, "Lua"));
        File.WriteAllText(Path.Combine(game, "Lua/Main.bytes"), "");
        Assert.Null(Refusal(game, "1.0.2", "key.pem"));
        Assert.Null(Refusal(game, "1.0.1", "other.pem", "elsewhere"));
        using (ECDsa key = ECDsa.Create())
            File.WriteAllText(Path.Combine(_folder, "public.pem"), key.ExportSubjectPublicKeyInfoPem());
        DateTime written = LastWrite();

        Assert.Contains("higher number", Refusal(game, "1.0.2", "key.pem"));
        Assert.Contains("higher number", Refusal(game, "1.0.1", "key.pem"));
        Assert.Contains("Lua/Main.bytes", Refusal(_folder, "1.0.3", "key.pem"));
        Assert.Contains("kye.pem", Refusal(game, "1.0.3", "kye.pem"));
        Assert.Contains("other.pem", Refusal(game, "1.0.3", "other.pem"));
        Assert.Contains("no private key", Refusal(game, "1.0.3", "public.pem"));
        Assert.Contains("no private key", Refusal(game, "1.0.3", "server/Desktop/version.xml"));
        Assert.Contains("players get", Refusal(game, "1.0.3", "content/key.pem"));
        Assert.Contains("players get", Refusal(game, "1.0.3", "key.pem", "content/server"));
        Assert.Contains("linux-x64", Refusal(Path.Combine(game, "Lua"), "1.0.3", "key.pem", "server", "--libraries"));
        Assert.Contains("players get", Refusal(game, "1.0.3", "content/Lua/key.pem", "server", "--libraries"));
        string twin = Path.Combine(game, "Assets/Res/HERO.txt");
        Directory.CreateDirectory(Path.GetDirectoryName(twin)!);
        File.WriteAllText(twin, "");
        File.WriteAllText(Path.Combine(game, "hero.txt"), "");
        Assert.Contains("letter case", Refusal(game, "1.0.3", "key.pem"));
        Assert.Equal(written, LastWrite());
        Assert.False(File.Exists(Path.Combine(_folder, "kye.pem")));
        File.Delete(twin);
        Assert.Null(Refusal(game, "1.0.3", "key.pem"));

        DateTime LastWrite() => Directory.GetFiles(server, "*", SearchOption.AllDirectories).Max(File.GetLastWriteTimeUtc);
    }

    /// <summary>What the publisher reads when nothing was published.</summary>
    private string? Refusal(string source, string version, string key, string output = "server", params string[] options)
    {
        TextWriter error = Console.Error;
        using var told = new StringWriter();
        Console.SetError(told);
        try
        {
            string[] arguments = [.. options, source, Path.Combine(_folder, output), version, Path.Combine(_folder, key)];
            return (int)typeof(ContentPacker).Assembly.EntryPoint!.Invoke(null, [arguments])! == 0 ? null : told.ToString();
        }
        finally
        {
            Console.SetError(error);
        }
    }
}
