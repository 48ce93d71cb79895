using System.Numerics;

namespace CSCommon.Sound.Data;

/// <summary>A row of the sound table. Nothing in it decides anything in a battle.</summary>
public class SoundData
{
    public const int Columns = 9;

    private readonly float[]? _randomPitch;

    public SoundData(string[] cells)
    {
        var row = new RowCells(cells);
        Id = row.Int(0);
        AssetPath = row.Text(1).Split(',', StringSplitOptions.RemoveEmptyEntries);
        Channel = (ChannelEnum)row.Int(2);
        Loops = (uint)row.Int(3);
        Delay = row.Float(4);
        RandomRange = row.Floats(5) is [var from, var to, ..] ? new(from, to) : null;
        Priority = row.Int(6);
        _randomPitch = row.Floats(7);
        Volume = row.Float(8);
    }

    public enum ChannelEnum { Skill, Background, UI }

    public int Id { get; }

    /// <summary>One of them is heard, another each time.</summary>
    public string[] AssetPath { get; }

    public ChannelEnum Channel { get; }

    /// <summary>How often it plays; 0 is without end.</summary>
    public uint Loops { get; }

    public float Delay { get; }

    /// <summary>Seconds of silence between two plays, from and to.</summary>
    public Vector2? RandomRange { get; }

    /// <summary>Among the sounds of the interface.</summary>
    public int Priority { get; }

    public float Volume { get; }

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
