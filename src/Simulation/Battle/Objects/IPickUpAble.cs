namespace CSCommon.PickUp;

/// <summary>Anything that a troop can pick up.</summary>
public interface IPickUpAble
{
    fix3 Position { get; set; }
}
