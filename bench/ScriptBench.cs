/*
 * Times calls from the battle's code into Lua through HostLuaBridge, with an empty function at the
 * other end, so that the crossing alone is measured. The best of 50 rounds is reported, with the
 * bytes of the last.
 */
using System.Diagnostics;
using ClientOnly.Scripting;

namespace Ombrel.Bench;

/// <summary>What the battle's words to the scripts cost.</summary>
internal static class ScriptBench
{
    private const int Calls = 10_000, Rounds = 50;
    private const double Limit = 2;

    public static void Run()
    {
        using var lua = new LuaRuntime();
        // Has to be added before the script below requires its module. Assets.Lua.LuaHostBridge
        // becomes Lua/LuaHostBridge.bytes under the content root.
        lua.AddLoader(static name => (File.ReadAllBytes(Path.Combine(Content.Root, name["Assets.".Length..].Replace('.', '/') + ".bytes")), name));
        lua.Run("require 'Assets.Lua.LuaHostBridge' function LuaHostBridge.RobProp(attacker, target, prop, count) end", "bench");
        HostLuaBridge.Functions = new ScriptTable(lua);
        double best = double.MaxValue;
        long bytes = 0;
        for (int round = 0; round < Rounds; round++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
            for (int i = 0; i < Calls; i++)
                HostLuaBridge.RobProp(1, 2, 3, i);
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            bytes = GC.GetAllocatedBytesForCurrentThread() - before;
            Thread.Sleep(10); // lets the compiler finish its better versions
        }
        Report.Line("scripts: 10,000 calls from the battle", best, Limit, "ms", bytes);
        // The bridge is static and would otherwise keep a table of the runtime that is disposed on
        // leaving.
        HostLuaBridge.Functions = null;
    }
}
