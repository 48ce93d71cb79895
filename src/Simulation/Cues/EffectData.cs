using System.Numerics;

namespace CSCommon.Effect.Data;

/// <summary>A row of the effect table. Nothing in it decides anything in a battle.</summary>
public class EffectData
{
    public const int Columns = 16;

    /// <summary>The duration of what plays until somebody removes it.</summary>
    public const float LoopTime = -1f;

    private const string AssetFolder = "Assets/Res/Effect/";

    public EffectData(RowCells row)
    {
        Id = row.Int(0);
        AssetPath = Complete(row.Text(1));
        BaseScale = row.Float(2);
        SoundId = row.Int(3);
        Delay = row.Floats(4) switch
        {
            null => Vector2.Zero,
            [var from, var to] => new(from, to),
            [var only, ..] => new(only),
            [] => Vector2.Zero,
        };
        Duration = row.Float(5);
        FadeIn = row.Float(6);
        FadeOut = row.Float(7);
        MountPoint = (MountPointEnum)row.Int(8);
        Position = (PositionEnum)row.Int(9);
        Offset = ReadOffset(row);
        ScaleBySkill = row.Bool(11);
        Misc = (MiscEnum)row.Int(12);
        IgnoreFpsProtection = row.Bool(13);
        EnableOverlay = row.Bool(14);
        AwaysPlay = row.Bool(15);
        ShowFactor = float.Ceiling(Duration) * 2f;
    }

    public enum MountPointEnum
    {
        Scene,
        Foot,
        Original,

        /// <summary>In the scene, mirrored when its owner looks to the left.</summary>
        SceneSyncRotation,

        /// <summary>In the scene, turned as its owner.</summary>
        SceneFor3D,

        Foot1,
    }

    public enum PositionEnum { None, UseAttackPosition }

    [Flags]
    public enum MiscEnum
    {
        None = 0,

        /// <summary>In the colour of its owner's camp; stays when its owner leaves.</summary>
        SprayBlood = 1,

        RandomRotate = 2,
    }

    public int Id { get; }

    /// <summary>Empty for an effect that is only heard.</summary>
    public string AssetPath { get; }

    public float BaseScale { get; }
    public int SoundId { get; }

    /// <summary>Seconds before it shows, from and to.</summary>
    public Vector2 Delay { get; }

    /// <summary>Seconds until it ends or begins to fade.</summary>
    public float Duration { get; }

    public float FadeIn { get; }
    public float FadeOut { get; }
    public MountPointEnum MountPoint { get; }
    public PositionEnum Position { get; }
    public Vector3? Offset { get; }

    /// <summary>As large as the attack reaches.</summary>
    public bool ScaleBySkill { get; }

    public MiscEnum Misc { get; }
    public bool IgnoreFpsProtection { get; }

    /// <summary>An owner can carry it several times.</summary>
    public bool EnableOverlay { get; }

    /// <summary>Heard from troops that nobody watches, too.</summary>
    public bool AwaysPlay { get; }

    /// <summary>How many half views away from the camera's picture it may begin.</summary>
    public float ShowFactor { get; }

    public bool IsLoop => float.Abs(Duration - LoopTime) < 0.001f;

    private static string Complete(string path) =>
        path.Length == 0 || path.StartsWith("Assets", StringComparison.Ordinal) ? path : AssetFolder + path + ".prefab";

    private static Vector3? ReadOffset(RowCells row) => row.Floats(10) switch
    {
        null => null,
        [var x, var y, var z, ..] => new Vector3(x, y, z),
        _ => throw new FormatException("an offset needs three numbers"),
    };
}
