namespace CSCommon.CommanderSealDungeon;

public class ArrowBullet
{
    public fix3 Position { get; set; }
    public fix Rotation { get; set; }

    /// <summary>Where it was shot.</summary>
    public fix3 SPosition { get; set; }
    public fix Width { get; set; }
    public fix Height { get; set; }
    public int Attack { get; set; }
}
