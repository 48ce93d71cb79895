/// <summary>Named constants of the rotation functions.</summary>
public static class F64
{
    public static fix C0 => fix.Zero;
    public static fix C1 => fix.One;
    public static fix C2 => fix.Two;
    public static fix C3 => fix.Three;
    public static fix C0p5 => fix.Half;
    public static fix C0p25 => fix.FromRaw(0x40000000);

    /// <summary>Meant as a number just below one; every client computes with exactly one.</summary>
    public static fix C1m1em12 => fix.One;

    public static fix Cm0p9999 => fix.FromRaw(-4294537799);
    public static fix CPiOver180 => fix.FromRaw(0x477D1A8);
    public static fix C180OverPi => fix.FromRaw(0x394BB834C7);
}
