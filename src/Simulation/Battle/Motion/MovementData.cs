namespace CSCommon.Motion;

public partial class MotionHandler
{
    /// <summary>One running movement. Records and their arcs are used again.</summary>
    private sealed class MovementData
    {
        public readonly MotionProxy.MotionParams MovementParams = new();
        public readonly Parabola Parabola = new();

        /// <summary>Seconds since the movement was asked for, its delay included.</summary>
        public fix Elapse;

        public bool IsStart;
        public fix3 StartPosition;

        /// <summary>The angle of an orbit.</summary>
        public fix Radians;

        /// <summary>Settles the order of things of different kinds that share an id.</summary>
        public ulong Order;

        /// <summary>The thing's id as the frame's sort reads it.</summary>
        public uint SourceId;

        /// <summary>Whether the movement still runs; one that ended may still stand in the frame's list.</summary>
        public bool IsRegistered;

        /// <summary>Whether the frame step still walks over the record.</summary>
        public bool IsInSnapshot;
    }
}
