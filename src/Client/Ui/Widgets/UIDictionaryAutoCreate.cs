/*
 * Generates script text for the widgets in a panel's table: fields that fetch them, calls that set
 * listeners, and empty functions for those listeners. CreateAll runs three passes, by name or by
 * number, and joins their output. Each pass gives Write a function that makes the text for one
 * object, and Write leaves the result on the clipboard, which also serves to hand it back to
 * CreateAll. HookUp and Handle have to build the same function names, or the listeners would point
 * to nothing.
 */
using System.Text;

namespace ClientOnly.UI;

/// <summary>
/// For developers: writes what a panel's script needs for the widgets of its table, and puts it on the clipboard. See
/// <see cref="GmCommands.WritePanelScript"/>.
/// </summary>
public static class UIDictionaryAutoCreate
{
    /// <summary>
    /// Goes before the widget's kind in the type annotation, as in GameSpace.UiButton.
    /// </summary>
    private const string Space = "GameSpace.";

    /// <summary>The first that an object carries is its kind.</summary>
    private static readonly (UIComType Kind, Type Type)[] Kinds =
    [
        (UIComType.UiDictionary, typeof(UiDictionary)), (UIComType.UiItemCell, typeof(UiItemCell)), (UIComType.UiToggle, typeof(UiToggle)),
        (UIComType.UiButton, typeof(UiButton)), (UIComType.UiInputField, typeof(UiInputField)), (UIComType.UiSlider, typeof(UiSlider)),
        (UIComType.UiScrollView, typeof(UiScrollView)), (UIComType.UiDropdown, typeof(UiDropdown)),
        (UIComType.UiDropdownItem, typeof(UiDropdownItem)), (UIComType.UiText, typeof(UiText)), (UIComType.UiImage, typeof(UiImage)),
        (UIComType.UiRawImage, typeof(UiRawImage)), (UIComType.UiBase, typeof(UiBase)),
    ];

    /// <summary>
    /// The first match counts here too, but apart from Kinds: an object with both a UiDictionary
    /// and a UiButton is declared as a UiDictionary and still gets the button's click listener.
    /// </summary>
    private static readonly (Type Type, string Setter, string Suffix, string Parameters)[] Handlers =
    [
        (typeof(UiButton), "SetLuaClickListener", "OnClick", "..."), (typeof(UiToggle), "SetLuaChangeListener", "OnChange", "isOn"),
        (typeof(UiScrollView), "SetRefreshDelegate", "RefreshList", "..."),
        (typeof(UiDropdown), "SetLuaClickListener", "OnClick", "index, tweenDropdownItem"),
    ];

    /// <summary>Declarations, then listeners, then empty functions for these.</summary>
    public static void CreateAll(UiPanel panel, bool byNumber)
    {
        (SceneObject ui, StringBuilder text) = (panel.SceneObject, new StringBuilder());
        // Both lists keep the same order: declarations, listeners, functions. By number, the table
        // is IdDict and the names come from the objects.
        Action[] parts = byNumber
            ? [() => CreateAllDictionaryInt(ui, panel.IdDict), () => CreateAllDictionaryComponentEvent2(ui, panel.IdDict), () => CreateAllDictionaryComponentListener2(ui, panel.IdDict)]
            : [() => CreateAllDictionaryString(ui, panel.Dict), () => CreateAllDictionaryComponentEvent(ui, panel.Dict), () => CreateAllDictionaryComponentListener(ui, panel.Dict)];
        foreach (Action write in parts)
        {
            write();
            // Has to be read before the next pass runs, as that replaces the clipboard.
            text.Append(Platform.Window.Clipboard);
        }
        Platform.Window.Clipboard = text.ToString();
    }

    /// <summary>
    /// The key serves twice, as the name of the field and, in quotes, as the argument of Get.
    /// </summary>
    public static void CreateAllDictionaryString(SceneObject ui, MyDictionary table) =>
        Write(table, (key, thing) => Declare(ui, key, $"\"{key}\"", "ComType.", thing));

    /// <summary>
    /// A number can't name a field, so the object's name does, and the number goes unquoted into
    /// Get. Objects of the same name get the same field.
    /// </summary>
    public static void CreateAllDictionaryInt(SceneObject ui, IntDictionary table) =>
        Write(table, (key, thing) => Declare(ui, thing.Name, $"{key}", "UIComTypeId.", thing));

    public static void CreateAllDictionaryComponentEvent(SceneObject ui, MyDictionary table) => Write(table, HookUp);

    public static void CreateAllDictionaryComponentEvent2(SceneObject ui, IntDictionary table) =>
        Write(table, static (_, thing) => HookUp(thing.Name, thing));

    public static void CreateAllDictionaryComponentListener(SceneObject ui, MyDictionary table) =>
        Write(table, (key, thing) => Handle(ui, key, thing));

    public static void CreateAllDictionaryComponentListener2(SceneObject ui, IntDictionary table) =>
        Write(table, (_, thing) => Handle(ui, thing.Name, thing));

    /// <summary>
    /// Runs through the table in its own order and skips entries whose object is empty or
    /// destroyed. An empty table leaves an empty text on the clipboard.
    /// </summary>
    private static void Write<TKey>(SerializableDictionary<TKey, SceneObject?> table, Func<TKey, SceneObject, string> line) where TKey : notnull
    {
        var text = new StringBuilder();
        foreach ((TKey key, SceneObject? thing) in table)
        {
            if (thing.Alive())
                text.Append(line(key, thing));
        }
        Platform.Window.Clipboard = text.ToString();
    }

    private static string Declare(SceneObject ui, string name, string key, string kinds, SceneObject thing)
    {
        // Starts above ui, as ui may be a panel, cell or dictionary itself and would then be found
        // as its own owner.
        Transform? owner = ui.Transform.Parent;
        while (owner != null && !IsOwner(owner.SceneObject))
            owner = owner.Parent;
        // Inside another owner the widgets are fetched through the field that holds ui, as in
        // self.Top:Get. With no owner above, or one of the same name, they come from self.
        string holder = owner != null && owner.SceneObject.Name != ui.Name ? $"self.{ui.Name}" : "self";
        (UIComType kind, Type type) = Array.Find(Kinds, kind => thing.GetComponent(kind.Type) != null);
        // Array.Find gives an empty tuple when the object has none of the kinds. A null Type
        // therefore means a plain transform, which is annotated with its own full name and not
        // with the GameSpace prefix.
        string kindName = type == null ? nameof(UIComType.Transform) : kind.ToString();
        string typeName = type == null ? typeof(Transform).FullName! : Space + kindName;
        return $"self.{name} = {holder}:Get({key},{kinds}{kindName}) ---@type {typeName}\n";
    }

    private static bool IsOwner(SceneObject thing) =>
        thing.GetComponent<UiPanel>() != null || thing.GetComponent<UiItemCell>() != null || thing.GetComponent<UiDictionary>() != null;

    /// <summary>
    /// For a button m_Close this gives
    /// self.m_Close:SetLuaClickListener(Handler(self,self.CloseOnClick)). Objects without a handler
    /// add nothing.
    /// </summary>
    private static string HookUp(string name, SceneObject thing) => FindHandler(thing) is var (_, setter, suffix, _)
        ? $"self.{name}:{setter}(Handler(self,self.{BaseOf(name)}{suffix}))\n"
        : "";

    private static string Handle(SceneObject ui, string name, SceneObject thing)
    {
        if (FindHandler(thing) is not var (_, _, suffix, parameters))
            return "";
        // The function belongs to the panel around ui, even when ui is only a part of it; without
        // a panel ui's own name is used. A button m_Close in a panel Shop gives function
        // Shop:CloseOnClick(...).
        string owner = (ui.GetComponentInParent<UiPanel>()?.SceneObject ?? ui).Name;
        return $"function {owner}:{BaseOf(name)}{suffix}({parameters}) \n end\n";
    }

    /// <summary>
    /// HookUp and Handle both shorten names here, which keeps the two in step: m_Close becomes
    /// Close.
    /// </summary>
    private static string BaseOf(string name) => name.Replace("m_", "");

    private static (Type Type, string Setter, string Suffix, string Parameters)? FindHandler(SceneObject thing)
    {
        foreach ((Type Type, string Setter, string Suffix, string Parameters) handler in Handlers)
        {
            if (thing.GetComponent(handler.Type) != null)
                return handler;
        }
        return null;
    }
}
