namespace CSCommon.Role.Data;

/// <summary>Leads a troop, casts the hero skill with anger, and brings the mercenary that says what its soldiers are.</summary>
public class HeroData : RoleData, ICanSetRogueTags
{
    public const int Columns = 20;
    public const string AssetPath = "Assets/Res/Character/Hero/{0}" + ModelData.TemplateExtension;

    private TagData _tags;
    private int _shadowEffectId;
    private fix _anger;

    public HeroData(RowCells row) : base(TypeEnum.Hero) => InitWithConfig(row);

    public enum HeroTypeEnum
    {
        Normal,

        /// <summary>Serves as a building of the tower defence.</summary>
        Build,
    }

    // ---- from the table row

    /// <summary>The hero's own country; the damage rules read the one of the unit.</summary>
    public new CountryEnum Country { get; private set; }

    public int LevelPoolId { get; private set; }

    /// <summary>The soldier kind that a summoned copy of the hero leads.</summary>
    public int InitialSoldierId { get; private set; }

    public int StandBuildGroupId { get; private set; }

    /// <summary>A hero with 1 acts by itself.</summary>
    public int StandDisOrder { get; private set; }

    public HeroTypeEnum HeroType { get; private set; }

    // ---- this battle

    public int Star { get; set; }

    /// <summary>Hit points regained at each regeneration, as a share.</summary>
    public fix HpRecovery { get; set; }

    public fix IncDamageToSoldier { get; set; }
    public fix DecSoldierDamage { get; set; }

    /// <summary>The most soldiers that the hero leads.</summary>
    public int SoldierUpLimit { get; set; }

    /// <summary>Soldiers at the start of the battle.</summary>
    public int InitialSoldier { get; set; }

    public SoldierData? Mercenary { get; set; }

    /// <summary>The hero skill.</summary>
    public SkillData? SkillData { get; set; }

    public int SkillId { get; set; }

    /// <summary>The hero skill's place in the troop's skill bar.</summary>
    public int SkillSlotIndex { get; set; }

    /// <summary>Active skills beyond the hero skill.</summary>
    public List<int> NormalSkillId { get; private set; } = [];

    public List<int> PassiveSkillId { get; private set; } = [];
    public List<int> OtherSkillConfig { get; private set; } = [];

    /// <summary>What a robot's hero comes with.</summary>
    public int[]? DefaultSkillConfig { get; set; }

    public int[]? TowerDefenceDefaultSkillConfig { get; set; }
    public int[]? TowerDefenceRogues { get; set; }
    public int[]? OtherRogues { get; set; }
    public RogueAbilityContainer RogueAbilityContainer { get; private set; } = null!;

    /// <summary>What the hero skill costs.</summary>
    public fix MaxAnger { get; set; }

    /// <summary>Attacks counted towards anger and passive effects.</summary>
    public int AttackTimes { get; set; }

    public int MercenaryAttackTimes { get; set; }

    /// <summary>Damage taken that has not become anger yet.</summary>
    public fix HurtValue { get; set; }

    public fix MercenaryHurtValue { get; set; }
    public int ExtraNormalAtkCastTimes { get; set; }
    public bool IsEnemyInRange { get; set; }

    /// <summary>The shadow of the skin in use; 0 for that of the row.</summary>
    public int ShadowEffectSkinId { get; set; }

    public int ShadowEffectId => ShadowEffectSkinId != 0 ? ShadowEffectSkinId : _shadowEffectId;
    public bool NeedAnger => MaxAnger > fix.Zero;
    public override bool IsVolume => true;

    /// <summary>Gains are scaled by the hero's attribute and not capped here; losses are taken as they are.</summary>
    public fix Anger
    {
        get => _anger;
        set
        {
            if (value <= _anger)
            {
                _anger = value > fix.Zero ? value : fix.Zero;
                return;
            }
            fix factor = fix.One + Attribute.AngerInc;
            _anger += (value - _anger) * (factor > fix.Zero ? factor : fix.Zero);
        }
    }

    public void InitWithConfig(RowCells row)
    {
        SerialNumber = row.Int(0);
        Model = ModelData.Read(row, AssetPath, name: 1, radius: 3, size: 4, pivot: 5, hudHeight: 6, scale: 7);
        Model.ColliderPriority = row.Int(2);
        Model.HurtScale = 0.5f;
        Career = (CareerData.CareerEnum)row.Int(8);
        Country = (CountryEnum)row.Int(9);
        LevelPoolId = row.Int(10);
        AttackId = row.Int(11);
        InitialSoldierId = row.Int(12);
        PowerFactor = row.TenThousandths(13);
        DieEffect = row.Int(14);
        StandBuildGroupId = row.Int(15);
        StandDisOrder = row.Int(16);
        _shadowEffectId = row.Int(17);
        HeroType = (HeroTypeEnum)row.Int(18);
        _tags = new TagData(row.Bytes(19));
        TagData = _tags;
    }

    public void SetSkin(string? skinName)
    {
        if (string.IsNullOrEmpty(skinName))
            return;
        Model.SkinName = skinName;
        Model.AssetPath = string.Format(AssetPath, skinName);
    }

    public void SetRogueTags(TagData tags) => TagData = tags;

    public void ChangeFinalDecDamageFromSoldier(fix value) => Attribute.FinalDecDamageB += value;

    public HeroData Clone(GameFacade facade)
    {
        var copy = (HeroData)CloneUnit();
        copy.RogueAbilityContainer = new RogueAbilityContainer(copy, facade);
        copy.OtherSkillConfig = [];
        copy.NormalSkillId = [];
        copy.PassiveSkillId = [];
        return copy;
    }
}
