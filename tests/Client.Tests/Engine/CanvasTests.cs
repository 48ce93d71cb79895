using System.Numerics;
using Ombrel.Engine;

namespace Ombrel.Client.Tests.Engine;

/// <summary>Layout and pointers without a window.</summary>
public sealed class CanvasTests : IDisposable
{
    private readonly SceneObject _root;

    public CanvasTests()
    {
        Platform.UseHeadless(1080, 1920);
        Clock.Reset();
        SceneManager.Reset();
        _root = new SceneObject("UI");
        _root.AddComponent<Canvas>();
    }

    public void Dispose()
    {
        SceneManager.Reset();
        Platform.UseHeadless();
    }

    private static T Add<T>(Transform parent, string name, Vector2 size, Vector2 place = default) where T : Component, new()
    {
        var made = new SceneObject(name, parent, rect: true);
        (made.RectTransform!.SizeDelta, made.RectTransform.AnchoredPosition) = (size, place);
        return made.AddComponent<T>();
    }

    private static Button AddButton(Transform parent, string name, Vector2 size, Vector2 place, List<string> clicks)
    {
        var button = Add<Image>(parent, name, size, place).SceneObject.AddComponent<Button>();
        button.Clicked += () => clicks.Add(name);
        return button;
    }

    private static void Frame() => EngineLoop.Frame(1f / 60);

    private static void Click(Vector2 pixel)
    {
        Platform.Input.FeedMouse(pixel);
        Platform.Input.FeedButton(0, true);
        Frame();
        Platform.Input.FeedButton(0, false);
        Frame();
    }

    [Theory]
    [InlineData(1080, 1920, 1f)]
    [InlineData(1080, 2400, 1f)]
    [InlineData(540, 960, 0.5f)]
    [InlineData(1920, 1080, 0.5625f)]
    public void ACornerKeepsItsDistanceInEveryWindow(int width, int height, float scale)
    {
        var corner = Add<Image>(_root.Transform, "Corner", new(200, 100)).RectTransform;
        (corner.AnchorMin, corner.AnchorMax, corner.Pivot, corner.AnchoredPosition) = (Vector2.One, Vector2.One, Vector2.One, new(-10));
        Platform.Window.Resize(width, height);
        Frame();
        Span<Vector3> corners = stackalloc Vector3[4];
        corner.GetWorldCorners(corners);
        Assert.Equal(width - 10 * scale, corners[2].X, 2);
        Assert.Equal(height - 10 * scale, corners[2].Y, 2);
        Assert.Equal(width - 210 * scale, corners[0].X, 2);
        Assert.Equal(height - 110 * scale, corners[0].Y, 2);
    }

    [Fact]
    public void AClickReachesOnlyTheUpperOfTwoButtons()
    {
        var clicks = new List<string>();
        foreach (int order in (int[])[100, 91])
        {
            var layer = Add<Canvas>(_root.Transform, $"{order}", new(400));
            (layer.OverrideSorting, layer.SortingOrder) = (true, order);
            AddButton(layer.Transform, $"button {order}", new(300, 100), default, clicks);
        }
        Frame();
        Click(new(540, 960));
        Assert.Equal(["button 100"], clicks);
    }
}
