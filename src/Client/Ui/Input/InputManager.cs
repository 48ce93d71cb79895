using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// Makes gestures of what fingers and the mouse do, for the host and the scripts. It tells them also while the pointer is over
/// the interface: who listens asks <see cref="IsTouchOnUI"/>.
/// </summary>
public sealed partial class InputManager
{
    private const int Types = (int)InputType.OnDoubleClick + 1;

    private static InputManager? _instance;

    private readonly Action<Vector2>?[] _handlers = new Action<Vector2>?[Types];
    private readonly LuaCall?[] _luaCalls = new LuaCall?[Types];
    private readonly Dictionary<int, List<Action<int>>> _onKeyPressed = [];
    private readonly List<int> _keys = [];
    private bool _active = true;

    private InputManager() => Scheduler.NeverPause.RepeatCall(0f, OnUpdate);

    public static InputManager Instance => _instance ??= new();

    /// <summary>The press began over the interface.</summary>
    public static bool IsTouchOnUI { get; private set; }

    /// <summary>What was selected on the interface when the press began there.</summary>
    public static SceneObject? TouchObject { get; private set; }

    public static Camera? uiCamera => Find(ref field, "/UICamera");

    public static Camera? mainCamara => Find(ref field, "/MainCamera/Animator/Camera");

    public static Camera? roomCamera => Find(ref field, "/RoomScene/Camera");

    public bool Active
    {
        get => _active;
        set => SetActive(value);
    }

    /// <summary>So many pixels a pointer may tremble before it moves.</summary>
    public float MoveTolerace { get; set; } = DefaultMoveTolerace;

    /// <summary>Where the press began.</summary>
    public Vector2 touchPos => _isTouch ? _pointPos : default;

    public static void Destroy()
    {
        if (_instance == null)
            return;
        Scheduler.NeverPause.CancelCallback(_instance.OnUpdate);
        _instance._active = false;
        _instance = null;
        (TouchObject, IsTouchOnUI) = (null, false);
    }

    public void ResetMoveTolerace() => MoveTolerace = DefaultMoveTolerace;

    /// <summary>A press that is under way ends without a word.</summary>
    public void SetActive(bool active)
    {
        if (!active)
            IsTouchOnUI = _isTouch = _isMove = _isScale = false;
        _active = active;
    }

    /// <summary>A handler that is there already moves to the end.</summary>
    public void AddListener(InputType type, Action<Vector2> handler)
    {
        if (!IsKnown(type))
            return;
        _handlers[(int)type] -= handler;
        _handlers[(int)type] += handler;
    }

    public void AddListener(InputType type, ScriptFunction function) => AddLuaListener((int)type, function);

    /// <summary>The scripts have one function for each type.</summary>
    public void AddLuaListener(int type, ScriptFunction function)
    {
        if (IsKnown((InputType)type))
            _luaCalls[type] = (_luaCalls[type] ?? LuaCall.Create(null)) + function;
    }

    public void RemoveListener(InputType type, Action<Vector2> handler)
    {
        if (IsKnown(type))
            _handlers[(int)type] -= handler;
    }

    public void RemoveListeners(InputType type)
    {
        if (!IsKnown(type))
            return;
        _handlers[(int)type] = null;
        RemoveLuaListener(type);
    }

    public void RemoveLuaListener(InputType type)
    {
        if (!IsKnown(type))
            return;
        ReferencePool.Release(_luaCalls[(int)type]);
        _luaCalls[(int)type] = null;
    }

    /// <param name="key">A <see cref="Key"/>; the callback gets it when it is let go.</param>
    public void AddKeyPressListener(int key, Action<int> callBack)
    {
        ArgumentNullException.ThrowIfNull(callBack);
        if (!_onKeyPressed.TryGetValue(key, out List<Action<int>>? listeners))
        {
            _onKeyPressed[key] = listeners = [];
            _keys.Add(key);
        }
        if (!listeners.Contains(callBack))
            listeners.Add(callBack);
    }

    public void RemoveKeyPressListener(int key, Action<int> callBack)
    {
        if (!_onKeyPressed.TryGetValue(key, out List<Action<int>>? listeners) || !listeners.Remove(callBack) || listeners.Count > 0)
            return;
        _onKeyPressed.Remove(key);
        _keys.Remove(key);
    }

    private static bool IsKnown(InputType type) => (uint)type < Types;

    private static Camera? Find(ref Camera? camera, string path) =>
        camera.Alive() ? camera : camera = SceneObject.Find(path)?.GetComponent<Camera>();

    private void Send(InputType type, Vector2 value)
    {
        _handlers[(int)type]?.Invoke(value);
        SendToScripts(type, value);
    }

    private void SendToScripts(InputType type, Vector2 value) => _luaCalls[(int)type]?.CallWith(new Vector3(value, 0f));
}
