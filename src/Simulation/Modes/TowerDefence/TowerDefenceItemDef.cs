namespace CSCommon.TowerDefence.Data;

public class TowerDefenceItemDef
{
    /// <summary>The building out of which a unit comes by day.</summary>
    public enum BirthPlaceEnum : byte { None, GoldOre, Barracks, Altar, Temple }

    public InteractType InteractType { get; set; }

    /// <summary>The building out of which the unit comes by day.</summary>
    public BirthPlaceEnum BirthPlace { get; set; }

    /// <summary>Where a hero troop stands from its slot, as x and z.</summary>
    public fix[]? Offset { get; set; }
}
