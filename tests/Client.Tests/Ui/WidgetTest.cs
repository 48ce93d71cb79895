using System.Numerics;
using CSCommon.Scripting;

namespace Ombrel.Client.Tests.Ui;

/// <summary>Widgets on a canvas without a window, with scripts that use them. What the scripts hear is noted down.</summary>
public abstract class WidgetTest : IDisposable
{
    private readonly Dictionary<string, object?> _given = [];

    protected WidgetTest()
    {
        Platform.UseHeadless(1080, 1920);
        Clock.Reset();
        SceneManager.Reset();
        Root = new SceneObject("UIFramework");
        Root.AddComponent<Canvas>();
        Root.AddComponent<UIFramework>().Init();
        var groups = new SceneObject("Root", Root.Transform, rect: true);
        groups.RectTransform!.Stretch();
        GameGlobalSetting.UIRoot = groups.Transform;
        Lua.Publish("Test",
        [
            ("Hear", lua => Note(lua), false),
            ("Get", lua => lua.Return(ScriptValue.From(_given[lua.Text(1)!])), false),
        ]);
        Lua.Publish(typeof(UiEventTrigger));
        Lua.Publish(typeof(ComponentTypeLookup));
        Lua.Run("hear, get = Host.Test.Hear, Host.Test.Get", "test");
    }

    protected SceneObject Root { get; }

    protected LuaRuntime Lua { get; } = new();

    protected List<string> Heard { get; } = [];

    public virtual void Dispose()
    {
        SceneManager.Reset();
        AssetsFactory.Destroy();
        GameGlobalSetting.UIRoot = null;
        UiEventTrigger.OpenAllEventTrigger = true;
        Lua.Dispose();
        Platform.UseHeadless();
        GC.SuppressFinalize(this);
    }

    protected T Add<T>(string name, Vector2 size, Vector2 place = default, Transform? parent = null) where T : Component, new()
    {
        var made = new SceneObject(name, parent ?? Root.Transform, rect: true);
        (made.RectTransform!.SizeDelta, made.RectTransform.AnchoredPosition) = (size, place);
        return made.AddComponent<T>();
    }

    /// <summary>Runs a script that knows this thing by the name "it", and says what it heard.</summary>
    protected string Run(object it, string code)
    {
        _given["it"] = it;
        Heard.Clear();
        Lua.Run("it = get('it') " + code, "test");
        return Listen();
    }

    protected string Listen()
    {
        string heard = string.Join(' ', Heard);
        Heard.Clear();
        return heard;
    }

    protected static void Frames(int count, float seconds = 1f / 60)
    {
        for (int i = 0; i < count; i++)
            EngineLoop.Frame(seconds);
    }

    protected static void Press(Vector2 place)
    {
        Platform.Input.FeedMouse(place);
        Platform.Input.FeedButton(0, true);
        Frames(1);
    }

    protected static void Release()
    {
        Platform.Input.FeedButton(0, false);
        Frames(1);
    }

    protected static void Click(Vector2 place)
    {
        Press(place);
        Release();
    }

    protected static void Drag(Vector2 from, Vector2 by)
    {
        Press(from);
        for (int i = 1; i <= 4; i++)
        {
            Platform.Input.FeedMouse(from + by * i / 4f);
            Frames(1);
        }
        Release();
    }

    private int Note(LuaRuntime lua)
    {
        for (int i = 1; i <= lua.ArgumentCount; i++)
        {
            object? value = lua.Read<object>(i);
            Heard.Add(value switch
            {
                Component component => component.Name,
                SceneObject thing => thing.Name,
                float or double => string.Format(System.Globalization.CultureInfo.InvariantCulture, "{0:0.##}", value),
                null => "nil",
                _ => value.ToString()!,
            });
        }
        return 0;
    }
}
