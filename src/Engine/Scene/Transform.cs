using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Place, turn and size of a scene object below its parent. Angles are degrees, turned about z, then x, then y.</summary>
public class Transform : Component
{
    private const float Degrees = 180f / MathF.PI;

    private readonly List<Transform> _children = [];
    private Vector3 _localPosition;
    private Vector3 _localEuler;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _localToWorld = Matrix4x4.Identity;
    private bool _dirty = true;

    /// <summary>Changes whenever the world placement may have changed.</summary>
    public int Version { get; private set; }

    public Transform? Parent
    {
        get;
        private set;
    }

    public Transform Root => Parent == null ? this : Parent.Root;

    public int ChildCount => _children.Count;

    public int SiblingIndex => Siblings?.IndexOf(this) ?? 0;

    public Vector3 LocalPosition
    {
        get
        {
            Arrange();
            return _localPosition;
        }
        set
        {
            _localPosition = value;
            OnLocalPositionSet(value);
            MarkMoved();
        }
    }

    /// <summary>Each angle from 0 up to 360.</summary>
    public Vector3 LocalEulerAngles
    {
        get => _localEuler;
        set
        {
            _localEuler = new(Normalized(value.X), Normalized(value.Y), Normalized(value.Z));
            _localRotation = ToQuaternion(_localEuler);
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = Quaternion.Normalize(value);
            _localEuler = ToEuler(_localRotation);
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            MarkMoved();
        }
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent == null ? value : Parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get => Parent == null ? _localRotation : Quaternion.Normalize(Parent.Rotation * _localRotation);
        set => LocalRotation = Parent == null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    public Vector3 EulerAngles
    {
        get => Parent == null ? _localEuler : ToEuler(Rotation);
        set
        {
            if (Parent == null)
                LocalEulerAngles = value;
            else
                Rotation = ToQuaternion(value);
        }
    }

    /// <summary>The scale in the world, as far as three numbers can tell it.</summary>
    public Vector3 LossyScale => Parent == null ? _localScale : Parent.LossyScale * _localScale;

    /// <summary>Row vectors: a point times this matrix is the point in the world.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            if (_dirty)
            {
                Arrange();
                _localToWorld = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
                _localToWorld.Translation = _localPosition;
                if (Parent != null)
                    _localToWorld *= Parent.LocalToWorld;
                _dirty = false;
            }
            return ref _localToWorld;
        }
    }

    /// <summary>All zero where a scale of 0 leaves nothing to go back from.</summary>
    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out Matrix4x4 inverse) ? inverse : default;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Turns and scales, without moving.</summary>
    public Vector3 TransformVector(Vector3 local) => Vector3.TransformNormal(local, LocalToWorld);

    public Transform Child(int index) => _children[index];

    /// <summary>By name, or by a path of names parted by '/', below this one; inactive ones too.</summary>
    public Transform? Find(string path) => Find(path.AsSpan());

    internal Transform? Find(ReadOnlySpan<char> path)
    {
        if (path.IsEmpty)
            return this;
        int slash = path.IndexOf('/');
        ReadOnlySpan<char> name = slash < 0 ? path : path[..slash];
        foreach (Transform child in _children)
        {
            if (!name.SequenceEqual(child.SceneObject.Name))
                continue;
            if (slash < 0)
                return child;
            if (child.Find(path[(slash + 1)..]) is { } found)
                return found;
        }
        return null;
    }

    public bool IsChildOf(Transform other)
    {
        for (Transform? node = this; node != null; node = node.Parent)
        {
            if (node == other)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Puts it last among the new parent's children; without a parent, or with one that is gone, it stands at the root of
    /// its scene.
    /// </summary>
    public void SetParent(Transform? parent, bool keepWorldPlacement = true)
    {
        if (!parent.Alive())
            parent = null;
        if (parent == Parent || !this.Alive())
            return;
        if (parent != null && parent.IsChildOf(this))
        {
            Log.Error($"{SceneObject.Path} cannot become a child of {parent.SceneObject.Path}");
            return;
        }
        Vector3 position = default, scale = default;
        Quaternion rotation = default;
        if (keepWorldPlacement)
            (position, rotation, scale) = (Position, Rotation, LossyScale);
        Siblings?.Remove(this);
        Parent = parent;
        if (parent == null)
        {
            SceneObject.Scene.AddRoot(this);
        }
        else
        {
            parent._children.Add(this);
            SceneObject.MoveToScene(parent.SceneObject.Scene);
        }
        OnParentChanged();
        MarkMoved();
        if (keepWorldPlacement)
            PlaceInWorld(position, rotation, scale);
        SceneObject.RefreshActive();
    }

    public void SetSiblingIndex(int index)
    {
        List<Transform>? siblings = Siblings;
        if (siblings == null || !siblings.Remove(this))
            return;
        siblings.Insert(Math.Clamp(index, 0, siblings.Count), this);
        CanvasTree.MarkChanged();
    }

    public void SetAsFirstSibling() => SetSiblingIndex(0);

    public void SetAsLastSibling() => SetSiblingIndex(int.MaxValue);

    /// <summary>Turns about one of the object's own axes.</summary>
    public void Rotate(Vector3 axis, float degrees) =>
        LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees / Degrees);

    /// <summary>The turn that brings the object's z axis onto a direction.</summary>
    public void LookAlong(Vector3 direction, Vector3 up) => Rotation = LookRotation(direction, up);

    public static Quaternion ToQuaternion(Vector3 euler) =>
        Quaternion.CreateFromYawPitchRoll(euler.Y / Degrees, euler.X / Degrees, euler.Z / Degrees);

    public static Vector3 ToEuler(Quaternion q)
    {
        var m = Matrix4x4.CreateFromQuaternion(q);
        float sinX = Math.Clamp(-m.M32, -1f, 1f);
        float x = MathF.Asin(sinX), y, z;
        if (MathF.Abs(sinX) < 0.99999f)
        {
            y = MathF.Atan2(m.M31, m.M33);
            z = MathF.Atan2(m.M12, m.M22);
        }
        else
        {
            y = MathF.Atan2(-m.M13, m.M11);
            z = 0f;
        }
        return new(Normalized(x * Degrees), Normalized(y * Degrees), Normalized(z * Degrees));
    }

    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        Vector3 z = Vector3.Normalize(forward), x = Vector3.Cross(up, z);
        if (x.LengthSquared() < 1e-12f)
            x = Vector3.Cross(MathF.Abs(z.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX, z);
        x = Vector3.Normalize(x);
        Vector3 y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new(
            x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>Brings <see cref="LocalPosition"/> up to date where something else than its setter rules it.</summary>
    private protected virtual void Arrange() { }

    private protected virtual void OnLocalPositionSet(Vector3 position) { }

    private protected virtual void OnParentChanged()
    {
        // A canvas or its graphics may stand below.
        if (_children.Count > 0)
            CanvasTree.MarkChanged();
    }

    private protected void SetArrangedPosition(Vector3 position) => _localPosition = position;

    /// <summary>Below a dirty transform everything is dirty, so the walk ends at the first dirty one.</summary>
    private protected void MarkMoved()
    {
        if (_dirty)
            return;
        _dirty = true;
        Version++;
        foreach (Transform child in _children)
            child.MarkMoved();
    }

    internal List<Transform> Children => _children;

    internal void TakeOver(Transform old)
    {
        Parent = old.Parent;
        Siblings![old.SiblingIndex] = this;
        _localPosition = old._localPosition;
        (_localEuler, _localRotation, _localScale) = (old._localEuler, old._localRotation, old._localScale);
        _children.AddRange(old._children);
        old._children.Clear();
        foreach (Transform child in _children)
            child.Parent = this;
        OnLocalPositionSet(_localPosition);
        _dirty = false;
        MarkMoved();
    }

    internal void Detach()
    {
        Siblings?.Remove(this);
        Parent = null;
    }

    private List<Transform>? Siblings => Parent != null ? Parent._children : SceneObject.Scene.RootTransforms;

    private void PlaceInWorld(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        Rotation = rotation;
        Vector3 outer = Parent?.LossyScale ?? Vector3.One;
        LocalScale = new(Ratio(scale.X, outer.X), Ratio(scale.Y, outer.Y), Ratio(scale.Z, outer.Z));
        Position = position;
    }

    private static float Ratio(float value, float by) => by == 0f ? 0f : value / by;

    private static float Normalized(float angle)
    {
        angle %= 360f;
        if (angle < 0f)
            angle += 360f;
        return angle >= 360f ? 0f : angle;
    }
}
