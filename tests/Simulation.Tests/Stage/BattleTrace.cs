using System.Runtime.InteropServices;
using Ombrel.Kernal;

namespace Ombrel.Simulation.Tests.Stage;

/// <summary>
/// The state of a battle after each of its frames. Two runs of one battle must have the same; where they part, the first
/// difference is named.
/// </summary>
public sealed class BattleTrace
{
    private readonly List<Entry> _entries = [];

    private enum Field { RandomDraws, X, Z, Rotation, State, Hp, Anger, Target, Power, Units }

    private enum Module { Kernel, Troops, Units }

    private readonly record struct Entry(int Frame, Module Module, uint Id, Field Field, long Value);

    public int LastFrame => _entries.Count == 0 ? -1 : _entries[^1].Frame;

    /// <summary>Plays a battle to its end.</summary>
    public static BattleTrace Play(GameFacade facade, CsPworldEnterRes response, int frames = 4000)
    {
        var driver = new BattleDriver(facade);
        driver.Enter(response);
        BattleTrace trace = Follow(facade, driver, frames);
        driver.Leave();
        return trace;
    }

    public static BattleTrace Follow(GameFacade facade, BattleDriver driver, int frames = 4000)
    {
        var trace = new BattleTrace();
        for (int i = 0; i < frames && !driver.IsFinished; i++)
        {
            if (driver.Play(1) > 0)
                trace.Take(facade);
        }
        return trace;
    }

    public void Take(GameFacade facade)
    {
        int frame = facade.LogicFrame.Current!.Index;
        void Add(Module module, uint id, Field field, long value) => _entries.Add(new(frame, module, id, field, value));

        Add(Module.Kernel, 0, Field.RandomDraws, facade.LogicFrame.CallRandomTimes);
        foreach (TroopData troop in facade.RetrieveProxy<TroopsProxy>().Manager.Troops)
        {
            Add(Module.Troops, troop.Id, Field.X, troop.Position.x.RawValue);
            Add(Module.Troops, troop.Id, Field.Z, troop.Position.z.RawValue);
            Add(Module.Troops, troop.Id, Field.Target, troop.Target?.Id ?? 0);
            Add(Module.Troops, troop.Id, Field.Power, troop.Power);
            Add(Module.Troops, troop.Id, Field.Units, troop.Heroes.Count + troop.Soldiers.Count);
        }
        foreach (RoleData unit in facade.RetrieveProxy<RoleProxy>().Manager.RoleDic.Values)
        {
            uint id = unit.Id;
            Add(Module.Units, id, Field.X, unit.Position.x.RawValue);
            Add(Module.Units, id, Field.Z, unit.Position.z.RawValue);
            Add(Module.Units, id, Field.Rotation, unit.Rotation.RawValue);
            Add(Module.Units, id, Field.State, (long)unit.State);
            Add(Module.Units, id, Field.Hp, unit.Hp.RawValue);
            Add(Module.Units, id, Field.Anger, (unit as HeroData)?.Anger.RawValue ?? 0);
            Add(Module.Units, id, Field.Target, unit.Target?.Id ?? 0);
        }
    }

    /// <summary>The first place where the other run parts from this one; none when both are the same.</summary>
    public string? DifferenceTo(BattleTrace other)
    {
        for (int i = 0; i < int.Max(_entries.Count, other._entries.Count); i++)
        {
            if (i >= _entries.Count || i >= other._entries.Count)
                return $"one run ends in frame {LastFrame}, the other in {other.LastFrame}";
            if (_entries[i] != other._entries[i])
                return $"{_entries[i]} became {other._entries[i]}";
        }
        return null;
    }

    public void Save(string path) => File.WriteAllBytes(path, MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(_entries)).ToArray());

    public static BattleTrace Load(string path)
    {
        var trace = new BattleTrace();
        trace._entries.AddRange(MemoryMarshal.Cast<byte, Entry>(File.ReadAllBytes(path)));
        return trace;
    }
}
