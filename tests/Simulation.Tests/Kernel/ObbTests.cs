namespace Ombrel.Simulation.Tests.Kernel;

public class ObbTests
{
    private static Obb Box(fix x, fix y, fix width, fix height, fix radians)
    {
        var box = new Obb();
        box.Reset(new(x, y), width, height, radians);
        return box;
    }

    [Fact]
    public void BoxesOverlapByTheirTrueShape()
    {
        fix quarterTurn = fix.Pi / 2;
        (Obb A, Obb B, bool Overlap)[] cases =
        [
            (Box(0, 0, 2, 2, 0), Box(2, 0, 2, 2, 0), false), // they only touch
            (Box(0, 0, 2, 2, 0), Box((fix)19 / 10, 0, 2, 2, 0), true),
            (Box(0, 0, 4, 1, quarterTurn), Box(0, (fix)18 / 10, 1, 1, 0), true),
            (Box(0, 0, 4, 1, 0), Box(0, (fix)18 / 10, 1, 1, 0), false),
            // Their upright frames overlap, they themselves don't.
            (Box(0, 0, 4, 1, fix.Pi / 4), Box((fix)14 / 10, (fix)(-14) / 10, 1, 1, fix.Pi / 4), false),
        ];
        foreach ((Obb a, Obb b, bool overlap) in cases)
        {
            Assert.Equal(overlap, a.IsCollision(b));
            Assert.Equal(overlap, b.IsCollision(a));
        }
        Assert.Equal((fix)2, Box(0, 0, 4, 2, 0).GetProjectionRadius(new(1, 0)));
    }
}
