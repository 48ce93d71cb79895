namespace CSCommon.Motion;

public partial class MotionProxy
{
    /// <summary>
    /// Describes one movement. Callers keep one record each and fill it anew: <see cref="Move"/> copies it.
    /// </summary>
    public class MotionParams
    {
        public Pattern Pattern;
        public Ease Ease;

        /// <summary>The thing that moves.</summary>
        public IMovable Source = null!;

        /// <summary>The thing that is chased or orbited.</summary>
        public IMovable? Target;

        /// <summary>Seconds of a <see cref="Pattern.Straight"/> or <see cref="Pattern.Parabola"/> movement.</summary>
        public fix Duration;

        /// <summary>Called once: with true when the movement reached its end, else with false.</summary>
        public Action<bool, IMovable>? EndCallback;

        /// <summary>The way of a straight movement, or the radius of an orbit.</summary>
        public fix Distance;

        /// <summary>Seconds to wait before the movement starts.</summary>
        public fix Delay;

        public fix3 Direction;

        /// <summary>A facing that the caller chose; no pattern reads it.</summary>
        public fix Angle;

        public fix3 Destination;
        public fix Acceleration;

        /// <summary>The sideways drift of a curve, its strength now, and the part of it lost a second.</summary>
        public fix3 DeflectionDirection;
        public fix DeflectionStrength;
        public fix DeflectionAttenuation;

        /// <summary>Radians a second of an orbit.</summary>
        public fix AngularSpeed;

        /// <summary>The apex of an arc: where on the way (as a fraction) and how high above the higher end.</summary>
        public fix2 Wave;

        /// <summary>Whether a chase ends at its target.</summary>
        public bool AutoStop = true;

        // For the presentation only.
        public bool UseLocalPosition;
        public RoleData? RoleData;

        /// <summary>Copies everything but what is for the presentation only.</summary>
        public void Copy(MotionParams other)
        {
            Pattern = other.Pattern;
            Ease = other.Ease;
            Source = other.Source;
            Target = other.Target;
            Duration = other.Duration;
            EndCallback = other.EndCallback;
            Distance = other.Distance;
            Delay = other.Delay;
            Direction = other.Direction;
            Angle = other.Angle;
            Destination = other.Destination;
            Acceleration = other.Acceleration;
            DeflectionDirection = other.DeflectionDirection;
            DeflectionStrength = other.DeflectionStrength;
            DeflectionAttenuation = other.DeflectionAttenuation;
            AngularSpeed = other.AngularSpeed;
            Wave = other.Wave;
            AutoStop = other.AutoStop;
        }

        /// <summary>A cleared record is <see cref="Pattern.Straight"/>, while a new one is <see cref="Pattern.Direction"/>.</summary>
        public void Clear()
        {
            Pattern = Pattern.Straight;
            Ease = Ease.None;
            Source = null!;
            Target = null;
            Duration = fix.Zero;
            EndCallback = null;
            Distance = fix.Zero;
            Delay = fix.Zero;
            Direction = fix3.zero;
            Angle = fix.Zero;
            Destination = fix3.zero;
            Acceleration = fix.Zero;
            DeflectionDirection = fix3.zero;
            DeflectionStrength = fix.Zero;
            DeflectionAttenuation = fix.Zero;
            AngularSpeed = fix.Zero;
            RoleData = null;
            Wave = fix2.zero;
            AutoStop = true;
        }
    }
}
