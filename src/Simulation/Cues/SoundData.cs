using System.Numerics;

namespace CSCommon.Sound.Data;

/// <summary>A row of the sound table. Nothing in it decides anything in a battle.</summary>
public class SoundData(RowCells cells)
{
    public const int Columns = 9;

    private readonly float[]? _randomPitch = cells.Floats(7);

    public enum ChannelEnum { Skill, Background, UI }

    public int Id { get; } = cells.Int(0);

    /// <summary>One of them is heard, another each time.</summary>
    public string[] AssetPath { get; } = cells.Text(1).Split(',', StringSplitOptions.RemoveEmptyEntries);

    public ChannelEnum Channel { get; } = (ChannelEnum)cells.Int(2);

    /// <summary>How often it plays; 0 is without end.</summary>
    public uint Loops { get; } = (uint)cells.Int(3);

    public float Delay { get; } = cells.Float(4);

    /// <summary>Seconds of silence between two plays, from and to.</summary>
    public Vector2? RandomRange { get; } = cells.Floats(5) is [var from, var to, ..] ? new(from, to) : null;

    /// <summary>Among the sounds of the interface.</summary>
    public int Priority { get; } = cells.Int(6);

    public float Volume { get; } = cells.Float(8);

    /// <summary>Another one each time it is asked for.</summary>
    public float RandomPitch => _randomPitch switch
    {
        null or [] => 1f,
        [var pitch] => pitch,
        [var pitch, var spread, ..] => pitch + Spread(spread),
    };

#pragma warning disable RS0030 // only heard: the battle's own chance must not be touched
    private static float Spread(float spread) => spread == 0f ? 0f : (Random.Shared.NextSingle() * 2f - 1f) * spread;
#pragma warning restore RS0030
}
