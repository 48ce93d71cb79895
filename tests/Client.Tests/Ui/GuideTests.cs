using System.Numerics;

namespace Ombrel.Client.Tests.Ui;

public sealed class GuideTests : WidgetTest
{
    [Fact]
    public void OnlyTheHoleLetsClicksThrough()
    {
        int clicks = 0;
        Button button = Add<Image>("Button", new(200, 100), new(100, 0)).SceneObject.AddComponent<Button>();
        button.Clicked += () => clicks++;
        GuideMask mask = Add<GuideMask>("Mask", new(1080, 1920));
        RectTransform marker = Add<UiBase>("Marker", new(10, 10), parent: mask.Transform).RectTransform!;
        typeof(GuideMask).GetField("_target", System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!.SetValue(mask, marker);
        Frames(2);
        Click(new(640, 960));
        Assert.Equal(0, clicks);
        mask.SetTarget(button.RectTransform);
        Frames(2);
        Click(new(640, 960));
        Assert.Equal(1, clicks);
        Assert.Equal((new Vector2(100, 0), new Vector2(200, 100)), (marker.AnchoredPosition, marker.Rect.Size));
    }

    [Fact]
    public void AGuidePassesClicksToItsTargetAlone()
    {
        var heard = new List<string>();
        Button button = Add<Image>("Button", new(200, 100), new(100, 0)).SceneObject.AddComponent<Button>();
        button.Clicked += () => heard.Add("click");
        var guide = new SceneObject("Guide", Root.Transform, rect: true);
        Image shade = Add<Image>("raycast", new(1080, 1920), parent: guide.Transform);
        UiBase frame = Add<UiBase>("select", new(10, 10), parent: guide.Transform);
        NoviceGuide novice = guide.AddComponent<NoviceGuide>();
        bool isStory = false;
        novice.IsStopByStory = () => isStory;
        novice.onGuideClick = target => heard.Add(target?.Name ?? "nothing");
        novice.Init(button.Transform, 2, default, new(-1, 80), button.Transform);
        Frames(2);
        Assert.Equal((200f, 80f, 2f), (shade.Material!.GetFloat("_Width"), shade.Material.GetFloat("_Height"), shade.Material.GetFloat("_Power")));
        Assert.Equal(new(100, 0, 0, 0), shade.Material.GetVector("_Center"));
        Assert.Equal((new Vector2(200, 80), button.Transform.Position), (frame.RectTransform!.SizeDelta, frame.Transform.Position));
        Click(new(640, 960));
        Click(new(100, 100));
        Platform.Input.FeedMouse(new(640, 960));
        foreach (bool isDown in (ReadOnlySpan<bool>)[true, false])
        {
            Platform.Input.FeedButton(1, isDown);
            Frames(1);
        }
        isStory = true;
        Click(new(640, 960));
        Assert.Equal(["click", "Button", "nothing", "Button"], heard);
    }

    [Fact]
    public void MarblesRunDownTheirWay()
    {
        var board = new SceneObject("Board", Root.Transform, rect: true);
        Add<Image>("ball", new(10, 10), parent: board.Transform);
        HoodleBehavior marbles = board.AddComponent<HoodleBehavior>();
        marbles.hoodlePathData.pathDataList.Add(new() { id = 7, positions = { new(1, 2) } });
        int ends = 0;
        Assert.Null(marbles.GenerateBall(8, null));
        SceneObject ball = marbles.GenerateBall(7, _ => ends++)!;
        Frames(1, 0.0201f);
        Assert.Equal(new(1, 2), ball.RectTransform!.AnchoredPosition);
        Frames(1, 0.0201f);
        Assert.Equal((new Vector2(1, -48), 0), (ball.RectTransform.AnchoredPosition, ends));
        Frames(1, 0.0201f);
        Assert.Equal((false, 1), (ball.ActiveSelf, ends));
        Assert.Same(ball, marbles.GenerateBall(7, null));
    }

    [Fact]
    public void ScriptsForAPanelAreWrittenFromItsTable()
    {
        UiPanel panel = Add<UiPanel>("Shop", new(500));
        UiDictionary list = Add<UiDictionary>("List", new(500), parent: panel.Transform);
        var table = new MyDictionary { { "m_Buym_", Add<UiButton>("Buy", new(50), parent: list.Transform).SceneObject }, { "Plain", new("Plain", list.Transform) } };
        UIDictionaryAutoCreate.CreateAllDictionaryString(list.SceneObject, table);
        Assert.Equal("""
            self.m_Buym_ = self.List:Get("m_Buym_",ComType.UiButton) ---@type GameSpace.UiButton
            self.Plain = self.List:Get("Plain",ComType.Transform) ---@type Ombrel.Engine.Transform

            """, Platform.Window.Clipboard);
        UIDictionaryAutoCreate.CreateAllDictionaryComponentEvent(list.SceneObject, table);
        Assert.Equal("self.m_Buym_:SetLuaClickListener(Handler(self,self.BuyOnClick))\n", Platform.Window.Clipboard);
        UIDictionaryAutoCreate.CreateAllDictionaryComponentListener(list.SceneObject, table);
        Assert.Equal("function Shop:BuyOnClick(...) \n end\n", Platform.Window.Clipboard);
    }
}
