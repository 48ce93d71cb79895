using System.Numerics;

namespace ClientOnly.RoleModule;

/// <summary>Lets units swell along the curve of an animated template.</summary>
public sealed class CharacterScale
{
    private static CharacterScale? _instance;

    private readonly Dictionary<Transform, ScaleInfo> _scales = [];
    private readonly Queue<ScaleInfo> _cache = [];
    private readonly List<Transform> _done = [];
    private Vector3[] _animation = [];
    private float _length;

    public static CharacterScale Instance => _instance ??= new();

    public sealed class ScaleInfo
    {
        public float Elapse;
        public float BaseScale;
    }

    public bool IsInit { get; set; }

    /// <summary>Reads the first clip of the animator once, so that every later step is a look-up.</summary>
    public void InitAnimation(Animator? animator)
    {
        if (animator?.Clips is not [{ } clip, ..])
            return;
        _length = clip.Length;
        _animation = new Vector3[(int)(clip.Length * clip.FrameRate)];
        for (int i = 0; i < _animation.Length; i++)
        {
            animator.Play(clip, (float)i / _animation.Length);
            animator.Step(0f);
            Vector3 scale = animator.Transform.LocalScale;
            _animation[i] = new(scale.X - 1f, scale.Y - 1f, scale.Y - 1f);
        }
        IsInit = _animation.Length > 0;
    }

    public void Add(Transform transform, float baseScale)
    {
        if (!IsInit || _scales.ContainsKey(transform))
            return;
        ScaleInfo info = _cache.TryDequeue(out ScaleInfo? free) ? free : new();
        (info.Elapse, info.BaseScale) = (0f, baseScale);
        _scales.Add(transform, info);
    }

    public void Remove(Transform transform)
    {
        if (!_scales.Remove(transform, out ScaleInfo? info))
            return;
        if (transform.Alive())
            transform.LocalScale = Vector3.One;
        _cache.Enqueue(info);
    }

    public void Update(float deltaTime)
    {
        if (!IsInit || _scales.Count == 0)
            return;
        foreach ((Transform transform, ScaleInfo info) in _scales)
        {
            info.Elapse += deltaTime;
            int last = _animation.Length - 1;
            int index = (int)(float.Clamp(info.Elapse / _length, 0f, 1f) * last);
            if (!transform.Alive() || index == last)
                _done.Add(transform);
            else
                transform.LocalScale = Vector3.One + _animation[index] * info.BaseScale;
        }
        foreach (Transform transform in _done)
            Remove(transform);
        _done.Clear();
    }

    /// <summary>Forgets everybody; they stay as large as they are.</summary>
    public void Clear() => _scales.Clear();
}
