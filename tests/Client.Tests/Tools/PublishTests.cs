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
        string game = Path.Combine(_folder, "content"), signature = Path.Combine(_folder, "server/Desktop/version.xml.sig");
        Directory.CreateDirectory(Path.Combine(game, "Lua"));
        File.WriteAllText(Path.Combine(game, "Lua/Main.bytes"), "");
        Assert.Equal(0, Run(game, "1.0.1", "key.pem"));
        byte[] signed = File.ReadAllBytes(signature);
        Assert.Equal(1, Run(game, "1.0.2", "kye.pem"));
        Assert.Equal(1, Run(game, "1.0.1", "key.pem"));
        Assert.Equal(1, Run(_folder, "1.0.2", "key.pem"));
        Assert.Equal(signed, File.ReadAllBytes(signature));
        Assert.False(File.Exists(Path.Combine(_folder, "kye.pem")));
        Assert.Equal(0, Run(game, "1.0.2", "key.pem"));

        int Run(string source, string version, string key) => (int)typeof(ContentPacker).Assembly.EntryPoint!.Invoke(
            null, [(string[])[source, Path.Combine(_folder, "server"), version, Path.Combine(_folder, key)]])!;
    }
}
