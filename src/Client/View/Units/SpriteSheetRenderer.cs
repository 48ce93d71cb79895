using System.Numerics;

namespace ClientOnly.RoleModule;

/// <summary>
/// Draws a unit from a sheet of pictures, flat on the ground that the camera looks down on. The yaw chooses the direction;
/// what is missing is mirrored.
/// </summary>
public sealed class SpriteSheetRenderer : Renderer
{
    public enum DirectionEnum { Forward, ForwardRight, Right, RightBack, Back }

    private const float TimePerFrame = 0.125f;
    private const float GlobalSpeed = 2f;

    /// <summary>A hit lights a unit up, which is still to be known when twenty beat at it.</summary>
    private const float FlashShare = 0.45f;


    /// <summary>Half of the side of a picture that isn't trimmed, in world units.</summary>
    private const float HalfSide = 1.28f;

    private static readonly List<SpriteSheetRenderer> Sheets = [];

    /// <summary>Turns the picture's plane into the ground.</summary>
    private static readonly Matrix4x4 Ground = new(1, 0, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 1);

    private List<SpriteSheetData> _animations = [];
    private SpriteSheetData? _current;
    private Sprite[] _frames = [];
    private DirectionEnum _direction = DirectionEnum.Back;
    private bool _isOneDirection, _isThreeDirection;
    private int _frameIndex;
    private float _elapse;
    private float _speed;
    private bool _pause;
    private Vector3 _color;

    /// <summary>The scene layer of sheets that wake from now on.</summary>
    public static int Layer { get; set; }

    /// <summary>All sheets stand still.</summary>
    public static bool Pause { get; set; }

    [Stored]
    public SpriteSheet? Sheet
    {
        get;
        set
        {
            field = value;
            _animations = value == null ? [] : SpriteSheetData.Of(value);
            _isOneDirection = !_animations.Exists(animation => animation.Has(DirectionEnum.Forward) || animation.Has(DirectionEnum.Back));
            _isThreeDirection = !_isOneDirection
                && !_animations.Exists(animation => animation.Has(DirectionEnum.ForwardRight) || animation.Has(DirectionEnum.RightBack));
            if (_isOneDirection)
                _direction = DirectionEnum.Right;
        }
    }

    /// <summary>Told the name of an animation that begins, and of one that doesn't loop when it is over.</summary>
    public Action<string>? AnimationEnterCallback { get; set; }

    public Action<string>? AnimationEndCallback { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>How much of a hit's white light is left.</summary>
    public float Flash
    {
        get;
        set
        {
            field = float.Max(value, 0f);
            SetFloat("_Flash", float.Min(field, 1f) * FlashShare);
        }
    }

    public override Bounds Bounds
    {
        get
        {
            Vector3 extent = new(HalfSide, 0f, HalfSide);
            return new Bounds(-extent, extent).Transformed(Transform.LocalToWorld);
        }
    }

    /// <summary>Moves the pictures of all sheets on, once a drawn frame.</summary>
    public static void Render(float deltaTime)
    {
        if (Pause)
            return;
        // An animation's end may take sheets away or bring new ones.
        for (int i = Sheets.Count - 1; i >= 0; i--)
        {
            if (i < Sheets.Count)
                Sheets[i].UpdateTimeline(deltaTime);
        }
    }

    /// <summary>The sheets of a battle that is left are destroyed with it; nothing else is kept of them.</summary>
    public static void Clear()
    {
    }

    protected override void OnCreated() => SceneObject.Layer = Layer;

    protected override void OnEnabled()
    {
        if (Sheet == null)
        {
            Log.Info("角色材质丢失， " + Name);
            return;
        }
        Sheets.Add(this);
        Play("idle", 1f);
    }

    protected override void OnDisabled() => Sheets.Remove(this);

    /// <summary>A name that the sheet doesn't know changes nothing.</summary>
    public void Play(string animationName, float speed)
    {
        SpriteSheetData? animation = null;
        foreach (SpriteSheetData known in _animations)
        {
            if (known.Name != animationName)
                continue;
            animation = known;
            break;
        }
        if (animation == null)
            return;
        _current = animation;
        IsPlaying = true;
        AnimationEnterCallback?.Invoke(animationName);
        _elapse = 0f;
        _frameIndex = 0;
        _speed = GlobalSpeed * speed;
        _frames = _current.GetFrames(_direction);
    }

    /// <summary>A factor on the present animation's speed; 0 stands still.</summary>
    public void ChangeSpeed(float speed) => _speed = GlobalSpeed * speed;

    /// <summary>Chooses the direction for a yaw from 0 to below 360. The answer mirrors the picture when it is -1.</summary>
    public float UpdateDirection(float rotation)
    {
        (_direction, float mirror) = _isOneDirection ? (DirectionEnum.Right, rotation is >= 90f and < 270f ? -1f : 1f)
            : _isThreeDirection ? rotation switch
            {
                >= 45f and < 135f => (DirectionEnum.Forward, 1f),
                >= 135f and < 225f => (DirectionEnum.Right, -1f),
                >= 225f and < 315f => (DirectionEnum.Back, 1f),
                _ => (DirectionEnum.Right, 1f),
            }
            : rotation switch
            {
                >= 22.5f and < 67.5f => (DirectionEnum.ForwardRight, 1f),
                >= 67.5f and < 112.5f => (DirectionEnum.Forward, 1f),
                >= 112.5f and < 157.5f => (DirectionEnum.ForwardRight, -1f),
                >= 157.5f and < 202.5f => (DirectionEnum.Right, -1f),
                >= 202.5f and < 247.5f => (DirectionEnum.RightBack, -1f),
                >= 247.5f and < 292.5f => (DirectionEnum.Back, 1f),
                >= 292.5f and < 337.5f => (DirectionEnum.RightBack, 1f),
                _ => (DirectionEnum.Right, 1f),
            };
        if (_current != null)
            _frames = _current.GetFrames(_direction);
        return mirror;
    }

    /// <summary>Dresses the unit in its camp's colour.</summary>
    public void SetColorIndex(int index)
    {
        if ((uint)index < (uint)Config.ColorTeam.Count)
            SetColor(Config.ColorTeam[index].X, Config.ColorTeam[index].Y, Config.ColorTeam[index].Z);
    }

    public void SetColor(float r, float g, float b) => _color = new(r, g, b);

    public void SetPause(bool pause) => _pause = pause;

    private void UpdateTimeline(float deltaTime)
    {
        if (_current == null || _frameIndex >= _frames.Length || _pause)
            return;
        _elapse += _speed * deltaTime;
        if (_elapse < TimePerFrame)
            return;
        _elapse -= TimePerFrame;
        if (++_frameIndex < _frames.Length)
            return;
        if (_current.Loop)
        {
            _frameIndex = 0;
            return;
        }
        _frameIndex = _frames.Length - 1;
        if (!IsPlaying)
            return;
        IsPlaying = false;
        AnimationEndCallback?.Invoke(_current.Name);
    }

    public override void Draw(WorldPainter painter)
    {
        if (_frames.Length == 0 || Alpha <= 0f)
            return;
        Sprite frame = _frames[int.Min(_frameIndex, _frames.Length - 1)];
        uint tint = new Color(_color.X, _color.Y, _color.Z, Alpha).Packed;
        painter.AddRect(frame.Texture, SharedMaterial, Ground * Transform.LocalToWorld, frame.Area, frame.Uv, tint, Effect);
    }
}
