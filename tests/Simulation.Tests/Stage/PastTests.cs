namespace Ombrel.Simulation.Tests.Stage;

public class PastTests
{
    private const int Frames = 800;

    public static TheoryData<string> Samples =>
        [.. Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "content", "Battles")).Order().Select(file => Path.GetFileNameWithoutExtension(file))];

    /// <summary>A new game plays each battle as one that has played a season battle, a night, a dungeon and the battle itself.</summary>
    [Theory]
    [MemberData(nameof(Samples))]
    public void NothingOfOtherBattlesReachesTheNext(string sample)
    {
        // The state in every frame costs more than the battle: it is looked at when the battles have parted.
        if (Difference(sample, every: 10) != null)
            Assert.Fail(Difference(sample, every: 1));
    }

    private static string? Difference(string sample, int every)
    {
        BattleTrace fresh = Play(sample, every);
        return fresh.DifferenceTo(Play(sample, every, "season", "tower-defence", "tower-dungeon", sample));
    }

    private static BattleTrace Play(string sample, int every, params string[] past)
    {
        using var game = new TestGame();
        foreach (string other in past)
        {
            var driver = new BattleDriver(game.Facade);
            driver.Enter(BattleDriver.Sample(other));
            driver.Play(400);
            driver.Leave();
        }
        return BattleTrace.Play(game.Facade, BattleDriver.Sample(sample), Frames, every);
    }
}
