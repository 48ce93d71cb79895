using System.Numerics;

namespace ClientOnly.Fight.View;

public sealed partial class FightElectricRingView
{
    /// <summary>One ring, which grows and shrinks in view time.</summary>
    private sealed class RingView
    {
        private const int PointCount = 36;

        // A circle of radius 1; its last point closes it.
        private static readonly Vector2[] Circle = MakeCircle();

        private readonly List<LineRenderer> _lines = [];
        private EffectPlay _effect;
        private Role? _followRole;
        private State _state;
        private float _radius, _radiusAddPerSec, _maxRadius, _thickness;

        private enum State { Expanding, Shrinking, Finished }

        public ElectricRing ElectricRing { get; private set; } = null!;

        public EffectView? EffectView => _effect.View;

        public void Init(FightElectricRing host, ElectricRing ring, EffectView effectView, Role? followRole)
        {
            ElectricRing = ring;
            _effect = new(effectView);
            _followRole = followRole;
            _radiusAddPerSec = host.RadiusAddPerSec;
            _maxRadius = host.MaxRadius;
            _thickness = host.Thickness;
        }

        public void Clear()
        {
            ElectricRing = null!;
            _effect = default;
            _followRole = null;
            _lines.Clear();
            _state = State.Expanding;
            _radius = 0f;
        }

        public void Update(float elapsed)
        {
            if (EffectView?.LoadedEffect is not { } loaded || !loaded.Alive())
                return;
            if (_lines.Count == 0)
                loaded.GetComponentsInChildren(_lines);
            if (_lines.Count == 0)
                return;
            UpdateRadius(elapsed);
            UpdateLineRenderers();
        }

        private void UpdateRadius(float elapsed)
        {
            if (_state == State.Expanding)
            {
                _radius += _radiusAddPerSec * elapsed;
                if (_radius <= _maxRadius)
                    return;
                _radius = _maxRadius;
                _state = State.Shrinking;
            }
            else if (_state == State.Shrinking)
            {
                _radius -= _radiusAddPerSec * elapsed;
                if (_radius >= 0f)
                    return;
                _radius = 0f;
                _state = State.Finished;
            }
        }

        private void UpdateLineRenderers()
        {
            Vector3 center = _followRole?.Position ?? ElectricRing.Center.ToFloatVec();
            foreach (LineRenderer line in _lines)
            {
                line.PointCount = Circle.Length;
                line.WidthMultiplier = _thickness;
                for (int i = 0; i < Circle.Length; i++)
                    line.SetPoint(i, center + new Vector3(Circle[i].X, 0f, Circle[i].Y) * _radius);
            }
        }

        private static Vector2[] MakeCircle()
        {
            var points = new Vector2[PointCount + 1];
            for (int i = 0; i < PointCount; i++)
            {
                (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / PointCount);
                points[i] = new(cosine, sine);
            }
            points[PointCount] = points[0];
            return points;
        }
    }
}
