namespace Ombrel.Simulation.Tests;

/// <summary>Waits for what a battle should do by itself. If it never does, the test is red instead of endless.</summary>
internal static class Limited
{
    private const int MostSteps = 20_000;

    /// <summary>Returns how many steps it took.</summary>
    public static int While(Func<bool> goesOn, Action step)
    {
        int steps = 0;
        for (; goesOn(); steps++)
        {
            Assert.True(steps < MostSteps, $"It still goes on after {steps} steps.");
            step();
        }
        return steps;
    }
}
