using System.Numerics;
using ClientOnly.UI;

namespace Ombrel.Gallery;

/// <summary>Lists, marks and a guide for the scripts' menus. The guide goes when its button is clicked; then the lists can be dragged.</summary>
public sealed class MenusPage : GalleryPage
{
    private static readonly Color Panel = Color.FromBytes(60, 66, 90), Cell = Color.FromBytes(90, 100, 140), Bright = Color.FromBytes(230, 150, 50);

    private SceneObject? _root;

    public override string Name => "Menus";

    public override void Open()
    {
        _root = new SceneObject("MenusPage");
        _root.AddComponent<Canvas>();
        _root.AddComponent<UIFramework>().Init();
        GameGlobalSetting.UIRoot = _root.Transform;
        Add<Image>("Back", new(0, 0, 1080, 1920)).Color = Color.FromBytes(40, 44, 60);
        AddGrid();
        AddCarousel();
        AddPager();
        AddChart();
        AddMarks();
        AddGuide();
    }

    public override void Close()
    {
        UIFramework.Instance?.RestartGame();
        GameGlobalSetting.UIRoot = null;
        _root?.DestroyNow();
    }

    private static void Label(SceneObject cell, string text) => cell.GetComponentInChildren<Label>(includeInactive: true)!.Text = text;

    private T Add<T>(string name, Rect at, Transform? parent = null) where T : Component, new()
    {
        var made = new SceneObject(name, parent ?? _root!.Transform, rect: true);
        RectTransform rect = made.RectTransform!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0, 1);
        (rect.AnchoredPosition, rect.SizeDelta) = (new(at.X, -at.Y), at.Size);
        return made.AddComponent<T>();
    }

    private Image AddBox(string name, Rect at, Color color, Transform? parent = null)
    {
        Image box = Add<Image>(name, at, parent);
        (box.Sprite, box.Mode, box.Color) = (Content.Load<Sprite>("Assets/Res/UI/Shapes.sheet#panel"), ImageMode.Sliced, color);
        Label label = Add<Label>("Text", new(0, 0, at.Width, at.Height), box.Transform);
        (label.FontSize, label.Alignment, label.RaycastTarget) = (34, Alignment.MiddleCenter, false);
        return box;
    }

    /// <summary>A view with a content and a first cell in it, as templates have them.</summary>
    private T AddList<T>(string name, Rect at, bool sideways, Func<Transform, Component> addCell) where T : Component, new()
    {
        ScrollRect scroll = AddBox(name, at, Panel).SceneObject.AddComponent<ScrollRect>();
        scroll.Transform.Child(0).SceneObject.DestroyNow();
        (scroll.Horizontal, scroll.Vertical) = (sideways, !sideways);
        RectMask view = Add<RectMask>("Viewport", new(0, 0, at.Width, at.Height), scroll.Transform);
        scroll.Viewport = view.RectTransform;
        scroll.Content = Add<UiBase>("Content", new(0, 0, at.Width, at.Height), view.Transform).RectTransform;
        addCell(scroll.Content!);
        return scroll.SceneObject.AddComponent<T>();
    }

    private void AddGrid()
    {
        ScrollGrid grid = AddList<ScrollGrid>("Grid", new(40, 40, 640, 560), false, content => AddBox("Cell", new(0, 0, 150, 130), Cell, content));
        (grid.rowSpace, grid.columnSpace) = (12f, 12f);
        grid.onItemRender = static (_, _, cell) => Label(cell, cell.Name);
        grid.Init(4, 399);
        grid.GotoLine(20, false, Ease.Linear);
    }

    private void AddCarousel()
    {
        CenterOnChild row = AddList<CenterOnChild>("Carousel", new(40, 630, 1000, 260), true, content => AddBox("Cell", new(0, 0, 240, 240), Cell, content));
        (row.columnSpace, row.correction) = (10f, 400f);
        row.onItemRender = static (index, cell) => Label(cell, $"第 {index + 1} 章");
        row.Init(12);
        row.GotoIndex(5);
    }

    private void AddPager()
    {
        ScrollPage pager = AddList<ScrollPage>("Pager", new(40, 920, 640, 320), true, content =>
        {
            UiBase page = Add<UiBase>("Page", new(0, 0, 640, 320), content);
            for (int i = 0; i < 6; i++)
                AddBox("Part", new(20 + i % 3 * 205, 20 + i / 3 * 145, 190, 130), Cell, page.Transform);
            return page;
        });
        pager.onItemRender = static (_, cells) => cells.ForEach(static cell => Label(cell, cell.Name));
        pager.Init(6, 24);
        pager.GotoPage(2, false);
    }

    private void AddChart()
    {
        AddBox("ChartBack", new(720, 40, 320, 320), Panel);
        RadarChartTexture chart = Add<RadarChartTexture>("Chart", new(720, 40, 320, 320));
        chart.SetValues([1f, 0.6f, 0.8f, 0.5f, 0.9f, 0.7f]);
    }

    /// <summary>A red dot, and the mark of something new.</summary>
    private void AddMarks()
    {
        for (int i = 0; i < 2; i++)
        {
            int style = i;
            Image button = AddBox("Button", new(740, 420 + i * 100, 280, 80), Bright);
            Label(button.SceneObject, i == 0 ? "邮件" : "商店");
            UIFramework.UISubjoin!.LoadUISubjoin(UIFramework.AssetBridge!.GetUIFormAsset("Global/UIRedDot"), "UISubjoinRedDot", logic =>
            {
                var dot = (UISubjoinRedDotLogic)logic!;
                dot.Init(button.Transform, 2, -8f, -8f, 0, nameof(GameGlobalSetting.SortingLayers.UI));
                dot.SetStyle(style);
            });
        }
    }

    private void AddGuide()
    {
        Image below = AddBox("Below", new(40, 1280, 1000, 600), Panel);
        Image button = AddBox("Start", new(360, 1540, 360, 110), Bright);
        Label(button.SceneObject, "出战");
        int clicks = 0;
        button.SceneObject.AddComponent<Button>().Clicked = () => Label(button.SceneObject, $"出战 {++clicks}");
        NoviceGuide guide = Content.Load<ObjectTemplate>("Assets/Res/UI/Global/NoviceGuide.prefab")!.Instantiate(_root!.Transform).GetComponent<NoviceGuide>()!;
        guide.onGuideClick = target =>
        {
            if (target != null)
                guide.SceneObject.Destroy();
        };
        guide.Init(button.Transform, 2, new(180f, -55f), new(400f, 150f), button.Transform);
        Label(below.SceneObject, "");
    }
}
