using System.Numerics;
using ClientOnly.Scripting;
using ClientOnly.UI;
using CSCommon.Scripting;

namespace Ombrel.Gallery;

/// <summary>The widgets that the scripts' menus are made of. Try them with the mouse.</summary>
public sealed class WidgetsPage : GalleryPage
{
    private const string Shapes = "Assets/Res/UI/Shapes.sheet";

    private static readonly Color Panel = Color.FromBytes(60, 66, 90), Bright = Color.FromBytes(230, 150, 50);

    private SceneObject? _root;
    private LuaRuntime? _lua;

    public override string Name => "Widgets";

    public override void Open()
    {
        _root = new SceneObject("WidgetsPage");
        _root.AddComponent<Canvas>();
        _root.AddComponent<UIFramework>().Init();
        _lua = new();
        Add<Image>("Back", new(0, 0, 1080, 1920)).Color = Color.FromBytes(40, 44, 60);
        AddTexts();
        AddButtons();
        AddToggles();
        AddBars();
        AddField();
        AddRow();
        AddList();
        AddDropdown();
    }

    public override void Close()
    {
        UIFramework.Instance?.RestartGame();
        _root?.DestroyNow();
        _lua?.Dispose();
    }

    private static Sprite? Shape(string name) => Content.Load<Sprite>($"{Shapes}#{name}");

    private T Add<T>(string name, Rect at, Transform? parent = null) where T : Component, new()
    {
        var made = new SceneObject(name, parent ?? _root!.Transform, rect: true);
        RectTransform rect = made.RectTransform!;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0, 1);
        (rect.AnchoredPosition, rect.SizeDelta) = (new(at.X, -at.Y), at.Size);
        return made.AddComponent<T>();
    }

    private UiImage AddBox(string name, Rect at, Color color, Transform? parent = null, string shape = "panel")
    {
        UiImage box = Add<UiImage>(name, at, parent);
        (box.Sprite, box.Mode, box.Color) = (Shape(shape), ImageMode.Sliced, color);
        return box;
    }

    private UiText Write(string text, Rect at, Transform? parent = null, Alignment alignment = Alignment.MiddleCenter)
    {
        UiText label = Add<UiText>("Text", at, parent);
        (label.Text, label.FontSize, label.Alignment, label.RaycastTarget) = (text, 40, alignment, false);
        return label;
    }

    private void AddTexts()
    {
        UiText text = Write("", new(40, 30, 1000, 110), alignment: Alignment.UpperLeft);
        (text.UseLinkText, text.UseLinkImage, text.RaycastTarget) = (true, true, true);
        text.SetLinkColor("#FFD040");
        text.SetText("点击<a link=shop>商店</a>领取 <quad name=|x|Assets/Res/UI/Shapes.png width=60 height=40 /> 或者返回<a link=camp>营地</a>，继续你的战斗。");
        UiText title = Write("渐变的标题", new(640, 130, 400, 80));
        title.FontSize = 64;
        UiGradient gradient = title.SceneObject.AddComponent<UiGradient>();
        gradient.GradientType = UiGradient.Type.Vertical;
        gradient.EffectGradient.Colors = [new(0f, Color.Red), new(1f, Color.Yellow)];
    }

    private void AddButtons()
    {
        for (int i = 0; i < 2; i++)
        {
            UiButton button = AddBox("Button", new(40 + i * 290, 140, 270, 100), Bright).SceneObject.AddComponent<UiButton>();
            Write(i == 0 ? "出战" : "冷却", new(0, 0, 270, 100), button.Transform);
            if (i == 1)
                button.SetBtnGray();
        }
    }

    private void AddToggles()
    {
        UiToggleGroup group = Add<UiToggleGroup>("Group", new(40, 270, 600, 90));
        group.m_BackGroup = AddBox("Chosen", new(0, 0, 190, 90), Bright, group.Transform);
        for (int i = 0; i < 3; i++)
        {
            UiImage tab = AddBox("Tab", new(i * 200, 0, 190, 90), Color.White.WithAlpha(0.15f), group.Transform);
            foreach (string state in (string[])["SelectObj", "UnSelectObj"])
                Write(state == "SelectObj" ? $"【{i + 1}】" : $"{i + 1}", new(0, 0, 190, 90), tab.Transform).SceneObject.Name = state;
            UiToggle toggle = tab.SceneObject.AddComponent<UiToggle>();
            (toggle.Group, toggle.m_ToggleGroup) = (group, group);
            toggle.SetOn(i == 1);
        }
    }

    private void AddBars()
    {
        for (int i = 0; i < 4; i++)
        {
            UiImage bar = AddBox("Bar", new(40 + i * 250, 390, 230, 40), Bright, shape: "bar");
            (bar.Mode, bar.FillMethod, bar.m_SlicedClipMode) = (ImageMode.Filled, FillMethod.Horizontal, true);
            bar.SetFillAmount(i switch { 0 => 0.03f, 1 => 0.5f, 2 => 0.97f, _ => 1f });
        }
        UiSlider slider = AddBox("Slider", new(40, 460, 600, 40), Panel, shape: "bar").SceneObject.AddComponent<UiSlider>();
        slider.FillRect = AddBox("Fill", new(0, 0, 0, 40), Bright, slider.Transform, "bar").RectTransform;
        slider.HandleRect = AddBox("Handle", new(0, -10, 40, 60), Color.White, slider.Transform).RectTransform;
        slider.HandleRect.Pivot = new(0.5f, 1f);
        slider.DoValue(0.7f, 0.1f);
    }

    private void AddField()
    {
        UiInputField field = AddBox("Field", new(40, 540, 600, 80), Panel).SceneObject.AddComponent<UiInputField>();
        field.TextLabel = Write("", new(20, 0, 560, 80), field.Transform, Alignment.MiddleLeft);
        (field.m_IsLimitLength, field.m_LimitByteLength) = (true, 12);
        field.SetText("最多六个汉字才行");
    }

    /// <summary>A list of pages whose neighbours are smaller and fainter.</summary>
    private void AddRow()
    {
        UiScrollView row = MakeList("Row", new(40, 660, 1000, 260), ListDirection.LeftToRight, new(400, 240));
        (row.ScrollListType, row.UseAlphaSmooth, row.UseScaleSmooth) = (ScrollType.Paging, true, true);
        row.LoopListView.ItemSnapEnable = true;
        Fill(row, 7, "章");
        row.GoToIndex(2);
        row.OnPageChanage(3);
    }

    private void AddList()
    {
        UiScrollView list = MakeList("List", new(40, 960, 600, 900), ListDirection.TopToBottom, new(580, 110));
        Fill(list, 1000, "关");
        list.GoToIndex(500);
    }

    /// <summary>Scripts name the cells as they come into view.</summary>
    private void Fill(UiScrollView list, int count, string unit)
    {
        _lua!.Publish("Page", [("List", lua => lua.Return(ScriptValue.Host(list)), true)]);
        _lua.Run($"Host.Page.List:SetRefreshDelegate(function(cell, index) cell.ButtonText:SetText('第 ' .. index + 1 .. ' {unit}') end)", "page");
        list.InitList(count);
    }

    private UiScrollView MakeList(string name, Rect at, ListDirection direction, Vector2 cellSize)
    {
        UiScrollRect scroll = AddBox(name, at, Panel).SceneObject.AddComponent<UiScrollRect>();
        scroll.SceneObject.AddComponent<RectMask>();
        (scroll.Horizontal, scroll.Vertical) = (direction == ListDirection.LeftToRight, direction == ListDirection.TopToBottom);
        scroll.Content = Add<UiBase>("Content", new(0, 0, at.Width, at.Height), scroll.Transform).RectTransform;
        UiItemCell cell = Add<UiImage>("Cell", new(10, 10, cellSize.X, cellSize.Y), scroll.Content).SceneObject.AddComponent<UiItemCell>();
        cell.GetComponent<UiImage>()!.SetAlpha(0f);
        UiImage inside = AddBox("Inside", new(0, 0, cellSize.X, cellSize.Y), Color.FromBytes(90, 100, 140), cell.Transform);
        (inside.RectTransform.Pivot, inside.RectTransform.AnchoredPosition) = (new(0.5f), new(cellSize.X / 2, -cellSize.Y / 2));
        cell.ContentRootObj = inside.SceneObject;
        Write("", new(0, 0, cellSize.X, cellSize.Y), inside.Transform);
        ListView view = scroll.SceneObject.AddComponent<ListView>();
        view.ArrangeType = direction;
        view.ItemPrefabDataList.Add(new() { Item = cell.SceneObject, Padding = 10 });
        return scroll.SceneObject.AddComponent<UiScrollView>();
    }

    private void AddDropdown()
    {
        Transform place = Add<UiBase>("Dropdown", new(700, 960, 340, 100)).Transform;
        var items = new List<UiDropdownItem>();
        for (int i = 0; i < 5; i++)
        {
            UiDropdownItem item = AddBox("Item", new(0, 0, 340, 90), Color.FromBytes(90, 100, 140), place).SceneObject.AddComponent<UiDropdownItem>();
            item.m_Text = Write($"选项 {i}", new(0, 0, 340, 90), item.Transform);
            items.Add(item);
        }
        UiButton head = AddBox("Head", new(0, 0, 340, 90), Bright, place).SceneObject.AddComponent<UiButton>();
        Write("", new(0, 0, 340, 90), head.Transform);
        var dropdown = new SceneObject("List", place, rect: true);
        dropdown.SetActive(false);
        UiDropdown list = dropdown.AddComponent<UiDropdown>();
        (list.HeadBtn, list.DropdownItems) = (head, items);
        dropdown.SetActive(true);
        list.SetTitle(items[2]);
        (list.UseSmooth, list.ItemMoveSpacing) = (false, 100f);
        list.Open();
        list.UseSmooth = true;
    }
}
