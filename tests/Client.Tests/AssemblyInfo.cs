// The battle lives in singletons and the window on one thread: one test at a time.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Ombrel.Client.Tests
{
    internal static class RecordedBattles
    {
        [System.Runtime.CompilerServices.ModuleInitializer]
        internal static void KeepOutOfTheUsersFolder() =>
            Frame.GameRecorder.FilePath = Path.Combine(AppContext.BaseDirectory, "Recorder", "{0}.r");
    }
}
