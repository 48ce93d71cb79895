using System.Numerics;
using Protocol;

namespace CSCommon.Gamepad;

/// <summary>What the local player did since the last input was sent.</summary>
public class GamepadManager
{
    private const int LastSkillButton = 19;

    private readonly List<int> _joyButtonList = [];
    private CsJoystickState _joystickState;
    private float _radians;
    private Vector2 _direction;
    private uint _targetId;
    private int _joyButton;
    private bool _hasInput;

    public bool HasInput => _hasInput;

    /// <summary>
    /// The frame in which the server is told again that the stick was let go, if its frames still have it held: the packet may
    /// have got lost, and the troop would run on.
    /// </summary>
    public int NextStop { get; set; } = int.MaxValue;

    /// <summary>What the frames said last.</summary>
    public bool IsHeldInFrames { get; set; }

    public CsJoystickState JoystickState
    {
        get => _joystickState;
        set
        {
            _joystickState = value;
            _hasInput = true;
        }
    }

    /// <summary>The stick's angle.</summary>
    public float Radians
    {
        get => _radians;
        set
        {
            _radians = value;
            _hasInput = true;
        }
    }

    /// <summary>The way the finger has gone with the stick.</summary>
    public Vector2 Direction
    {
        get => _direction;
        set
        {
            _direction = value;
            _hasInput = true;
        }
    }

    /// <summary>The group that was picked as target.</summary>
    public uint TargetId
    {
        get => _targetId;
        set
        {
            _targetId = value;
            _hasInput = true;
        }
    }

    /// <summary>The pressed buttons in one number, the last one in its lowest byte.</summary>
    public int ButtonWord => _joyButton;

    /// <summary>Of several skills only that with the lowest number is sent, and every button once.</summary>
    public void AddButton(int button)
    {
        _hasInput = true;
        if (button <= LastSkillButton)
        {
            int held = _joyButtonList.FindLastIndex(other => other <= LastSkillButton);
            if (held >= 0 && button >= _joyButtonList[held])
                return;
            if (held >= 0)
                _joyButtonList.RemoveAt(held);
        }
        if (_joyButtonList.Contains(button))
            return;
        _joyButtonList.Add(button);
        EncodeButton();
    }

    private void EncodeButton()
    {
        _joyButton = 0;
        foreach (int button in _joyButtonList)
            _joyButton = button | _joyButton << 8;
    }

    /// <summary>Takes the next button off the word; 0 when none is left.</summary>
    public static int DecodeButton(ref uint word)
    {
        int button = (byte)word;
        word = button == 0 ? 0 : word >> 8;
        return button;
    }

    public void ClearInput()
    {
        _hasInput = false;
        _joystickState = CsJoystickState.NoInput;
        _radians = 0f;
        _direction = Vector2.Zero;
        _joyButton = 0;
        _targetId = 0;
        _joyButtonList.Clear();
    }
}
