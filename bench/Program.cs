using Ombrel.Bench;

// All benches, or those named on the command line.
var benches = new Dictionary<string, Action>
{
    ["numbers"] = NumbersBench.Run, // first: the runtime compiles such loops worse once battles have run
    ["fights"] = FightBench.Run,
    ["battles"] = BattleBench.Run,
    ["canvas"] = CanvasBench.Run,
    ["motion"] = MotionBench.Run,
    ["season"] = SeasonBench.Run,
    ["scripts"] = ScriptBench.Run,
    ["sprites"] = SpriteBench.Run,
    ["templates"] = TemplateBench.Run,
    ["troops"] = TroopsBench.Run,
    ["view"] = BattleViewBench.Run,
};
foreach ((string name, Action run) in benches)
{
    if (args.Length == 0 || args.Contains(name))
        run();
}
