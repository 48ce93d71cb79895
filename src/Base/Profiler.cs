using Ombrel.Base;

/// <summary>
/// Switchable timing of the client's own code: each bracket adds its time to the entry of its path of open names.
/// The developer panel shows the entries. While it is off, a bracket costs one test.
/// </summary>
public static class Profiler
{
    public enum SimulationStageEnum
    {
        Unknown = 0,
        Presentation = 1,
        Logic = 2,
    }

    public sealed class ProfilerEntryData
    {
        public float StartTimer;

        /// <summary>Seconds since the stage's last frame began.</summary>
        public float Cost;

        public int Depth;
        public string Name = "";
    }

    private static readonly Dictionary<int, ProfilerEntryData> UnknownTimes = [];
    private static readonly Dictionary<int, ProfilerEntryData> LogicTimes = [];
    private static readonly Dictionary<int, ProfilerEntryData> PresentationTimes = [];
    private static readonly Stack<SimulationStageEnum> Stages = [];
    private static readonly Stack<int> _lastName = [];
    private static bool _enableRuntimeProfiler;

    /// <summary>Hash of the open names; 0 when none is open.</summary>
    public static int Path { get; private set; }

    public static bool EnableRuntimeProfiler
    {
        get => _enableRuntimeProfiler;
        set
        {
            _enableRuntimeProfiler = value;
            Clear();
        }
    }

    private static float Now => (float)Clock.RealTime;

    public static Dictionary<int, ProfilerEntryData> Times => GetTimes(Stages.Count > 0 ? Stages.Peek() : SimulationStageEnum.Unknown);

    public static void Init() => Clear();

    public static void Clear()
    {
        Path = 0;
        LogicTimes.Clear();
        _lastName.Clear();
    }

    public static void Enter(SimulationStageEnum stage) => Stages.Push(stage);

    public static void Leave() => Stages.TryPop(out _);

    public static Dictionary<int, ProfilerEntryData> GetTimes(SimulationStageEnum stage) => stage switch
    {
        SimulationStageEnum.Unknown => UnknownTimes,
        SimulationStageEnum.Logic => LogicTimes,
        SimulationStageEnum.Presentation => PresentationTimes,
        _ => throw new ArgumentOutOfRangeException(nameof(stage)),
    };

    public static void OnNewFrame(SimulationStageEnum stage)
    {
        Path = 0;
        _lastName.Clear(); // a sample that failed has left its name
        foreach (ProfilerEntryData entry in GetTimes(stage).Values)
            entry.Cost = 0f;
    }

    public static void BeginSample(string name)
    {
        if (_enableRuntimeProfiler)
            Record(name);
    }

    /// <summary>Named by the class to which the call belongs.</summary>
    public static void BeginSample(Delegate call)
    {
        if (!_enableRuntimeProfiler)
            return;
        Type? owner = call.Target?.GetType() ?? call.Method.DeclaringType;
        while (owner is { IsNested: true } && owner.Name.StartsWith('<'))
            owner = owner.DeclaringType;
        Record(owner?.Name ?? call.Method.Name);
    }

    public static void EndSample()
    {
        if (_enableRuntimeProfiler)
            End();
    }

    public static void Record(string name)
    {
        _lastName.Push(name.GetHashCode());
        Path = Hash(_lastName);
        Dictionary<int, ProfilerEntryData> times = Times;
        if (!times.TryGetValue(Path, out ProfilerEntryData? entry))
            times.Add(Path, entry = new());
        entry.Name = name;
        entry.Depth = _lastName.Count;
        entry.StartTimer = Now;
    }

    public static void End()
    {
        // Switched on in between, it knows no beginning.
        if (!Times.TryGetValue(Path, out ProfilerEntryData? entry))
            return;
        entry.Cost += Now - entry.StartTimer;
        _lastName.TryPop(out _);
        Path = Hash(_lastName);
    }

    public static int Hash(Stack<int> names)
    {
        int hash = 0;
        foreach (int name in names)
            hash = HashCode.Combine(hash, name);
        return hash;
    }
}
