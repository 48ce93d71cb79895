using System.Numerics;

namespace Ombrel.Client.Tests.Ui;

public sealed class AttachmentTests : WidgetTest
{
    private const string RedDots = "UISubjoinRedDot";

    private static string Dot => UIFramework.AssetBridge!.GetUIFormAsset("Global/UIRedDot");

    private static UISubjoinComponent Lender => UIFramework.UISubjoin!;

    private readonly List<IUISubjoinLogic?> _got = [];

    [Fact]
    public void WhatWasGivenBackIsUsedAgain()
    {
        Assert.Equal(-1, Lender.LoadUISubjoin("", RedDots, _got.Add));
        Assert.Equal(-1, Lender.LoadUISubjoin(Dot, "Nothing", _got.Add));
        Assert.Equal((1, 2), (Lender.LoadUISubjoin(Dot, RedDots, _got.Add), Lender.LoadUISubjoin(Dot, RedDots, _got.Add)));
        Assert.Empty(_got);
        Frames(3);
        Assert.Equal((2, 2), (_got.Count, AssetsFactory.Instance.RefCountOf(Dot)));

        Lender.RemoveUISubjoin(2);
        Assert.False(_got[1]!.SceneObject.ActiveInHierarchy);
        Assert.Equal(3, Lender.LoadUISubjoin(Dot, RedDots, _got.Add));
        Assert.Same(_got[1], _got[2]);

        // One goes with its panel; the other lies idle until its time is over.
        _got[0]!.SceneObject.DestroyNow();
        Lender.RemoveUISubjoin(1);
        Lender.RemoveUISubjoin(3);
        Frames(2, 61f);
        Assert.Equal((0, 0), (Lender.UISubjoinPool.IdleCount, AssetsFactory.Instance.RefCountOf(Dot)));
    }

    [Fact]
    public void ARequestCanBeTakenBackWhileItLoads()
    {
        int id = Lender.LoadUISubjoin(Dot, RedDots, _got.Add);
        Lender.RemoveUISubjoin(id);
        Frames(3);
        Assert.Empty(_got);
        Assert.Equal((1, 0), (Lender.UISubjoinPool.IdleCount, Lender.UISubjoinPool.UsedCount));
    }

    [Fact]
    public void ARedDotSitsOnACorner()
    {
        UiButton button = Add<UiButton>("Button", new(200, 100));
        Lender.LoadUISubjoin(Dot, RedDots, _got.Add);
        Frames(3);
        var dot = (UISubjoinRedDotLogic)_got[0]!;
        dot.Init(button.Transform, 2, -10, -10, 0, "UI");
        Assert.Equal(new(90, 40, 0), dot.Transform.LocalPosition);
        Assert.Equal((true, false), (dot.GetRedDot()!.SceneObject.ActiveInHierarchy, dot.GetNew()!.SceneObject.ActiveInHierarchy));
        dot.SetStyle(1);
        Assert.Equal((false, true), (dot.GetRedDot()!.SceneObject.ActiveInHierarchy, dot.GetNew()!.SceneObject.ActiveInHierarchy));
    }

    [Fact]
    public void AFigureGoesOnWhenItsPanelComesBack()
    {
        var figure = new SceneObject("Figure", Root.Transform, rect: true);
        Animator animator = figure.AddComponent<Animator>();
        animator.Clips = [new("appear", 0.5f, false, []), new("idle", 1f, true, []), new("run", 1f, true, [])];
        UISubjoinSkeletalLogic logic = figure.AddComponent<UISubjoinSkeletalLogic>();
        logic.Create(1);
        logic.Play("run", loop: true, startAtFirstFrame: true);
        figure.SetActive(false);
        figure.SetActive(true);
        Assert.Equal("run", animator.State);
    }

    [Fact]
    public void TheMaskCoversTheWindowBehindItsPanelAndTakesClicks()
    {
        Platform.Window.Resize(1080, 2400);
        Canvas panel = Add<Canvas>("Panel", new(400, 400));
        (panel.OverrideSorting, panel.SortingOrder) = (true, 100);
        Add<Image>("Body", new(400, 400), parent: panel.Transform);
        Lender.LoadUISubjoin(UIFramework.AssetBridge!.GetUIFormAsset("Global/UIBackgrounpMask"), "UISubjoinUIBg", _got.Add);
        Frames(3);
        var mask = (UISubjoinUIBgLogic)_got[0]!;
        mask.Init(panel.Transform, 100, "Default", 220);
        int clicks = 0;
        mask.SetBackgrounpOnClick(() => clicks++);
        Run(mask, "it:InitText('167', true, 0, -700, 0)");
        mask.Show(useFade: true);
        UiImage surface = mask.GetComponent<UiImage>()!;
        Assert.InRange(surface.Color.A, 0f, 0.1f);
        Frames(30);
        Assert.Equal(220 / 255f, surface.Color.A, 0.001f);
        Assert.Equal(1.26f, mask.Transform.LocalScale.X, 0.001f);
        Assert.Equal((91, panel.Transform.SiblingIndex - 1), (mask.GetComponent<Canvas>()!.SortingOrder, mask.Transform.SiblingIndex));
        Click(new(540, 1200));
        Assert.Equal(0, clicks);
        Click(new(20, 2380));
        Assert.Equal(1, clicks);

        Platform.Window.Resize(1920, 1080);
        Frames(1);
        Click(new(20, 540));
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void AuthoredOrdersMoveWithThePanel()
    {
        var effect = new SceneObject("Effect", Root.Transform, rect: true);
        Canvas first = Add<Canvas>("A", default, parent: effect.Transform), second = Add<Canvas>("B", default, parent: effect.Transform);
        second.SortingOrder = 5;
        UISubjoinPrefabLogic logic = effect.AddComponent<UISubjoinPrefabLogic>();
        logic.Create(1);
        logic.Init(Root.Transform, 100, "UI");
        logic.SetOrder(200, "UI");
        Assert.Equal((200, 205), (first.SortingOrder, second.SortingOrder));
    }

    /// <summary>A figure often has its group and its picture on one object.</summary>
    [Fact]
    public void AGroupHasTheOrderOfTheRendererOfItsName()
    {
        var piece = new SceneObject("Piece", Root.Transform, rect: true);
        var figure = new SceneObject("Figure", piece.Transform);
        SortingGroup group = figure.AddComponent<SortingGroup>();
        SpriteRenderer renderer = figure.AddComponent<SpriteRenderer>();
        (group.SortingOrder, renderer.SortingOrder) = (7, 2);
        UISubjoinPrefabLogic logic = piece.AddComponent<UISubjoinPrefabLogic>();
        logic.Create(1);
        logic.Init(Root.Transform, 100, "UI");
        Assert.Equal((102, 102), (group.SortingOrder, renderer.SortingOrder));
    }
}
