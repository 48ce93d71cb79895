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
        UiPanel panel = Open("Middle", out int id);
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
        Frames(12);
        Assert.False(panel.SceneObject.ActiveSelf);
        Assert.Equal("gone", Listen());
        Assert.Null(UIFramework.UI!.GetUIForm(id));
        Assert.Same(panel, Open("Top", out _));
        Assert.True(panel.SceneObject.ActiveSelf);
        Assert.Equal("Top", panel.Transform.Parent!.SceneObject.Name);
    }

    /// <summary>Whatever happens to it on its way, a panel that isn't seen takes no clicks, and one that is closed is away.</summary>
    [Theory]
    [InlineData("it:Close()", 10, "it:Close()", false)]
    [InlineData("it:Close()", 10, "it:SetActive(false)", false)]
    [InlineData("it:Close()", 10, "it:PlayOpenAnim()", true)]
    [InlineData("it:Close()", 10, "it:SetVisible(false)", false)]
    [InlineData("it:SetVisible(false)", 10, "it:SetVisible(true)", false)]
    [InlineData("it:SetVisible(false)", 10, "it:SetVisible(true) it:PlayOpenAnim()", true)]
    [InlineData("it:SetVisible(false)", 30, "it:PlayOpenAnim()", true)]
    [InlineData("it:SetVisible(false)", 10, "it:Close()", false)]
    [InlineData("ui:CloseUIForm(it.UIForm)", 10, "it:PlayOpenAnim()", false)]
    [InlineData("ui:CloseUIForm(it.UIForm)", 10, "it:Close()", false)]
    [InlineData("it:Close()", 10, "ui:CloseUIForm(it.UIForm)", false)]
    [InlineData("ui:CloseUIForm(it.UIForm)", 30, "it:FadeIn() it:SetCanvasGroupAlpha(1)", false)]
    public void NoPanelStaysAsAWall(string first, int frames, string then, bool isSeen)
    {
        UiButton behind = Add<UiButton>("Behind", new(300));
        behind.SceneObject.AddComponent<UiImage>();
        Run(behind, "it:SetLuaClickListener(function() hear('behind') end)");
        UiPanel panel = Open("Middle", out int id);
        panel.SceneObject.AddComponent<UiImage>();
        panel.RectTransform.SizeDelta = new(600);
        Lua.Publish(typeof(UIFramework));
        Run(panel, "ui = Host.UIFramework.UI it:PlayOpenAnim()");
        Frames(30);
        Click(new(540, 960));
        Assert.Equal("", Listen());
        Run(panel, first);
        Frames(frames);
        Run(panel, then);
        Frames(60);
        Click(new(540, 960));
        Assert.Equal((isSeen ? "" : "behind", isSeen ? PanelState.Open : PanelState.Closed), (Listen(), panel.State));
        UIFramework.UI!.CloseUIForm(id);
        Frames(30);
        Assert.False(panel.Available || panel.SceneObject.ActiveSelf);
    }

    /// <summary>A script may place its panel itself, which then comes without a movement.</summary>
    [Theory]
    [InlineData("it:SetAnchoredPositionXY(0, 0)")]
    [InlineData("it:PlayOpenAnim()")]
    public void APanelThatIsSeenTakesClicksAndFadesAway(string show)
    {
        UiPanel panel = Open("Middle", out int id);
        panel.RectTransform.SizeDelta = new(600);
        panel.SceneObject.AddComponent<UiImage>();
        Run(panel.SceneObject.AddComponent<UiButton>(), "it:SetLuaClickListener(function() hear('clicked') end)");
        Run(panel, show);
        Frames(30);
        Click(new(540, 960));
        Assert.Equal(("clicked", 1f), (Listen(), panel.GetComponent<CanvasGroup>()!.Alpha));
        Run(panel, "it:Close()");
        Frames(5);
        Assert.InRange(panel.GetComponent<CanvasGroup>()!.Alpha, 0.1f, 0.9f);
        Frames(30);
        Assert.Null(UIFramework.UI!.GetUIForm(id));
    }

    /// <summary>They are started while the panel is filled, before it appears.</summary>
    [Fact]
    public void TimersOfAPanelRingUntilItCloses()
    {
        UiPanel panel = Open("Middle", out _);
        Run(panel, """
            it:CallLater(0.1, function() hear('one') end)
            it:PlayOpenAnim()
            it:CallLater(0.2, function() hear('two') end)
            it:PlayOpenAnim()
            it:CallLater(0.7, function() hear('late') end)
            """);
        Frames(30);
        Assert.Equal(("one two", Vector2.Zero), (Listen(), panel.RectTransform.AnchoredPosition));
        Run(panel, "it:Close()");
        Frames(30);
        Assert.Equal("", Listen());
    }

    [Fact]
    public void PicturesOpenNoPanelThatIsAway()
    {
        File.Copy(Path.Combine(_root, "UI", "Icon.png"), Path.Combine(_folder, "UI", "Icon.png"));
        // Written so, the picture isn't loaded along with the panel.
        File.WriteAllText(Path.Combine(_folder, "UI", "Shop.prefab"), """
            { "name": "Shop", "rect": {}, "components": [ { "type": "UiPanel", "needLoad": true } ], "children": [
                { "name": "Picture", "rect": {}, "components": [ { "type": "UiImage", "dynamicLoad": true, "dynamicLoadPath": "Assets\/Res/UI/Icon.png" } ] } ] }
            """);
        int id = 0;
        UiPanel OpenAtOnce()
        {
            id = UIFramework.UI!.OpenUIForm("Assets/Res/UI/Shop.prefab", "Middle", false, null);
            Limited.While(() => UIFramework.UI.IsLoadingUIForm(id), () => Frames(1));
            return (UiPanel)UIFramework.UI.GetUIForm(id)!.Logic;
        }

        UiPanel panel = OpenAtOnce();
        panel.SetVisible(false);
        Frames(60);
        Assert.Equal((PanelState.Closed, false), (panel.State, panel.SceneObject.ActiveSelf));
        panel.SetVisible(true);
        Frames(60);
        Assert.Equal(PanelState.Open, panel.State);

        // Twice, as the second time it comes from the store.
        for (int i = 0; i < 2; i++)
        {
            UIFramework.UI!.CloseUIForm(id);
            Frames(60);
            Assert.Equal((PanelState.Closed, false), (panel.State, panel.SceneObject.ActiveSelf));
            Assert.Same(panel, OpenAtOnce());
        }
        Frames(60);
        Assert.Equal(PanelState.Open, panel.State);
    }

    [Fact]
    public void WhoAsksForAPanelHearsOfItOnce()
    {
        MiscConfig.Load();
        using var game = new Ombrel.Kernal.GameFacade();
        AssetBridgeComponent assets = UIFramework.AssetBridge!;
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
        Frames(30);
        Assert.Equal("Shop", Run(assets, "it:OpenUI('Assets/Res/UI/Shop.prefab', 'Middle', function(record) hear(record.Asset.Logic) end, false, nil)"));

        // Half filled it would lie there for ever, with the mask behind it.
        Run(assets, "id = it:OpenUI('Assets/Res/UI/Shop.prefab', 'Top', function(record) record.Asset.Logic:PlayOpenAnim() error('broken') end, false, nil)");
        Frames(5);
        Assert.Equal("nil", Run(UIFramework.UI, "hear(it:GetUIForm(id))"));
    }

    [Fact]
    public void DevelopersGetTheScriptForAPanelsWidgets()
    {
        Open("Middle", out _);
        ClientOnly.Tools.GmCommands.WritePanelScript("Shop");
        Assert.Equal("self.m_Title = self:Get(\"m_Title\",ComType.UiText) ---@type GameSpace.UiText\n", Platform.Window.Clipboard);
    }

    [Fact]
    public void PanelsAreSortedByGroupAndPlace()
    {
        UIFramework.UI!.GetUIGroup("Bottom");
        UIFramework.UI.GetUIGroup("Middle");
        UiPanel first = Open("Middle", out _);
        UiPanel second = Open("Middle", out _);
        Assert.Equal((1020, 1040), (first.Depth, second.Depth));
        Assert.Equal(1025, first.Transform.Find("Effect")!.GetComponent<Canvas>()!.SortingOrder);
        UIFramework.UI.RefocusUIForm(first.UIForm!);
        Assert.Equal((1040, 1020), (first.Depth, second.Depth));
        Assert.Equal(1045, first.Transform.Find("Effect")!.GetComponent<Canvas>()!.SortingOrder);
    }

    [Fact]
    public void APanelWaitsForItsPicturesButNotForever()
    {
        UiPanel panel = Add<UiPanel>("Waiting", new(500));
        panel.NeedLoad = true;
        UiImage picture = Add<UiImage>("Picture", new(100), parent: panel.Transform);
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
        UiPanel panel = Add<UiPanel>("Waiting", new(500));
        panel.NeedLoad = true;
        UiImage picture = Add<UiImage>("Picture", new(100), parent: panel.Transform);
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
        UiPanel panel = Add<UiPanel>("Panel", new(500), new(30, 40));
        int ends = 0;
        panel.PanelAnimtion.PlayAnim(panel, type, () => ends++, null);
        Frames(40);
        Assert.Equal(1, ends);
        Assert.Equal((new Vector2(x, y), new Vector3(scale)), (panel.RectTransform.AnchoredPosition, panel.Transform.LocalScale));
    }

    [Theory]
    [InlineData(4)]
    [InlineData(30)]
    public void APanelThatShrinksAwayComesBackWhole(int frames)
    {
        UiPanel panel = Open("Middle", out _);
        panel.CloseAnim = PanelAnimtionType.Lessen;
        Run(panel, "it:SetScale(0.9, 0.9, 1) it:PlayOpenAnim()");
        Frames(30);
        Assert.Equal(0.9f, panel.Transform.LocalScale.X);
        Run(panel, "it:SetVisible(false)");
        Frames(frames);
        Assert.InRange(panel.Transform.LocalScale.X, 0f, 0.9f);
        Run(panel, "it:PlayOpenAnim()");
        Frames(30);
        Assert.Equal((Vector3.One, true), (panel.Transform.LocalScale, panel.SceneObject.ActiveSelf));
        Run(panel, "it:SetVisible(false)");
        Frames(frames);
        Run(panel, "it:SetScale(0.9, 0.9, 1) it:PlayOpenAnim()");
        Frames(30);
        Assert.Equal(0.9f, panel.Transform.LocalScale.X);
        Run(panel, "it:SetScale(0, 0, 0) it:PlayOpenAnim()");
        Assert.Equal(Vector3.One, panel.Transform.LocalScale);
    }

    [Fact]
    public void AnAnimatorTellsWhenItsStateHasEnded()
    {
        var panel = new SceneObject("Box", Root.Transform, rect: true);
        AnimatorHelper helper = panel.AddComponent<AnimatorHelper>();
        panel.AddComponent<Animator>().Clips =
        [
            new("Idle", 1f, true, []),
            new("Enter", 0.5f, false, [new CurveTrack("", "Transform.LocalScale.X", Curve.Linear(0f, 3f))], [new() { Name = "FrameEvent1", Time = 0.2f }]),
        ];
        UiText text = panel.AddComponent<UiText>();
        Assert.Equal("0.5", Run(text, "hear(it:OpenUIAnimtion('Enter', 2, true, function() hear('end') end))"));
        Run(helper, "it:SetFrameEvent1(function() hear('event') end)");
        Frames(20);
        Assert.Equal("event", Listen());
        Frames(20);
        Assert.Equal("end", Listen());
        Assert.False(panel.GetComponent<Animator>()!.Enabled);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void AnAnimatorOfAWidgetWaitsToBePlayed(bool startsAtOnce, float scale)
    {
        var box = new SceneObject("Box", Root.Transform, rect: true);
        box.SetActive(false);
        box.AddComponent<Animator>().Clips = [new("Enter", 0.5f, false, [new CurveTrack("", "Transform.LocalScale.X", Curve.Linear(0f, 3f))], [])];
        box.AddComponent<AnimatorHelper>().StartActivateAnimator = startsAtOnce;
        box.SetActive(true);
        Assert.Equal(scale, box.Transform.LocalScale.X);
    }
}
