namespace CSCommon.Prop.Data;

/// <summary>How props and boxes leap onto the ground, and how props fly to their owner.</summary>
public class PropFlight
{
    private const int Length = 8;

    private readonly fix[] _values;

    public PropFlight(fix[]? values)
    {
        _values = new fix[Length];
        values?.AsSpan(0, int.Min(values.Length, Length)).CopyTo(_values);
    }

    /// <summary>Seconds before a prop flies to its owner.</summary>
    public fix Delay => _values[5];

    public fix Speed => _values[6];

    public fix Acceleration => _values[7];

    /// <summary>Fills in an arc to a random point nearby.</summary>
    public void Popup(Proxy proxy, MotionProxy.MotionParams motion, IMovable source)
    {
        fix angle = proxy.Random.NextFix(fix.Zero, fix.PiTimes2);
        fix reach = fix.One + proxy.Random.NextFix(_values[0], _values[1]);
        fix distance = proxy.Random.NextFix(reach * fix.Half, reach);
        fix3 position = source.Position;
        motion.Clear();
        motion.Source = source;
        motion.Pattern = Pattern.Parabola;
        motion.Destination = new fix3(
            position.x + distance * fixMath.cos(angle), position.y, position.z + distance * fixMath.sin(angle));
        motion.Duration = _values[2];
        motion.Wave = new fix2(_values[3], _values[4]);
    }
}
