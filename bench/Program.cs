using Ombrel.Bench;

// All benches, or those named on the command line.
var benches = new Dictionary<string, Action>
{
    ["fights"] = FightBench.Run,
    ["battles"] = BattleBench.Run,
    ["canvas"] = CanvasBench.Run,
    ["motion"] = MotionBench.Run,
    ["season"] = SeasonBench.Run,
    ["numbers"] = NumbersBench.Run,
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
