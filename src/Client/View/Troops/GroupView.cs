/*
 * Represents one group in the scene with a root object for the place, a foot that turns smoothly
 * and an optional pointer mark. Views are pooled: Enable and SetData prepare one for a group,
 * Disable puts it to rest and Destroy ends it. Position is where the view is drawn and may differ
 * from RealPosition, the place in the battle data, until SyncWithGroup or StopMove brings them
 * together. Update runs each tick, eases the shown heading towards the wanted one and carries on a
 * jump.
 */
using System.Numerics;
using ClientOnly.Movement;
using CSCommon.Motion;
using CSCommon.WildMonster.Data;
using Motion;
using IMovable = ClientOnly.Movement.IMovable;
using Parabola = ClientOnly.Movement.Parabola;
using MotionParams = ClientOnly.Movement.MotionMediator.MotionParams;

namespace ClientOnly.Groups;

/// <summary>An unseen thing that follows a group: the camera, sounds, marks and effects of the group go with it.</summary>
public sealed class GroupView : AudioComponent, IMovable, IView
{
    /// <summary>The part of a turn that is made in one step.</summary>
    private const float TurnShare = 0.3f;

    private const float HoleGrowTime = 0.5f;
    private const float LookAhead = 0.05f;

    private readonly SceneObject _gameObject = new("GroupView");
    private readonly Transform _foot;
    /// <summary>
    /// Reused for the moves of this view, which is why StopMove clears it before filling it.
    /// </summary>
    private readonly MotionParams _moveParams = new();
    private GroupData _groupData = null!;
    private RotateAndScale? _pointer;
    private Vector3 _position;
    /// <summary>
    /// The wanted heading in degrees. _viewRotation is the one shown, and Update brings it closer
    /// step by step.
    /// </summary>
    private float _rotation;
    private float _viewRotation;
    private bool _inParabolaMove;
    private Parabola? _parabola;
    private float _parabolaElapsed, _parabolaDuration;

    public GroupView()
    {
        // The foot turns as a child, so the root and what hangs on it keep their own direction.
        _foot = new SceneObject("Foot", _gameObject.Transform).Transform;
        InitAudio(true);
    }

    public GroupData Data => _groupData;
    public Transform Transform => _gameObject.Transform;
    public Transform Foot => _foot;
    public Transform Foot1 => _foot;
    public bool IsObserved => _groupData.IsObserved;
    public bool IsStatic { get; set; }

    /// <summary>The size that the troop's followers have.</summary>
    public fix LastFollowerScale { get; set; }

    /// <summary>The view of the group's main leader.</summary>
    public Role? MainLeader { get; set; }

    public Vector3 Position
    {
        get => _position;
        set
        {
            _position = value;
            _gameObject.Transform.Position = value;
        }
    }

    public Vector3 RealPosition => _groupData.Position.ToFloatVec();

    public float Rotation
    {
        get => _rotation;
        set => _rotation = value;
    }

    public float Speed => _groupData.Speed;

    /// <summary>
    /// Until the main leader's role is known, the HUD stays at the view's own place.
    /// </summary>
    public Vector3 HudWorldPoint => MainLeader?.HudWorldPoint ?? _position;

    public Vector3 HudUIPoint => HUDBinder.GetHUDPoint(HudWorldPoint);

    public void SetData(GroupData group)
    {
        // A pooled view still holds the state of its former group. Without a main leader here, the
        // mediator looks up the new one on its next tick.
        MainLeader = null;
        _groupData = group;
        LastFollowerScale = fix.One;
        _inParabolaMove = false;
        SyncWithGroup();
    }

    /// <summary>Takes the place and the direction that the battle has.</summary>
    public void SyncWithGroup()
    {
        Position = RealPosition;
        FaceAsGroup();
    }

    /// <summary>
    /// The battle counts in radians, the view in degrees.
    /// </summary>
    private void FaceAsGroup() => _rotation = MathUtils.RadToDeg(_groupData.Rotation);

    public void SmoothSyncRotation()
    {
    }

    public void SetActive(bool active) => _gameObject.SetActive(active);

    public void Enable() => _gameObject.SetActive(true);

    public void Disable()
    {
        StopAudio();
        // Detaches the mark before the object goes inactive, so that another view can take it.
        ClearPointer();
        _gameObject.SetActive(false);
    }

    public void Destroy()
    {
        // Makes a second call harmless.
        if (!_gameObject.Alive())
            return;
        // Also takes the pointer off; as a child it would be destroyed together with this object.
        Disable();
        DestroyAudio();
        _gameObject.DestroyNow();
    }

    public void Update(float deltaTime)
    {
        float turn = _rotation - _viewRotation;
        // Brings the difference into 0 to 360, then takes the shorter way round. From a shown 10
        // to a wanted 350 the difference is 340, which becomes -20; a share of 0.3 turns by -6, so
        // 4 is shown next.
        turn = float.Clamp(turn - float.Floor(turn / 360f) * 360f, 0f, 360f);
        if (turn > 180f)
            turn -= 360f;
        _viewRotation += turn * TurnShare;
        ShowRotation();
        // Runs after the turn, so a heading set by the jump is first shown on the next update.
        UpdateParabolaMove(deltaTime);
        // Monsters leave their group's own point.
        if (_groupData is MonsterGroupData && (MainLeader?.Position ?? FirstFollower) is { } place)
            _pointer?.SetPosition(place - _position);
    }

    /// <summary>
    /// Null when there are no followers or the first entry is null; the pointer then stays where it
    /// is.
    /// </summary>
    private Vector3? FirstFollower => _groupData.Followers is [{ } follower, ..] ? follower.Position.ToFloatVec() : null;

    private void ShowRotation()
    {
        // Headings count from X towards Z, as Atan2 gives them in UpdateParabolaMove. The foot
        // takes them negated, the pointer as they are.
        _foot.LocalEulerAngles = new(0f, -_viewRotation, 0f);
        _pointer?.SetRotation(_viewRotation);
    }

    public void SyncRotation()
    {
        // Skips the easing and shows the wanted heading at once.
        _viewRotation = _rotation;
        ShowRotation();
    }

    public void Move(MotionMediator motion, MotionProxy.MotionParams param, IMovable? target)
    {
        _moveParams.Take(this, param, target);
        motion.Move(_moveParams);
        // Only the wanted heading changes here; Update turns the view towards it.
        FaceAsGroup();
    }

    public void StopMove(MotionMediator motion)
    {
        // A repeated stop must not start the correction below again.
        if (IsStatic)
            return;
        IsStatic = true;
        Vector3 real = RealPosition;
        // A living group that is drawn too far from its real place moves there; a dead or nearly
        // right one is put there directly. SnapDistance is compared with a squared distance, so it
        // is in squared units too.
        if (!_groupData.IsDead && Role.GroundDistanceSquared(real, _position) > Role.SnapDistance)
        {
            _moveParams.Clear();
            _moveParams.Source = this;
            _moveParams.Pattern = Pattern.Destination;
            _moveParams.Destination = real;
            motion.Move(_moveParams);
        }
        else
        {
            // The motion ends first, so that it does not go on from the old place.
            motion.Stop(this);
            Position = real;
        }
        FaceAsGroup();
    }

    /// <summary>Jumps along an arc.</summary>
    public void StartParabolaMove(Parabola? parabola, float duration)
    {
        if (parabola == null)
            return;
        _parabola = parabola;
        _parabolaElapsed = 0f;
        _parabolaDuration = duration;
        _inParabolaMove = true;
    }

    /// <summary>Ends a jump where it is.</summary>
    public void StopMove() => _inParabolaMove = false;

    private void UpdateParabolaMove(float deltaTime)
    {
        if (!_inParabolaMove)
            return;
        _parabolaElapsed += deltaTime;
        // A duration of zero or less ends the jump in its first update instead of dividing by
        // zero. With a duration of 2 and 0.5 elapsed the progress is 0.25.
        float progress = _parabolaDuration <= 0f ? 1f : _parabolaElapsed / _parabolaDuration;
        if (progress >= 1f)
        {
            _inParabolaMove = false;
            progress = 1f;
        }
        // Progress is capped at 1 before this, so a long frame still lands on the end of the arc.
        Vector3 point = _parabola!.GetPoint(progress);
        Position = point;
        // The leader's role is carried along, as the jump moves the group as a whole.
        if (MainLeader != null)
            MainLeader.Position = point;
        if (progress >= 1f)
            return;
        // The heading points to a place slightly further on: at progress 0.25 it looks at 0.3. A
        // purely vertical way has no heading, so the old one stays.
        Vector3 way = _parabola.GetPoint(float.Min(progress + LookAhead, 1f)) - point;
        if (way.X != 0f || way.Z != 0f)
            _rotation = float.RadiansToDegrees(float.Atan2(way.Z, way.X));
    }

    // ---- the mark below the group

    public void AddPointer(RotateAndScale? pointer)
    {
        // A mark that is not loaded yet arrives here as null and is ignored; the mediator adds it
        // once it is there.
        if (!pointer.Alive() || pointer == _pointer)
            return;
        _pointer = pointer;
        pointer.SetParent(Transform);
        pointer.SetPosition(Vector3.Zero);
        pointer.SetActive(true);
        // Needs the parent set above, because UpdateSize also scales the pointer's parent.
        UpdateSize();
        pointer.SetRotation(_rotation);
    }

    public void ClearPointer()
    {
        if (_pointer == null)
            return;
        if (_pointer.Alive())
        {
            _pointer.SetActive(false);
            // Let go of rather than destroyed: the mediator owns the mark and may give it to
            // another view.
            _pointer.SetParent(null);
        }
        _pointer = null;
    }

    /// <summary>As large as the reach of the group; a hole grows slowly.</summary>
    public void UpdateSize()
    {
        float radius = _groupData.PickUpRadius;
        if (_groupData.Type == GroupData.TypeEnum.BlackHole)
            Tweens.Scale(Transform, new(radius), HoleGrowTime);
        else
            Transform.LocalScale = new(radius);
        if (_pointer == null)
            return;
        // The observed group shows how far it picks up, another group how far it hurts.
        _pointer.SetSize(IsObserved ? _groupData.PickUpRadius : _groupData.HurtRadius);
        // The parent gets the inverse scale, so a radius of 4 gives 0.25. A radius of zero is left
        // out, as it cannot be divided by.
        if (radius > 0f && _pointer.Transform.Parent is { } parent)
            parent.LocalScale = new(1f / radius);
    }

    public void UpdateColorPointer()
    {
        // The cast turns a negative camp into a huge number, so one comparison checks both ends:
        // -1 becomes 4294967295 and fails. Without a camp colour the mark is white.
        bool hasCampColor = _groupData.Type == GroupData.TypeEnum.Troop && (uint)_groupData.Camp < (uint)Config.ColorTeam.Count;
        Vector4 color = hasCampColor ? Config.ColorTeam[_groupData.Camp] : Vector4.One;
        _pointer?.SetColor(new(color.X, color.Y, color.Z, color.W));
    }
}
