using System.Numerics;
using ClientOnly.Movement;
using CSCommon.Motion;
using Motion;
using Ombrel.Kernal;
using Protocol;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.Gamepad;

/// <summary>
/// What the player does on the battlefield becomes input for the next frame. Until that frame comes back, the picture of
/// the own troop already moves.
/// </summary>
public sealed class GamepadMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private readonly MotionProxy.MotionParams _motionParams = new();
    private Joystick? _joystick;
    private bool _isHideJoystick;
    private bool _isPreMoving;

    private GameStateProxy _gameStateProxy = null!;
    private GamepadManager _input = null!;
    private StageProxy _stageProxy = null!;
    private RoleMediator _roleMediator = null!;
    private GroupsMediator _groupsMediator = null!;
    private MotionMediator _motionMediator = null!;
    private MapMediator _mapMediator = null!;

    /// <summary>The own troop's picture doesn't wait for the frame that moves it.</summary>
    public bool EnablePreMove { get; set; } = true;

    private bool IsJoystickWanted => !_stageProxy.AutoFight && !_stageProxy.NoShowJoystic;

    public override void Start()
    {
        _gameStateProxy = RetrieveProxy<GameStateProxy>();
        _input = RetrieveProxy<GamepadProxy>().Manager;
        _stageProxy = RetrieveProxy<StageProxy>();
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        _groupsMediator = RetrieveMediator<GroupsMediator>()!;
        _motionMediator = RetrieveMediator<MotionMediator>()!;
        _mapMediator = RetrieveMediator<MapMediator>()!;
        AddEventListener(MEventType.EnterScene, OnEnterScene, 0);
        AddEventListener(MEventType.ExitScene, OnExitScene, 0);
        AddEventListener(MEventType.StopPreMove, args => StopPreMove(), 0);
        AddEventListener(MEventType.GameOver, args => LetGo(), 0);
    }

    /// <summary>It still works where it isn't seen.</summary>
    public void HideJoystick(bool hide)
    {
        _isHideJoystick = hide;
        if (_joystick != null)
            _joystick.IsHide = hide;
    }

    /// <summary>Whether the player may move.</summary>
    public void DisableJoystick(bool disable)
    {
        _joystick?.SetActive(!disable);
        _input.JoystickState = CsJoystickState.Stop;
    }

    public void JoyButtonDown(int id) => _input.AddButton(id);

    private void OnEnterScene(MEventArgs args)
    {
        if (IsJoystickWanted)
        {
            Scheduler.Instance.RepeatCall(0f, UpdateInput);
            Scheduler.NeverPause.RepeatCall(0f, HideReleased);
        }
        if (_joystick == null)
            _mapMediator.PreloadAssets(Joystick.AssetPath, JoystickLoaded);
        else if (!LogicFrame.IsWatched)
            _joystick.SetActive(IsJoystickWanted);
    }

    private void JoystickLoaded(object? loaded)
    {
        if (loaded is not ObjectTemplate template)
            return;
        _joystick ??= new(Layers[0], template, JoystickRoll);
        _joystick.SetActive(IsJoystickWanted);
        _joystick.IsHide = _isHideJoystick;
    }

    /// <summary>A stick that is still held steers nobody when the battle is over.</summary>
    private void LetGo()
    {
        StopPreMove();
        _joystick?.SetActive(false);
        _joystick?.Clear();
    }

    private void OnExitScene(MEventArgs args)
    {
        _isPreMoving = false;
        LetGo();
        Scheduler.Instance.CancelCallback(UpdateInput);
        Scheduler.NeverPause.CancelCallback(HideReleased);
    }

    private void UpdateInput(float deltaTime)
    {
        if (LogicFrame is { IsStart: true, IsWatched: false } && !_gameStateProxy.IsFinished)
            _joystick?.Update(deltaTime);
    }

    private void HideReleased(float deltaTime) => _joystick?.HideReleased();

    private void JoystickRoll(Vector2 direction, Vector2 movement)
    {
        if (direction == Vector2.Zero)
        {
            _input.JoystickState = CsJoystickState.Stop;
            StopPreMove();
            return;
        }
        _input.JoystickState = CsJoystickState.Roll;
        _input.Radians = float.Atan2(direction.Y, direction.X);
        _input.Direction += movement;
        _joystick!.SetPinterDirection(_input.Radians);
        if (EnablePreMove && _groupsMediator.ObservedGroup is { Data.CanMove: true } group)
            PreMove(group);
    }

    private void PreMove(GroupView group)
    {
        fix angle = _input.Radians;
        float rotation = MathUtils.RadToDeg(angle);
        Describe(group.Data, angle);
        group.Move(_motionMediator, _motionParams, null);
        group.Rotation = rotation;
        List<RoleData> leaders = group.Data.Leaders;
        for (int i = 0; i < leaders.Count; i++)
        {
            if (leaders[i].IsHeld || _roleMediator.GetRole(leaders[i].Id) is not { } role)
                continue;
            Describe(leaders[i], angle);
            _motionParams.RoleData = leaders[i];
            // In tower defence heroes go alone.
            role.Move(_motionMediator, _motionParams, _stageProxy.IsTowerDefence ? null : group);
            role.Rotation = rotation;
        }
        _isPreMoving = true;
    }

    private void Describe(CSCommon.Motion.IMovable source, fix angle)
    {
        _motionParams.Clear();
        _motionParams.Source = source;
        _motionParams.Angle = angle;
        _motionParams.Direction = new(fix.FastCos(angle), fix.Zero, fix.FastSin(angle));
        _motionParams.Pattern = Pattern.Direction;
        _motionParams.Duration = fix.MaxValue;
        _motionParams.UseLocalPosition = true;
    }

    private void StopPreMove()
    {
        if (!_isPreMoving)
            return;
        _isPreMoving = false;
        if (_groupsMediator.ObservedGroup is not { Data.IsMine: true } group)
            return;
        group.StopMove(_motionMediator);
        if (_stageProxy.Mode.Holes != null)
            return;
        List<RoleData> leaders = group.Data.Leaders;
        for (int i = 0; i < leaders.Count; i++)
            _roleMediator.GetRole(leaders[i].Id)?.StopMove(_motionMediator, false);
    }
}
