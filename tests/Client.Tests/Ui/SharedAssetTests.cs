using System.Numerics;
using ClientOnly.View;
using Ombrel.Client.Tests.Base;

namespace Ombrel.Client.Tests.Ui;

public sealed class SharedAssetTests : WidgetTest
{
    private const string Shapes = "Assets/Res/UI/Shapes.png", Icon = "Assets/Res/UI/Icon.png";

    private static AssetBridgeComponent Assets => UIFramework.AssetBridge!;

    private readonly List<AssetCache<Sprite>> _got = [];

    [Fact]
    public void APictureIsLoadedOnceAndGoesWithItsLastHolder()
    {
        Show(1, Shapes);
        Show(2, Shapes);
        Assert.Empty(_got);
        Frames(3);
        Assert.Equal(2, _got.Count);
        Assert.Same(_got[0], _got[1]);
        Assert.Equal((2, 1), (_got[0].Count, AssetsFactory.Instance.RefCountOf(Shapes)));
        Show(3, Shapes);
        Assert.Equal(3, _got.Count);

        Show(1, Icon);
        Assets.RemoveTexture2D(2, Icon);
        Frames(3, 2f);
        Assert.Equal((1, 1), (_got[0].Count, AssetsFactory.Instance.RefCountOf(Shapes)));
        Assets.RemoveTexture2D(3, Shapes);
        Frames(3, 2f);
        Assert.Equal((0, 1), (AssetsFactory.Instance.RefCountOf(Shapes), AssetsFactory.Instance.RefCountOf(Icon)));
    }

    [Fact]
    public void APictureThatNobodyWaitsForAnyMoreReachesNobody()
    {
        Show(1, Shapes);
        Assets.RemoveTexture2D(1, Shapes);
        Assets.Release();
        Frames(3);
        Assert.Empty(_got);
        Assert.Equal(0, AssetsFactory.Instance.RefCountOf(Shapes));
    }

    [Fact]
    public void ASpriteCanBeAPartOfItsPicture()
    {
        var part = new FloatDictionary();
        string[] keys = ["rectX", "rectY", "rectWidth", "rectHeight", "pivotX", "pivotY", "pixelsPerUnit", "borderX", "borderY", "borderZ", "borderW"];
        for (int i = 0; i < keys.Length; i++)
            part.Add(keys[i], i + 1);
        Show(1, Shapes, part);
        Frames(3);
        Sprite sprite = _got[0].Asset!;
        Assert.Equal((new Rect(1, 2, 3, 4), new Vector2(5, 6), 7f, new Vector4(8, 9, 10, 11)), (sprite.Pixels, sprite.Pivot, sprite.PixelsPerUnit, sprite.Border));
    }

    [Fact]
    public void EachMaterialIsACopy()
    {
        AssetCache<Material>? got = null;
        string path = Assets.GetMaterialsAsset(AssetBridgeComponent.GrayMaterial);
        Assets.LoadNewMaterial(1, Root, path, entry => got = entry, false);
        Frames(3);
        Assert.NotSame(Content.Load<Material>(path), got!.Asset);
    }

    [Fact]
    public void TextsComeFromTheFileOfTheLanguage()
    {
        Frames(3);
        LocalizationComponent texts = UIFramework.Localization!;
        Assert.NotEmpty(texts.GetString("167"));
        var battle = new GamePresentation();
        Assert.Equal((texts.GetString("167"), "Irma"), (battle.GetText("167"), battle.GetText("Irma")));
        var complaints = new List<string>();
        void Hear(LogLevel level, string text) => complaints.Add(text);
        Log.Written += Hear;
        Assets.ReadLocalizationFile("a|\r\na|one|more\r\na|two\r\nb|half\nc|lost\r\nnothing\r\n");
        Log.Written -= Hear;
        Assert.StartsWith("Language.txt: the line of b ", Assert.Single(complaints));
        Assert.Equal(["one", "half\nc", "", "", ""], new[] { "a", "b", "c", "nothing", "" }.Select(texts.GetString));
        texts.SetLanguage(texts.CurrentLanguage);
        Assert.Equal("one", texts.GetString("a"));
        texts.SetLanguage(1);
        Assert.Empty(texts.GetString("a"));
    }

    [Fact]
    public void APictureFromTheWebIsLoadedOnceForAllWhoStillWait()
    {
        int requests = 0;
        byte[] file = File.ReadAllBytes(Content.PathOf(Icon));
        using var server = new TestServer(context =>
        {
            Interlocked.Increment(ref requests);
            context.Response.OutputStream.Write(file);
        });
        for (int widget = 1; widget <= 3; widget++)
            Assets.DownloadTextureToImageAsync(widget, Root, server.Address + "head.png", default, _got.Add, false);
        Assets.CancelDownloadImage(1);
        Texture? texture = null;
        Assets.DownloadImage(4, server.Address + "old.png", _ => Assert.Fail("an older request answers a newer one"));
        Assets.DownloadImage(4, server.Address + "new.png", loaded => texture = (Texture)loaded);
        for (int i = 0; i < 1000 && (_got.Count == 0 || texture == null || requests < 3); i++)
        {
            Thread.Sleep(5);
            Frames(1);
        }
        Assert.Equal((2, 3, server.Address + "new.png"), (_got.Count, requests, texture!.Name));
        Texture shared = _got[0].Asset!.Texture;
        for (int widget = 1; widget <= 3; widget++)
            Assets.RemoveTexture2D(widget, server.Address);
        Assets.Release();
        Assert.True(shared.Released);
    }

    [Fact]
    public void WhatFailedOnceIsAskedForAgain()
    {
        int requests = 0;
        byte[] file = File.ReadAllBytes(Content.PathOf(Icon));
        using var server = new TestServer(context =>
        {
            if (Interlocked.Increment(ref requests) == 1)
                context.Response.StatusCode = 404;
            else
                context.Response.OutputStream.Write(file);
        });
        for (int attempt = 1; attempt <= 2; attempt++)
        {
            Assets.DownloadTextureToImageAsync(1, Root, server.Address + "head.png", default, _got.Add, false);
            for (int i = 0; i < 100 && _got.Count == 0; i++)
            {
                Thread.Sleep(5);
                Frames(1);
            }
        }
        Assert.Equal((1, 2), (_got.Count, requests));
    }

    private void Show(int widget, string path, FloatDictionary? part = null) =>
        Assets.LoadTexture2DToImageAsync(widget, Root, path, default, _got.Add, part ?? new(), false, true);
}
