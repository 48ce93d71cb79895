namespace CSCommon.TowerDefence.Data;

public class TowerDefenceItemDef
{
    /// <summary>The building out of which a unit comes by day.</summary>
    public enum BirthPlaceEnum : byte { None, GoldOre, Barracks, Altar, Temple }

    public TDBelongType BelongType { get; set; }
    public InteractType InteractType { get; set; }

    /// <summary>Where a hero troop stands from its slot, as x and z.</summary>
    public fix[]? Offset { get; set; }
}
