namespace Ombrel.FixMath.Tests;

public class FixRandomTests
{
    private static T[] Draw<T>(int count, Func<T> draw) => Enumerable.Range(0, count).Select(_ => draw()).ToArray();

    [Fact]
    public void SequencesAreTheAgreedOnes()
    {
        Assert.Equal([273327012, 512581597, 935368660], Draw(3, new FixRandom(0).Next));
        Assert.Equal([273327012u, 2660065245, 3082852308], Draw(3, new FixRandom(0).NextUInt));
        Assert.Equal([546654024L, 1025163194, 1870737321], Draw(3, new FixRandom(0).Random01).Select(r => r.RawValue));
        Assert.Equal([true, true, true, false, true, true, true, true], Draw(8, new FixRandom(0).NextBool));
        var random = new FixRandom(12345);
        Assert.Equal([40, 52, 90, 15, 52], Draw(5, () => random.NextInt(0, 100)));
        List<int> list = [0, 1, 2, 3, 4];
        new FixRandom(12345).Shuffle(list);
        Assert.Equal([1, 0, 3, 4, 2], list);
    }

    // How many steps each call takes is part of the battle: two generators part for good when one draws more.
    [Fact]
    public void EachCallTakesItsAgreedNumberOfSteps()
    {
        (string Call, int Steps, Action<FixRandom> Draw)[] cases =
        [
            ("certain chances", 0, r => Assert.Equal((false, false, true, true),
                (r.TestProbability(0), r.TestProbability(-5), r.TestProbability(100), r.TestProbability(250)))),
            ("a chance", 1, r => r.TestProbability(50)),
            ("an empty range", 1, r => Assert.Equal(7, r.NextInt(7, 7))),
            ("bytes", 2, r => r.NextBytes(new byte[5])),
            ("no bytes", 0, r => r.NextBytes([])),
            ("33 booleans", 2, r => Draw(33, r.NextBool)),
            ("shuffle of three", 2, r => r.Shuffle(new int[3])),
            ("shuffle of one", 0, r => r.Shuffle(new int[1])),
            ("vector", 3, r => r.NextFix3(new fix3(1, 2, 3))),
            ("direction", 2, r => r.NextFixVector3Direction()),
        ];
        foreach ((string call, int steps, Action<FixRandom> draw) in cases)
        {
            var random = new FixRandom(42);
            var plain = new FixRandom(42);
            draw(random);
            for (int i = 0; i < steps; i++)
                plain.NextUInt();
            Assert.True(plain.NextUInt() == random.NextUInt(), call);
        }
    }

    [Fact]
    public void SeedingAgainStartsAfresh()
    {
        var random = new FixRandom(-1);
        random.NextBool();
        random.Reinitialise(-1);
        Assert.Equal(Draw(40, new FixRandom(-1).NextBool), Draw(40, random.NextBool));
    }
}
