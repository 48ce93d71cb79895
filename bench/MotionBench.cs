/*
 * Times the two parts of movement apart from a battle: steering many things at once, and finding
 * paths over the same map. Move keeps 800 things under way by giving each a new random goal when
 * it arrives, while FindPaths searches between random points. Both do their work once untimed, so
 * that buffers can grow and code is compiled, and then again under the clock. The random seeds are
 * fixed, so each start of the bench gets the same orders. The reports allow no allocated byte.
 */
using System.Diagnostics;
using Assets.PathFinding;
using Client.Common;
using CSCommon.Map;
using CSCommon.Motion;
using Motion;
using MVC.Patterns;
using Ombrel.Kernal;

namespace Ombrel.Bench;

/// <summary>How long a battle's movements and paths take, and whether they allocate.</summary>
internal static class MotionBench
{
    private const int Things = 800;
    private const int Frames = 600;
    private const int Paths = 1000;
    private const int MapSide = 100;

    /// <summary>The widest sample map: a river with fords, rocks and woods.</summary>
    private const int MapId = 1003;
    private static readonly fix FrameTime = 0.1f;

    public static void Run()
    {
        MiscConfig.Load();
        MapData map = new MapFactory().GetMapConfig(MapId)!;
        Move(map);
        FindPaths(map);
    }

    private static void Move(MapData map)
    {
        var maps = new MapProxy(new GameFacade());
        maps.Manager.SetCurrentMapData(map);
        var handler = new MotionHandler(maps);
        var random = new FixRandom(1);
        // One object serves for each order, so sending a thing on allocates no new one.
        var movement = new MotionProxy.MotionParams();
        // The delegate is made once and kept, since converting the method at each order would
        // allocate. It starts as null because SendOn leads to Send, which reads this variable, and
        // the language wants it assigned before the conversion.
        Action<bool, IMovable>? sendOn = null;
        sendOn = SendOn;
        for (uint id = 1; id <= Things; id++)
            Send(new Thing { Id = id });

        var active = new Queue<IMovable>();
        // Untimed: the 800 first orders are worked off here for 600 frames before the clock
        // starts.
        Step(Frames);
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        long start = Stopwatch.GetTimestamp();
        Step(Frames);
        double frame = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Report.Line($"{Things} moving things, one frame", frame, 0.3, "ms", allocated);

        void Step(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                // Emptied before each update, so entries of earlier frames do not pile up.
                active.Clear();
                handler.Update(FrameTime, active);
            }
        }

        void SendOn(bool reached, IMovable thing)
        {
            // Only an arrival leads to a new goal; a movement that ends otherwise is not renewed.
            if (reached)
                Send(thing);
        }

        void Send(IMovable thing)
        {
            // Clears what the previous order left, so only the fields set below apply.
            movement.Clear();
            movement.Source = thing;
            movement.Pattern = Pattern.Destination;
            movement.Destination = new fix3(random.NextFix(MapSide), 0, random.NextFix(MapSide));
            movement.EndCallback = sendOn;
            handler.Move(movement);
        }
    }

    private static void FindPaths(MapData map)
    {
        var finder = new AStar();
        finder.Parse(map);
        var path = new List<fix2>();
        var random = new FixRandom(3);
        // The count in the report is from this untimed pass. The timed one goes on in the same
        // random series and so searches other pairs of points.
        int found = Find();
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        long start = Stopwatch.GetTimestamp();
        Find();
        double seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        // The time is for all the paths together: 0.2 s for 1000 of them is 0.2 ms each.
        Report.Line($"{Paths} paths over {MapSide} x {MapSide} cells, {found} found", seconds, 0.2, "s", allocated);

        int Find()
        {
            int count = 0;
            for (int i = 0; i < Paths; i++)
            {
                // The start is drawn before the goal, and the one list takes each path in turn, so
                // its memory is used again.
                if (finder.FindPath(random.NextFix2(new fix2(MapSide)), random.NextFix2(new fix2(MapSide)), path))
                    count++;
            }
            return count;
        }
    }

    /// <summary>
    /// The least that can be moved: the same speed and radius for each, and the id as the only
    /// order among them.
    /// </summary>
    private sealed class Thing : IMovable
    {
        public uint Id { get; set; }
        public bool IsStatic { get; set; }
        public fix3 Position { get; set; }
        public fix Rotation { get; set; }
        public fix Speed => 4;
        public fix Radius => fix.Half;
        public bool IgnoreMapLimit { get; set; }

        public int CompareTo(object? other) => Id.CompareTo(((IMovable)other!).Id);
    }
}
