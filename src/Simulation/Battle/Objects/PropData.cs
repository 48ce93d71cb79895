namespace CSCommon.Prop.Data;

/// <summary>A prop that lies on the map.</summary>
public class PropData
{
    public fix3 Position { get; set; }
    public DropData Drop { get; set; } = new();
}
