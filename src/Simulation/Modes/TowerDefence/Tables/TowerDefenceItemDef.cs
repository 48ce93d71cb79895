namespace CSCommon.TowerDefence.Data;

/// <summary>A hero or building that players place.</summary>
public sealed class TowerDefenceItemDef(RowCells cells) : IHasRogueTags
{
    public const int Columns = 12;

    /// <summary>The building out of which a unit comes by day.</summary>
    public enum BirthPlaceEnum : byte { None, GoldOre, Barracks, Altar, Temple }

    public int Id { get; } = cells.Int(0);
    public InteractType InteractType { get; } = (InteractType)cells.Int(1);
    public TDBelongType BelongType { get; } = (TDBelongType)cells.Int(2);

    /// <summary>The monster group of a building.</summary>
    public int OperationId { get; } = cells.Int(3);

    /// <summary>Where a hero troop stands from its slot, as x and z.</summary>
    public fix[]? Offset { get; } = cells.Fixes(4);
    public fix GuardRange { get; } = cells.Fix(5);
    public int Career { get; } = cells.Int(6);
    public TagData TagData { get; } = new(cells.Bytes(7));
    public int Country { get; } = cells.Int(8);
    public BirthPlaceEnum BirthPlace { get; } = (BirthPlaceEnum)cells.Int(9);
    public BirthPlaceEnum SubType { get; } = (BirthPlaceEnum)cells.Int(10);
    public int LevelUpEffectId { get; } = cells.Int(11);

    public bool IsHero => InteractType is InteractType.MeleeHeroSlot or InteractType.RangedHeroSlot;
    public bool IsBuilding => BelongType == TDBelongType.Building;
}
