namespace CSCommon.Troops.Data;

/// <summary>A row of the formation table: a troop's spacing, speed, reaches and view size. All troops of a size share it.</summary>
public class FormationData
{
    public const int Columns = 21;

    // The single-precision 0.8, not the nearest number to it.
    private static readonly fix Ellipse = fix.FromRaw(3435973888);

    private readonly fix2 _halfViewSize;
    private readonly fix2 _viewSize;

    public FormationData(RowCells row)
    {
        Count = row.Int(0);
        ColCount = row.Int(1);
        if (ColCount < 1)
        {
            Log.Error($"Formation: the row for {Count} followers puts {ColCount} side by side, taken as 1");
            ColCount = 1;
        }
        FollowerScale = row.Fix(2);
        FirstRowDistance = row.Fix(3);
        RowSpace = row.Fix(4);
        ColSpace = row.Fix(5);
        HeroDistanceV = row.Fix(6);
        HeroDistanceH = row.Fix(7);
        PickUpRadius = row.Fix(8);
        PickUpWidth = PickUpRadius * fix.Two;
        PickUpRadiusSq = A2 = PickUpRadius * PickUpRadius;
        B2 = Square(PickUpRadius * Ellipse);
        AttackRadius = row.Fix(9);
        AttackDiameter = AttackRadius * fix.Two;
        ExitFightRadius = row.Fix(10);
        HurtRadius = row.Fix(11);
        ChaseRadius = row.Fix(12);
        StopChaseRadius = row.Fix(13);
        AlertDistance = row.Fix(14);
        ColliderRadius = row.Fix(15);

        fix cameraSize = row.Fix(16);
        CameraSize = cameraSize;
        _halfViewSize = new fix2(cameraSize * fix.Half, cameraSize);
        _viewSize = new fix2(cameraSize, cameraSize * fix.Two);
        FightCameraSize = row.Float(17);

        Speed = row.Fix(18);
        TDPickUpRadius = row.Fix(19);
        TDPickUpRadiusSq = TDA2 = TDPickUpRadius * TDPickUpRadius;
        TDB2 = Square(TDPickUpRadius * Ellipse);
        TDAttackRadius = row.Fix(20);
        TDAttackDiameter = TDAttackRadius * fix.Two;
    }

    /// <summary>The most followers that the row is meant for.</summary>
    public int Count { get; }

    /// <summary>The most followers side by side.</summary>
    public int ColCount { get; }

    /// <summary>Scale of the followers' models.</summary>
    public fix FollowerScale { get; }

    /// <summary>Gap between the heroes and the first row of followers.</summary>
    public fix FirstRowDistance { get; }

    public fix RowSpace { get; }
    public fix ColSpace { get; }

    /// <summary>Gap between heroes side by side.</summary>
    public fix HeroDistanceV { get; }

    /// <summary>Gap before and between rows of heroes.</summary>
    public fix HeroDistanceH { get; }

    /// <summary>Also the troop's radius, and how far ahead of its centre the formation begins.</summary>
    public fix PickUpRadius { get; }

    public fix PickUpWidth { get; }
    public fix PickUpRadiusSq { get; }

    /// <summary>Squared semi-axes of the pick-up ellipse.</summary>
    public fix A2 { get; }

    public fix B2 { get; }
    public fix AttackRadius { get; }
    public fix AttackDiameter { get; }
    public fix ExitFightRadius { get; }
    public fix HurtRadius { get; }

    /// <summary>How far a troop looks for a target and follows it.</summary>
    public fix ChaseRadius { get; }

    public fix StopChaseRadius { get; }
    public fix AlertDistance { get; }

    /// <summary>0 switches the troop's collision off.</summary>
    public fix ColliderRadius { get; }

    public float CameraSize { get; }
    public float FightCameraSize { get; }
    public fix Speed { get; }

    // The same in tower defence.
    public fix TDPickUpRadius { get; }
    public fix TDPickUpRadiusSq { get; }
    public fix TDA2 { get; }
    public fix TDB2 { get; }
    public fix TDAttackRadius { get; }
    public fix TDAttackDiameter { get; }

    /// <summary>What a troop around the point sees: searches for things on the ground keep to it.</summary>
    public RectFix GetViewRect(fix3 center) =>
        new(center.x - _halfViewSize.x, center.z - _halfViewSize.y, _viewSize.x, _viewSize.y);

    private static fix Square(fix value) => value * value;
}
