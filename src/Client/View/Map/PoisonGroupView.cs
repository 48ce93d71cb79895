using System.Numerics;

namespace ClientOnly.SafeArea;

/// <summary>Clouds that grow, drift and fade, rest for a while and begin anew.</summary>
public sealed class PoisonGroupView : Component
{
    private const int Tiles = 3;

    /// <summary>Above 1 a cloud stays dense for a while before it is seen to fade.</summary>
    private const float FullAlpha = 3f;

    private const float LeastAlpha = 0.3f;

    [Stored] private Sprite? _sprite;
    [Stored] private Color _color = Color.White;
    [Stored] private Material? _material;
    [Stored] private float _randomDelay = 2f;
    [Stored] private float _maxScale = 1f;
    [Stored] private float _fadeInSpeed = 1f;
    [Stored] private float _fadeOutSpeed = 1f;
    [Stored] private float _minRotation = -15f;
    [Stored] private float _maxRotation = 10f;
    [Stored] private float _rotateSpeed = 1f;
    [Stored] private float _randomPosition = 1f;
    [Stored] private float _moveSpeed = 1f;

    private readonly PoisonView[] _children = new PoisonView[Tiles];
    private Vector3 _childBaseScale;
    private bool _isFadeIn;
    private float _rotation, _finalRotation;
    private float _delay;
    private float _ownFadeIn, _ownFadeOut;

    /// <summary>Around here the clouds begin.</summary>
    public Vector3 position { get; set; }

    /// <summary>The owner's notes: it will switch the clouds off, and since when.</summary>
    public bool markDisabled { get; set; }

    public float markTime { get; set; }

    protected override void OnCreated()
    {
        _maxScale *= 1.1f;
        for (int i = 0; i < Tiles; i++)
        {
            _children[i] = Transform.Child(i).SceneObject.AddComponent<PoisonView>();
            _children[i].Sprite = _sprite;
            _children[i].Color = _color;
            _children[i].SharedMaterial = _material;
            _childBaseScale = _children[i].Transform.LocalScale;
        }
    }

    /// <summary>Covers another place from now on.</summary>
    public void Begin(Vector3 place)
    {
        position = place;
        if (SceneObject.ActiveSelf)
            OnEnabled();
        else
            SceneObject.SetActive(true);
    }

    /// <summary>It is there at once, and begins by fading.</summary>
    protected override void OnEnabled()
    {
        Reset();
        markDisabled = false;
        _delay = 0f;
        _isFadeIn = false;
        Transform.LocalScale = new(_maxScale);
    }

    private void Reset()
    {
        _ownFadeIn = _fadeInSpeed + Between(0f, 1f);
        _ownFadeOut = 2f * _fadeOutSpeed + Between(0f, 1f);
        _delay = Between(0f, _randomDelay);
        _isFadeIn = true;
        Transform.LocalScale = Vector3.Zero;
        float aside = Between(-_randomPosition, _randomPosition), up = Between(-_randomPosition, _randomPosition);
        Transform.LocalPosition = position + new Vector3(aside, up, up);
        _rotation = Between(_minRotation, _maxRotation);
        Transform.LocalEulerAngles = new(0f, _rotation, 0f);
        _finalRotation = Between(_minRotation, _maxRotation);
        ShowTiles(_childBaseScale, FullAlpha);
    }

    protected override void OnFrame()
    {
        float elapsed = Clock.DeltaTime;
        _delay -= elapsed;
        if (_delay > 0f)
            return;
        _rotation += (_finalRotation - _rotation) * float.Min(_rotateSpeed * elapsed, 1f);
        Transform.LocalEulerAngles = Transform.LocalEulerAngles with { Y = _rotation };
        Transform.LocalPosition += new Vector3(_moveSpeed * 0.5f * elapsed, 0f, _moveSpeed * elapsed);
        if (_isFadeIn)
            Grow(elapsed);
        else
            Fade(elapsed);
    }

    private void Grow(float elapsed)
    {
        float scale = Transform.LocalScale.X;
        scale += (_maxScale - scale) * float.Min(_ownFadeIn * elapsed, 1f);
        Transform.LocalScale = new(scale);
        _isFadeIn = float.Abs(scale - _maxScale) > 0.01f;
    }

    private void Fade(float elapsed)
    {
        float rest = 1f - float.Min(_ownFadeOut * elapsed, 1f);
        float alpha = _children[0].Alpha * rest;
        ShowTiles(_children[0].Transform.LocalScale * rest, alpha);
        if (alpha <= LeastAlpha)
            Reset();
    }

    private void ShowTiles(Vector3 scale, float alpha)
    {
        foreach (PoisonView tile in _children)
        {
            tile.Transform.LocalScale = scale;
            tile.Alpha = alpha;
        }
    }

    private static float Between(float least, float most) => least + (most - least) * Random.Shared.NextSingle();
}
