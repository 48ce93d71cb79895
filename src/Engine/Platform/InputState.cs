using System.Numerics;
using System.Text;

namespace Ombrel.Engine;

/// <summary>
/// What the player does, frame by frame. The window feeds it, or a test does: both through the operations named
/// <c>Feed…</c>, then <see cref="NextFrame"/>. A button or key changes at most once a frame, so that a quick press and
/// release within one slow frame shows as pressed in the first and released in the next.
/// </summary>
public sealed class InputState
{
    private const int Buttons = 3, Keys = 349;

    private readonly Switches _buttons = new(Buttons), _keys = new(Keys);
    private readonly Dictionary<int, Finger> _fingers = [];
    private readonly List<Touch> _touches = [];
    private readonly StringBuilder _typed = new();
    private Vector2 _fedPosition, _fedWheel;

    private sealed class Finger
    {
        public Vector2 Position, Fed;
        public bool Began, Lifted, Canceled;
    }

    /// <summary>In pixels from the lower left.</summary>
    public Vector2 MousePosition { get; private set; }

    public Vector2 MouseDelta { get; private set; }

    /// <summary>Steps in this frame; y is positive away from the player.</summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>Text typed in this frame, also by an input method.</summary>
    public string Text { get; private set; } = "";

    /// <summary>The fingers on the screen. The left mouse button is finger 0.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    public bool IsMouseDown(int button) => _buttons.IsDown(button);

    public bool WasMousePressed(int button) => _buttons.WasPressed(button);

    public bool WasMouseReleased(int button) => _buttons.WasReleased(button);

    public bool IsKeyDown(Key key) => _keys.IsDown((int)key);

    /// <summary>Pressed in this frame, or repeated while held.</summary>
    public bool WasKeyTyped(Key key) => _keys.WasPressed((int)key) || _keys.WasRepeated((int)key);

    public bool WasKeyPressed(Key key) => _keys.WasPressed((int)key);

    public bool WasKeyReleased(Key key) => _keys.WasReleased((int)key);

    public void FeedMouse(Vector2 position) => _fedPosition = position;

    public void FeedButton(int button, bool down) => _buttons.Feed(button, down);

    public void FeedWheel(Vector2 steps) => _fedWheel += steps;

    public void FeedKey(Key key, bool down) => _keys.Feed((int)key, down);

    public void FeedKeyRepeat(Key key) => _keys.Repeat((int)key);

    public void FeedText(string text) => _typed.Append(text);

    /// <summary>The caller has used the keys that are down now: nobody else sees them held or let go.</summary>
    public void TakeKeys() => _keys.Take();

    /// <summary>A real finger; ids from 1 on, as 0 is the mouse.</summary>
    public void FeedTouch(int id, Vector2 position, bool down, bool canceled = false)
    {
        if (!_fingers.TryGetValue(id, out Finger? finger))
        {
            if (!down)
                return;
            _fingers[id] = finger = new() { Position = position, Began = true };
        }
        finger.Fed = position;
        finger.Lifted |= !down;
        finger.Canceled |= canceled;
    }

    /// <summary>The finger left the screen where it last was.</summary>
    public void LiftTouch(int id)
    {
        if (_fingers.TryGetValue(id, out Finger? finger))
            finger.Lifted = true;
    }

    /// <summary>Makes what was fed the state of the frame that begins.</summary>
    public void NextFrame()
    {
        MouseDelta = _fedPosition - MousePosition;
        MousePosition = _fedPosition;
        Wheel = _fedWheel;
        _fedWheel = Vector2.Zero;
        Text = _typed.Length == 0 ? "" : _typed.ToString();
        _typed.Clear();
        _buttons.NextFrame();
        _keys.NextFrame();
        CollectTouches();
    }

    private void CollectTouches()
    {
        _touches.Clear();
        if (_buttons.WasPressed(0))
            _touches.Add(new(0, TouchPhase.Began, MousePosition, Vector2.Zero));
        else if (_buttons.WasReleased(0))
            _touches.Add(new(0, TouchPhase.Ended, MousePosition, MouseDelta));
        else if (_buttons.IsDown(0))
            _touches.Add(new(0, MouseDelta == Vector2.Zero ? TouchPhase.Stationary : TouchPhase.Moved, MousePosition, MouseDelta));

        foreach ((int id, Finger finger) in _fingers)
        {
            Vector2 delta = finger.Fed - finger.Position;
            finger.Position = finger.Fed;
            TouchPhase phase;
            if (finger.Began)
            {
                phase = TouchPhase.Began;
            }
            else if (finger.Lifted)
            {
                phase = finger.Canceled ? TouchPhase.Canceled : TouchPhase.Ended;
                _fingers.Remove(id);
            }
            else
            {
                phase = delta == Vector2.Zero ? TouchPhase.Stationary : TouchPhase.Moved;
            }
            finger.Began = false;
            _touches.Add(new(id, phase, finger.Position, delta));
        }
    }

    /// <summary>Buttons or keys, with their changes queued.</summary>
    private sealed class Switches(int count)
    {
        private readonly bool[] _down = new bool[count], _fed = new bool[count];
        private readonly sbyte[] _edge = new sbyte[count];
        private readonly bool[] _repeated = new bool[count], _fedRepeat = new bool[count];
        private readonly List<int> _queue = []; // index, with the sign bit set for a release
        private readonly List<int> _changed = [];

        public bool IsDown(int index) => (uint)index < count && _down[index];
        public bool WasPressed(int index) => (uint)index < count && _edge[index] > 0;
        public bool WasReleased(int index) => (uint)index < count && _edge[index] < 0;
        public bool WasRepeated(int index) => (uint)index < count && _repeated[index];

        public void Feed(int index, bool down)
        {
            if ((uint)index >= count || _fed[index] == down)
                return;
            _fed[index] = down;
            _queue.Add(down ? index : ~index);
        }

        public void Repeat(int index)
        {
            if ((uint)index < count)
                _fedRepeat[index] = true;
        }

        public void Take() => Array.Clear(_down);

        public void NextFrame()
        {
            foreach (int index in _changed)
                _edge[index] = 0;
            _changed.Clear();
            int kept = 0;
            for (int i = 0; i < _queue.Count; i++)
            {
                int entry = _queue[i];
                int index = entry < 0 ? ~entry : entry;
                if (_edge[index] != 0)
                {
                    _queue[kept++] = entry;
                    continue;
                }
                if (entry < 0 && !_down[index])
                    continue;
                _down[index] = entry >= 0;
                _edge[index] = (sbyte)(entry >= 0 ? 1 : -1);
                _changed.Add(index);
            }
            _queue.RemoveRange(kept, _queue.Count - kept);
            Array.Copy(_fedRepeat, _repeated, count);
            Array.Clear(_fedRepeat);
        }
    }
}
