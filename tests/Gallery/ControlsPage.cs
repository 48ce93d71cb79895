/*
 * Lays out buttons, toggles, a slider, a text field and a scrolling list on one canvas. Most
 * handlers write into a single label at the top, which Open creates first and passes to the
 * methods that need it. Each of these methods builds a box, adds the control to the box's own
 * object and then links the child boxes the control moves or shows. Destroying the root ends the
 * page.
 */
using System.Numerics;

namespace Ombrel.Gallery;

/// <summary>What the player can press, drag and write in. Try it with the mouse.</summary>
public sealed class ControlsPage : GalleryPage
{
    private static readonly Color Panel = Color.FromBytes(60, 66, 90), Bright = Color.FromBytes(230, 150, 50);

    private SceneObject? _root;

    public override string Name => "Controls";

    public override void Open()
    {
        _root = new SceneObject("ControlsPage");
        _root.AddComponent<Canvas>();
        Add<Image>("Back", _root.Transform, new(0, 0, 1080, 1920)).Color = Color.FromBytes(40, 44, 60);
        Label heard = Write(_root.Transform, new(40, 40, 1000, 60), "按下、拖动、输入", Alignment.MiddleLeft);
        AddButtons(heard);
        AddToggles();
        AddSlider(heard);
        AddField(heard);
        AddList(heard);
    }

    public override void Close() => _root?.DestroyNow();

    private static T Add<T>(string name, Transform parent, Rect at) where T : Component, new()
    {
        var made = new SceneObject(name, parent, rect: true);
        RectTransform rect = made.RectTransform!;
        // Places the element by its upper left corner. Rectangles count y downwards and anchored
        // positions upwards, hence the changed sign.
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0, 1);
        (rect.AnchoredPosition, rect.SizeDelta) = (new(at.X, -at.Y), at.Size);
        return made.AddComponent<T>();
    }

    /// <summary>
    /// The label is no raycast target, so a press on the words reaches the control behind them.
    /// </summary>
    private static Label Write(Transform parent, Rect at, string text, Alignment alignment = Alignment.MiddleCenter)
    {
        Label label = Add<Label>("Text", parent, at);
        (label.Text, label.FontSize, label.Alignment, label.RaycastTarget) = (text, 40, alignment, false);
        return label;
    }

    private Image AddBox(string name, Rect at, Color color, Transform? parent = null)
    {
        Image box = Add<Image>(name, parent ?? _root!.Transform, at);
        box.Color = color;
        return box;
    }

    private void AddButtons(Label heard)
    {
        // Captured by the handlers, so it lives on after this method and one count serves both
        // buttons.
        int count = 0;
        for (int i = 0; i < 2; i++)
        {
            Button button = AddBox("Button", new(40 + i * 340, 130, 300, 100), Bright).SceneObject.AddComponent<Button>();
            Write(button.Transform, new(0, 0, 300, 100), i == 0 ? "出战" : "未开放");
            button.Clicked = () => heard.Text = $"出战 {++count}";
            // The second button gets the same handler but is not interactable, so its presses
            // should leave the count as it is.
            button.Interactable = i == 0;
        }
    }

    private void AddToggles()
    {
        ToggleGroup group = new SceneObject("Group", _root!.Transform).AddComponent<ToggleGroup>();
        for (int i = 0; i < 3; i++)
        {
            Toggle toggle = AddBox("Toggle", new(40 + i * 200, 270, 80, 80), Panel).SceneObject.AddComponent<Toggle>();
            toggle.Mark = AddBox("Mark", new(20, 20, 40, 40), Bright, toggle.Transform);
            // The mark lies over the middle of its toggle and would otherwise take the press meant
            // for it.
            toggle.Mark.RaycastTarget = false;
            toggle.Group = group;
            // Set after mark and group are linked, so the second toggle starts switched on as a
            // member of its group.
            toggle.IsOn = i == 1;
        }
    }

    private void AddSlider(Label heard)
    {
        Slider slider = AddBox("Slider", new(40, 400, 700, 40), Panel).SceneObject.AddComponent<Slider>();
        // Starts with no width, as the slider sizes it from its value.
        slider.FillRect = AddBox("Fill", new(0, 0, 0, 40), Bright, slider.Transform).RectTransform;
        slider.HandleRect = AddBox("Handle", new(0, -10, 30, 60), Color.White, slider.Transform).RectTransform;
        // Moves the pivot to the handle's middle, so that the middle and not the left edge stands
        // at the value. The handle is 60 high on a bar of 40 and sticks out 10 above and below.
        slider.HandleRect.Pivot = new(0.5f, 1f);
        slider.Value = 0.4f;
        // Attached after the starting value is set, so that opening the page does not replace the
        // greeting in the label.
        slider.Changed = value => heard.Text = $"音量 {value:0.00}";
    }

    private void AddField(Label heard)
    {
        InputField field = AddBox("Field", new(40, 490, 700, 80), Panel).SceneObject.AddComponent<InputField>();
        field.TextLabel = Write(field.Transform, new(20, 0, 660, 80), "", Alignment.MiddleLeft);
        // Has the same rectangle as the text label, so the hint stands exactly where the typed
        // text will.
        Label placeholder = Write(field.Transform, new(20, 0, 660, 80), "输入名字", Alignment.MiddleLeft);
        placeholder.Color = Color.Gray;
        field.PlaceholderGraphic = placeholder;
        field.EditEnded = text => heard.Text = $"名字：{text}";
        field.Text = "战斗 Ombrel";
        field.Activate();
        // Comes last, because the selection is to cover the text set above.
        field.SelectAll();
    }

    private void AddList(Label heard)
    {
        // The box itself is the window: the mask cuts off what lies outside its 700 x 600, while
        // the content below it grows beyond.
        ScrollRect list = AddBox("List", new(40, 620, 700, 600), Panel).SceneObject.AddComponent<ScrollRect>();
        list.SceneObject.AddComponent<RectMask>();
        list.Horizontal = false;
        VerticalLayout content = Add<VerticalLayout>("Content", list.Transform, new(0, 0, 700, 0));
        (content.Spacing, content.Padding, content.ControlsWidth, content.ExpandsWidth) = (10, new(10), true, true);
        // The content is made with height 0 and takes its height from its items. Twenty of 90 with
        // 19 gaps of 10 need 1990 before padding, so there is something to scroll.
        content.SceneObject.AddComponent<SizeFitter>().Vertical = FitMode.Preferred;
        list.Content = content.RectTransform;
        for (int i = 1; i <= 20; i++)
        {
            // Declared inside the loop, so each handler keeps its own name instead of sharing the
            // last one.
            string name = $"第 {i} 关";
            // The items are made at the same spot; the layout of the content stacks them.
            Button item = AddBox(name, new(0, 0, 680, 90), Color.FromBytes(90, 100, 140), content.Transform).SceneObject.AddComponent<Button>();
            Write(item.Transform, new(20, 0, 400, 90), name, Alignment.MiddleLeft);
            item.Clicked = () => heard.Text = name;
        }
        Scrollbar bar = AddBox("Bar", new(750, 620, 20, 600), Panel).SceneObject.AddComponent<Scrollbar>();
        bar.HandleRect = AddBox("Handle", default, Bright, bar.Transform).RectTransform;
        bar.HandleRect.Stretch();
        bar.Direction = SlideDirection.BottomToTop;
        list.VerticalBar = bar;
        // The scroll position below is a share of the overflow, so the content needs its real
        // height first. Without this it could still be 0.
        CanvasLayout.Rebuild(content.RectTransform);
        list.VerticalNormalizedPosition = 0.9f;
    }
}
