using System.Numerics;

namespace Ombrel.Client.Tests.Ui;

public sealed class PanelTests : WidgetTest
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName, _root = Content.Root;

    public PanelTests()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "UI"));
        File.WriteAllText(Path.Combine(_folder, "UI", "Shop.prefab"), """
            { "name": "Shop", "rect": {}, "components": [
                { "type": "UiPanel", "openAnim": "LeftIn", "dict": { "m_Title": "Title" }, "idDict": { "7": "Title" } } ], "children": [
                { "name": "Title", "rect": {}, "components": [ { "type": "UiText", "text": "Shop" } ] },
                { "name": "Effect", "rect": {}, "components": [ { "type": "Canvas", "overrideSorting": true, "sortingOrder": 5 } ] } ] }
            """);
        Content.Root = _folder;
    }

    public override void Dispose()
    {
        base.Dispose();
        Content.Root = _root;
        Content.Clear();
        Directory.Delete(_folder, recursive: true);
    }

    private static UiPanel Open(string group, out int id)
    {
        id = UIFramework.UI!.OpenUIForm("Assets/Res/UI/Shop.prefab", group, false, null);
        Frames(5);
        return (UiPanel)UIFramework.UI.GetUIForm(id)!.Logic;
    }

    [Fact]
    public void APanelOpensWhenAskedAndFadesOut()
    {
        var panel = Open("Middle", out int id);
        Assert.Equal("Title Title nil start", Run(panel, """
            hear(it:Get('m_Title'), it:Get(7, 4), it:Get('m_Nothing'))
            it:SetOpenAnimStartCallBack(function() hear('start') end) it:SetOpenAnimEndCallBack(function() hear('end') end)
            it:SetLuaUIDestroyCallBack(function() hear('gone') end)
            it:PlayOpenAnim()
            """));
        Assert.InRange(panel.GetComponent<CanvasGroup>()!.Alpha, 0f, 0.1f);
        Frames(30);
        Assert.Equal("end", Listen());
        Assert.Equal(1f, panel.GetComponent<CanvasGroup>()!.Alpha);
        Assert.Equal(Vector2.Zero, panel.RectTransform.AnchoredPosition);

        Run(panel, "it:Close()");
        Frames(10);
        Assert.True(panel.SceneObject.ActiveSelf);
        Frames(50);
        Assert.False(panel.SceneObject.ActiveSelf);
        Assert.Equal("gone", Listen());
        Assert.Null(UIFramework.UI!.GetUIForm(id));
        Assert.Same(panel, Open("Top", out _));
        Assert.True(panel.SceneObject.ActiveSelf);
    }

    [Fact]
    public void WhoAsksForAPanelHearsOfItOnce()
    {
        MiscConfig.Load();
        using var game = new Ombrel.Kernal.GameFacade();
        var assets = UIFramework.AssetBridge!;
        string heard = "";
        AssetLoadInfo? record = null;
        UiEventTrigger.OpenAllEventTrigger = false;
        Run(assets, "it:OpenUI('Assets/Res/UI/Nothing.prefab', 'Middle', function() hear('never') end, false, nil)");
        int id = assets.OpenUI("Assets/Res/UI/Shop.prefab", "Middle", opened =>
        {
            record = opened;
            heard += $"{opened.Asset!.Logic.Name} {opened.UserData}";
        }, false, "mine");
        Frames(5);
        Assert.Equal(("Shop mine", "", true), (heard, Listen(), UiEventTrigger.OpenAllEventTrigger));
        Assert.Null(record!.Asset);
        assets.CloseUIForm(id);
        Assert.Null(UIFramework.UI!.GetUIForm(id));
        Assert.Equal("Shop", Run(assets, "it:OpenUI('Assets/Res/UI/Shop.prefab', 'Middle', function(record) hear(record.Asset.Logic) end, false, nil)"));
    }

    [Fact]
    public void PanelsAreSortedByGroupAndPlace()
    {
        UIFramework.UI!.GetUIGroup("Bottom");
        UIFramework.UI.GetUIGroup("Middle");
        var first = Open("Middle", out _);
        var second = Open("Middle", out _);
        Assert.Equal((1020, 1040), (first.Depth, second.Depth));
        Assert.Equal(1025, first.Transform.Find("Effect")!.GetComponent<Canvas>()!.SortingOrder);
        UIFramework.UI.RefocusUIForm(first.UIForm!);
        Assert.Equal((1040, 1020), (first.Depth, second.Depth));
        Assert.Equal(1045, first.Transform.Find("Effect")!.GetComponent<Canvas>()!.SortingOrder);
    }

    [Fact]
    public void APanelWaitsForItsPicturesButNotForever()
    {
        var panel = Add<UiPanel>("Waiting", new(500));
        panel.NeedLoad = true;
        var picture = Add<UiImage>("Picture", new(100), parent: panel.Transform);
        (picture.DynamicLoad, picture.DynamicLoadPath) = (true, "Assets/Res/UI/Missing.png");
        panel.OnInit(null);
        panel.OnOpen(null);
        Run(panel, "it:SetPreprocessAssetFinishCallBack(function() hear('ready') end)");
        picture.StartDynamicLoadImage();
        Frames(60);
        Assert.Equal("", Listen());
        Frames(60, 0.1f);
        Assert.Equal("ready", Listen());
    }

    [Fact]
    public void APictureThatOthersShowDoesNotHoldAPanelBack()
    {
        const string Icon = "Assets/Res/Icon.png";
        File.Copy(Path.Combine(_root, "UI", "Icon.png"), Path.Combine(_folder, "Icon.png"));
        Add<UiImage>("Other", new(100)).SetImage(Icon);
        Frames(5);
        var panel = Add<UiPanel>("Waiting", new(500));
        panel.NeedLoad = true;
        var picture = Add<UiImage>("Picture", new(100), parent: panel.Transform);
        (picture.DynamicLoad, picture.DynamicLoadPath) = (true, Icon);
        picture.StartDynamicLoadImage();
        panel.OnInit(null);
        panel.OnOpen(null);
        Run(panel, "it:SetPreprocessAssetFinishCallBack(function() hear('ready') end)");
        Frames(3);
        Assert.Equal("ready", Listen());
    }

    [Theory]
    [InlineData(PanelAnimtionType.RightOut, 1500, 40, 1)]
    [InlineData(PanelAnimtionType.RightIn, 0, 0, 1)]
    [InlineData(PanelAnimtionType.Magnify, 0, 0, 1)]
    [InlineData(PanelAnimtionType.Lessen, 30, 40, 0)]
    [InlineData((PanelAnimtionType)9, 0, 0, 1)]
    public void AnimationsEndWhereTheyShould(PanelAnimtionType type, float x, float y, float scale)
    {
        var panel = Add<UiPanel>("Panel", new(500), new(30, 40));
        int ends = 0;
        panel.PanelAnimtion.PlayAnim(panel, type, () => ends++, null);
        Frames(40);
        Assert.Equal(1, ends);
        Assert.Equal((new Vector2(x, y), new Vector3(scale)), (panel.RectTransform.AnchoredPosition, panel.Transform.LocalScale));
    }

    [Fact]
    public void AnAnimatorTellsWhenItsStateHasEnded()
    {
        var panel = new SceneObject("Box", Root.Transform, rect: true);
        var helper = panel.AddComponent<AnimatorHelper>();
        panel.AddComponent<Animator>().Clips =
        [
            new("Idle", 1f, true, []),
            new("Enter", 0.5f, false, [new CurveTrack("", "Transform.LocalScale.X", Curve.Linear(0f, 3f))], [new() { Name = "FrameEvent1", Time = 0.2f }]),
        ];
        var text = panel.AddComponent<UiText>();
        Assert.Equal("0.5", Run(text, "hear(it:OpenUIAnimtion('Enter', 2, true, function() hear('end') end))"));
        Run(helper, "it:SetFrameEvent1(function() hear('event') end)");
        Frames(20);
        Assert.Equal("event", Listen());
        Frames(20);
        Assert.Equal("end", Listen());
        Assert.False(panel.GetComponent<Animator>()!.Enabled);
    }
}
