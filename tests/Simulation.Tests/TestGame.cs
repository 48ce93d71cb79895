using Client.Common;
using MVC.Patterns;
using Ombrel.Kernal;

namespace Ombrel.Simulation.Tests;

/// <summary>
/// A fresh game without a window: all singletons new, and the given rows laid over the sample tables, so that expected
/// numbers rest on what stands in the test.
/// </summary>
public sealed class TestGame : IDisposable
{
    private readonly Dictionary<string, string> _rows = [];

    /// <summary>Each table's rows in one text, a line each; a row replaces the sample row with the same first cell.</summary>
    public TestGame(params (string Table, string Rows)[] tables)
    {
        foreach ((string table, string rows) in tables)
            _rows.Add($"Assets/Res/Config/{table}.txt", rows);
        Log.Written += Hear;
        DesignDataLoader.Source = Read;
        MiscConfig.Load();
        Properties.ReadDefinitions();
        Facade = new GameFacade();
        if (LogicFrame.FramePerSecond != 10)
            Facade.LogicFrame.SetFrameRate(10);
    }

    public GameFacade Facade { get; }

    /// <summary>Warnings and errors since the start, as "Error text".</summary>
    public List<string> Complaints { get; } = [];

    public T Get<T>() where T : Proxy => Facade.RetrieveProxy<T>();

    /// <summary>Drawn frames, as the main loop makes them.</summary>
    public void Update(int frames = 1, float seconds = 1f / 60)
    {
        for (int i = 0; i < frames; i++)
        {
            Clock.Advance(seconds);
            Facade.Update(Clock.DeltaTime);
        }
    }

    /// <summary>Logic frames without input, handed to the modules one by one.</summary>
    public void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
            Facade.LogicFrame.EnterFrame(new CsFrame { Index = (Facade.LogicFrame.Current?.Index ?? -1) + 1 });
    }

    /// <summary>The troop falls to nobody's hand.</summary>
    public void Kill(TroopData troop)
    {
        foreach (HeroData hero in troop.Heroes.ToArray())
        {
            Get<FightProxy>().Calculator.TakeDamage(
                hero, fix.MaxValue, null, FightCalculator.DamageType.Skill, false, true, OtherDamageType.None, 0, null, false);
        }
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        Facade.Dispose();
        DesignDataLoader.Source = Content.ReadText;
        HostLuaBridge.Functions = null;
        Clock.Reset();
    }

    private void Hear(LogLevel level, string text)
    {
        if (level != LogLevel.Info)
            Complaints.Add($"{level} {text}");
    }

    private string? Read(string path)
    {
        string? sample = Content.ReadText(path);
        if (!_rows.TryGetValue(path, out string? rows))
            return sample;
        if (sample == null)
            return rows;
        static string Key(string row) => row.Split('|')[0];
        string[] own = rows.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        var taken = own.Select(Key).ToHashSet();
        return string.Join('\n', sample.Split('\n').Where(row => row.StartsWith('#') || !taken.Contains(Key(row))).Concat(own));
    }
}
