namespace CSCommon.Skill.Data;

/// <summary>How the bullets of a skill leave their caster. Skills that name the same row share one record.</summary>
public class BulletEmission
{
    public const int Columns = 11;

    private const int LeftFrom = 90;
    private const int LeftTo = 270;

    public BulletEmission(RowCells row)
    {
        Id = row.Int(0);
        ShootPoint = PairsOf(row.Fixes(1));
        Delay = row.Fix(2);
        Times = row.Int(3);
        Interval = row.Fix(4);
        Count = row.Int(5);
        Bullet = row.Int(7);
        TimesDecline = row.Fixes(8);
        Type = (EmissionType)row.Int(9);
        Radians = Type == EmissionType.Parallel ? row.Fix(6) : row.Fix(6) * F64.CPiOver180;
        ShootReSelectTarget = row.Bool(10);
    }

    public enum EmissionType
    {
        Default,
        Parallel,
        Random,
        TargetPos,
        Salvo,
        TargetOffset,
    }

    public int Id { get; }
    public fix2[]? ShootPoint { get; }

    /// <summary>Seconds before the first volley.</summary>
    public fix Delay { get; }

    /// <summary>Number of volleys, the seconds between them, and the bullets of each.</summary>
    public int Times { get; }

    public fix Interval { get; }
    public int Count { get; }

    /// <summary>Spread of a volley; in parallel volleys the distance from bullet to bullet.</summary>
    public fix Radians { get; }

    public int Bullet { get; }

    /// <summary>Damage factor by volley.</summary>
    public fix[]? TimesDecline { get; }

    public EmissionType Type { get; }
    public bool ShootReSelectTarget { get; }

    /// <summary>Where the skill starts now, as its emission point says.</summary>
    public fix3 Position { get; set; }

    public fix Rotation { get; set; }

    /// <summary>The first start point for a caster that faces this way, mirrored when it faces left.</summary>
    public fix3 GetShootPoint(fix rotation)
    {
        if (ShootPoint == null)
            return fix3.zero;
        int degrees = fix.FloorToInt(rotation * F64.C180OverPi);
        fix2 point = ShootPoint[0];
        return new fix3(degrees is >= LeftFrom and < LeftTo ? -point.x : point.x, fix.Zero, point.y);
    }

    private static fix2[]? PairsOf(fix[]? values)
    {
        if (values is not { Length: >= 2 })
            return null;
        var points = new fix2[values.Length / 2];
        for (int i = 0; i < points.Length; i++)
            points[i] = new fix2(values[2 * i], values[2 * i + 1]);
        return points;
    }
}
