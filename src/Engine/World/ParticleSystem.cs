using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// Small pictures that fly off and fade. They start at the object, within <see cref="Radius"/>, and move in its x-y plane
/// around its y axis.
/// </summary>
public sealed class ParticleSystem : Renderer
{
    private struct Particle
    {
        public Vector3 Place, Speed;
        public float Age, Lifetime, Size;
    }

    private Particle[] _particles = [];
    private int _count;
    private float _playTime, _owed;

    [Stored] public Sprite? Sprite { get; set; }

    /// <summary>Seconds of one round; a system that does not loop stops giving off particles then.</summary>
    [Stored] public float Duration { get; set; } = 1f;

    [Stored] public bool Loop { get; set; } = true;

    [Stored] public bool PlayOnEnable { get; set; } = true;

    /// <summary>Whether new particles come.</summary>
    [Stored] public bool Emission { get; set; } = true;

    /// <summary>Particles a second.</summary>
    [Stored] public float Rate { get; set; } = 10f;

    /// <summary>Particles at the beginning of each round.</summary>
    [Stored] public int Burst { get; set; }

    [Stored] public int MaxParticles { get; set; } = 200;

    [Stored] public float Radius { get; set; }

    /// <summary>Degrees to both sides of the y axis; 180 is all around.</summary>
    [Stored] public float Spread { get; set; } = 180f;

    /// <summary>Seconds, from and to.</summary>
    [Stored] public Vector2 Lifetime { get; set; } = new(1f);

    /// <summary>World units a second, from and to.</summary>
    [Stored] public Vector2 Speed { get; set; } = new(1f);

    /// <summary>World units, from and to.</summary>
    [Stored] public Vector2 Size { get; set; } = new(0.2f);

    /// <summary>Added to the speed each second, in the world.</summary>
    [Stored] public Vector3 Gravity { get; set; }

    /// <summary>Particles keep flying where they are when the object moves.</summary>
    [Stored] public bool WorldSpace { get; set; } = true;

    [Stored] public Color StartColor { get; set; } = Color.White;

    [Stored] public Color EndColor { get; set; } = Color.White.WithAlpha(0f);

    /// <summary>Factor on the size over a particle's life, from 0 to 1.</summary>
    [Stored] public Curve SizeOverLife { get; set; } = Curve.Linear(1f, 1f);

    public bool IsPlaying { get; private set; }

    public void Play()
    {
        if (IsPlaying)
            return;
        IsPlaying = true;
        _playTime = _owed = 0f;
        Emit(Burst);
    }

    /// <summary>No new particles; those that fly go on.</summary>
    public void Stop() => IsPlaying = false;

    public void Clear() => _count = 0;

    /// <summary>So many at once, whatever the rate says.</summary>
    public void Emit(int number)
    {
        if (!Emission)
            return;
        for (int i = 0; i < number && _count < MaxParticles; i++)
        {
            if (_count == _particles.Length)
                Array.Resize(ref _particles, Math.Min(MaxParticles, Math.Max(16, _count * 2)));
            _particles[_count++] = MakeParticle();
        }
    }

    public override Bounds Bounds
    {
        get
        {
            var bounds = new Bounds(Transform.Position, Transform.Position);
            float largest = 0f;
            for (int i = 0; i < _count; i++)
            {
                bounds.Encapsulate(InWorld(_particles[i].Place));
                largest = Math.Max(largest, _particles[i].Size);
            }
            return new(bounds.Min - new Vector3(largest), bounds.Max + new Vector3(largest));
        }
    }

    public override void Draw(WorldPainter painter)
    {
        Texture texture = Sprite?.Texture ?? painter.Graphics.White;
        Rect uv = Sprite?.Uv ?? new Rect(0, 0, 1, 1);
        float scale = WorldSpace ? 1f : Transform.LossyScale.X;
        for (int i = 0; i < _count; i++)
        {
            ref readonly Particle particle = ref _particles[i];
            float life = particle.Age / particle.Lifetime;
            var color = Color.Lerp(StartColor, EndColor, life);
            uint packed = (color with { A = color.A * Alpha }).Packed;
            float half = particle.Size * SizeOverLife.Evaluate(life) * scale * painter.PixelsPerUnit * 0.5f;
            Vector2 center = painter.ToScreen(InWorld(particle.Place));
            Span<Vertex> quad = painter.AddQuad(texture, SharedMaterial);
            quad[0] = new(center - new Vector2(half), uv.Min, packed, Effect);
            quad[1] = new(center + new Vector2(-half, half), new(uv.X, uv.YMax), packed, Effect);
            quad[2] = new(center + new Vector2(half), uv.Max, packed, Effect);
            quad[3] = new(center + new Vector2(half, -half), new(uv.XMax, uv.Y), packed, Effect);
        }
    }

    protected override void OnEnabled()
    {
        if (PlayOnEnable)
            Play();
    }

    protected override void OnDisabled()
    {
        Stop();
        Clear();
    }

    private protected override void OnAnimate()
    {
        float seconds = Clock.DeltaTime;
        for (int i = _count - 1; i >= 0; i--)
        {
            ref Particle particle = ref _particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Lifetime)
            {
                // The order stays, so that older ones stay behind younger ones.
                Array.Copy(_particles, i + 1, _particles, i, --_count - i);
                continue;
            }
            particle.Speed += Gravity * seconds;
            particle.Place += particle.Speed * seconds;
        }
        if (IsPlaying)
            GiveOff(seconds);
    }

    private void GiveOff(float seconds)
    {
        _playTime += seconds;
        while (_playTime >= Duration)
        {
            if (!Loop || Duration <= 0f)
            {
                Stop();
                return;
            }
            _playTime -= Duration;
            Emit(Burst);
        }
        _owed += Rate * seconds;
        int now = (int)_owed;
        _owed -= now;
        Emit(now);
    }

    private Particle MakeParticle()
    {
        float angle = Between(new(-Spread, Spread)) * MathF.PI / 180f, around = Between(new(0, MathF.Tau));
        var way = new Vector3(MathF.Sin(angle), MathF.Cos(angle), 0f);
        Vector3 start = new Vector3(MathF.Cos(around), MathF.Sin(around), 0f) * (Radius * MathF.Sqrt(Random.Shared.NextSingle()));
        Vector3 speed = way * Between(Speed);
        return new()
        {
            Place = WorldSpace ? Transform.TransformPoint(start) : start,
            Speed = WorldSpace ? Transform.TransformVector(speed) : speed,
            Lifetime = Math.Max(1e-3f, Between(Lifetime)),
            Size = Between(Size),
        };
    }

    private Vector3 InWorld(Vector3 place) => WorldSpace ? place : Transform.TransformPoint(place);

    private static float Between(Vector2 range) => range.X + (range.Y - range.X) * Random.Shared.NextSingle();
}
