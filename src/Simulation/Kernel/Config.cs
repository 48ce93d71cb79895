using System.Numerics;

/// <summary>Client-wide constants, and the few switches that scripts and views turn while the program runs.</summary>
public static class Config
{
    public enum QualityLevelEnum
    {
        Low = 0,
        Middle = 1,
        High = 2,
    }

    public const int UIFPS = 45;
    public const float UIDesignWidth = 1080f;
    public const float UIDesignHeight = 1920f;

    private static int _fps = 60;
    private static float _timePerFrame = 1f / 60;

    /// <summary>No view draws in instances.</summary>
    public static readonly bool GPUInstanceNotSupported = true;

    /// <summary>A battle scene is shown.</summary>
    public static bool IsInStage;

    public static bool HighFPSMode = true;
    public static bool PerformantRenderer;
    public static QualityLevelEnum QualityLevel = QualityLevelEnum.High;
    public static bool Vibrate = true;

    /// <summary>Skill sounds stay silent.</summary>
    public static bool HideSkillEffect;

    public static readonly int LayerScene = SceneLayers.ByName("Scene");
    public static readonly int LayerSceneMask = 1 << LayerScene;
    public static readonly int LayerTerrain = SceneLayers.ByName("Terrain");
    public static readonly int LayerTerrainMask = 1 << LayerTerrain;
    public static readonly int LayerInvisible = SceneLayers.ByName("Invisible");
    public static readonly int LayerUICharacter = SceneLayers.ByName("UICharacter");
    public static readonly int LayerUICharacterMask = 1 << LayerUICharacter;
    public static readonly int LayerCharacterShowcase = SceneLayers.ByName("CharacterShowcase");
    public static readonly int LayerUI = SceneLayers.ByName("UI");
    public static readonly int LayerUIMask = 1 << LayerUI;

    /// <summary>The scene node "/Misc".</summary>
    public static object? MiscTransform;

    public const float DesignCharacterWidth = 0.6f;
    public const float DesignCharacterHeight = 0.8f;

    // Depth layers, from the ground up.
    public const float SlotLayer = 0f;
    public const float RankLayer = 0.5f;
    public const float BulletLayer = 1f;
    public const float EffectLayer = 1.5f;
    public const float PropLayer = 3f;

    /// <summary>Footprint effect id.</summary>
    public const int Footprint = 10011;
    /// <summary>Sound of a recruit pick-up.</summary>
    public const int PickupSound = 310020;
    /// <summary>Sound of a kill.</summary>
    public const int KillSound = 310018;
    /// <summary>Sound of a moving group.</summary>
    public const int WalkSound = 310022;
    /// <summary>Effect of a troop level-up.</summary>
    public const int EffectLevelUp = 1162;
    /// <summary>Death effect of a follower.</summary>
    public const int EffectFollowerDie = 1180;
    /// <summary>Death effect of a leader.</summary>
    public const int EffectLeaderDie = 1346;
    /// <summary>Effect of a spawned soldier.</summary>
    public const int EffectSpawnSoldier = 1181;
    /// <summary>Effect of a soldier joining a group.</summary>
    public const int EffectSoldierJoinToGroup = 1433;
    /// <summary>Effect of a recruited defeated soldier.</summary>
    public const int EffectSpawnDefeatedSoldier = 1191;
    /// <summary>Effect of a defeated soldier shared to another troop, a summon or a spawned monster.</summary>
    public const int EffectSpawnOtherDefeatedSoldier = 1353;
    /// <summary>Flight effect of a recruited soldier.</summary>
    public const int EffectSpawnDefeatedSoldierFly = 1192;
    /// <summary>Sleeping effect.</summary>
    public const int EffectZzz = 1182;
    /// <summary>Effect of combined soldiers.</summary>
    public const int EffectCombineSoldier = 1232;
    /// <summary>Effect of a mercenary level-up.</summary>
    public const int EffectMercenaryLevelUp = 1335;
    /// <summary>Effect of a revive.</summary>
    public const int EffectRevive = 1351;
    /// <summary>Effect of a doubled soldier count.</summary>
    public const int EffectBless = 1364;
    /// <summary>Skill highlight effect.</summary>
    public const int EffectSkillHighlight = 1435;
    /// <summary>Effect of a black-hole level-up.</summary>
    public const int EffectBlackHoleLevelUp = 1442;
    /// <summary>Default AI id; the equipment dungeon uses it as the id of its robot.</summary>
    public const int DefaultAI = 902;

    public const float ViceHeroScale = 1f;

    /// <summary>Scale of the followers in a folded troop.</summary>
    public static readonly fix FoldScale = fix.Half;

    public const float StealthAlpha = 0.3f;
    public const float PreviewAlpha = 0.7f;

    public static readonly Vector4[] DefaultColorTeam =
    [
        new(0.016f, 0.467f, 0.886f, 1f), new(0.941f, 0.396f, 0.227f, 1f), new(0.588f, 0.208f, 0.976f, 1f),
        new(0.051f, 0.933f, 0.82f, 1f), new(0.992f, 0.808f, 0.224f, 1f), new(1f, 0.18f, 0.682f, 1f),
        new(0.196f, 0.89f, 0.141f, 1f), new(0.788f, 0.463f, 0f, 1f), new(0.624f, 0.58f, 0.31f, 1f),
        new(0.953f, 0.435f, 1f, 1f), new(0.518f, 0.518f, 0.518f, 1f), new(0.914f, 0.992f, 0.239f, 1f),
        new(0f, 0.643f, 0.737f, 1f), new(1f, 0.718f, 0.486f, 1f), new(0.984f, 0.102f, 0.102f, 1f),
    ];

    private static readonly Vector4 FixedRed = new(0.957f, 0.122f, 0.161f, 1f);

    // The camps of two-sided battles.
    public const int BlueCamp = 1;
    public const int RedCamp = 15;

    /// <summary>Team colours by camp; empty until the scripts choose the player's colour.</summary>
    public static readonly List<Vector4> ColorTeam = [];

    /// <summary>Drawn frames a second; also tells the screen.</summary>
    public static int FPS
    {
        get => _fps;
        set
        {
            if (value < 1)
            {
                Log.Error("帧率必须大于0，当前设置值：" + value);
                return;
            }
            _fps = value;
            _timePerFrame = 1f / value;
            Clock.TargetFrameRate = value;
        }
    }

    public static float TimePerFrame => _timePerFrame;

    /// <summary>Red first, then the player's colour, then the others in their order.</summary>
    public static void SetColorTeamIndex(int index)
    {
        ColorTeam.Clear();
        ColorTeam.Add(FixedRed);
        for (int i = 0; i < DefaultColorTeam.Length; i++)
            ColorTeam.Insert(i == index ? 1 : ColorTeam.Count, DefaultColorTeam[i]);
    }

    public static void Init(string config)
    {
    }
}
