using System.Collections.Concurrent;

namespace Ombrel.Engine;

/// <summary>
/// Pictures and sounds that nobody released, though nobody has them any more. The garbage collector finds them; the main loop
/// releases them, as the graphics card only listens to its thread.
/// </summary>
internal static class Forgotten
{
    private static readonly ConcurrentQueue<IDisposable> Found = new();

    public static void Add(IDisposable thing) => Found.Enqueue(thing);

    public static void Release()
    {
        while (Found.TryDequeue(out IDisposable? thing))
            thing.Dispose();
    }
}
