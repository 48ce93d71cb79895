/*
 * Holds what a table row says about a monster: its look, grade, skills, drops, strength and story
 * links. The constructor hands the row to InitWithConfig, which reads the columns by position and
 * leaves skills and drops to two helpers; these use the static parsers of this class. Skin, tags
 * and the tower defence place can be changed afterwards, and Clone makes a further unit from a
 * filled one.
 */
namespace CSCommon.Role.Data;

public partial class MonsterData : AnimalData, ICanSetRogueTags
{
    /// <summary>
    /// The columns read run from 0 to 37; a new column needs this count raised as well.
    /// </summary>
    public const int Columns = 38;
    public const string AssetPath = "Assets/Res/Character/{0}" + ModelData.TemplateExtension;

    private TagData _tags;
    /// <summary>
    /// The radius column times the model scale, fixed when the row is read.
    /// </summary>
    private fix _skillSize;
    private SkillInfo?[]? _skill;

    public MonsterData(RowCells row) : base(TypeEnum.Monster) => InitWithConfig(row);

    /// <summary>The grade of a monster.</summary>
    public enum MonsterEnum { Normal, Elite, Chief, Boss, Length }

    public enum TagEnum { None, Crystal, Tower }

    public MonsterEnum Category { get; private set; }
    public int CategoryForLua => (int)Category;
    public int SubType { get; private set; }
    public TagEnum Tag { get; private set; }
    /// <summary>
    /// Null when the row lists no skills; a single element is null when its group was malformed.
    /// </summary>
    public override SkillInfo?[]? Skill => _skill;
    public int[]? PassiveImpact { get; private set; }

    /// <summary>Skills that wait for lost hit points.</summary>
    public HpSkillInfo?[]? HpSkills { get; private set; }

    /// <summary>Shares of the battle's power that become damage (x) and hit points (y).</summary>
    public fix2 InitialAtkAndHpRate { get; private set; }

    /// <summary>Damage (x) and hit points (y) that don't follow the battle's power; zero for none.</summary>
    public fix2 FixAtkAndHp { get; private set; }

    public DropPropInfo?[]? DropPropA { get; private set; }
    public DropPropInfo?[]? DropPropB { get; private set; }
    public int DropExp { get; private set; }
    public DropPropInfo? DropPet { get; private set; }

    /// <summary>The monster dies when the battle has this many seconds left; 0 for never.</summary>
    public fix Recycle { get; private set; }

    public string HeadIcon { get; private set; } = "";
    public bool ShowHp { get; private set; }

    /// <summary>The most that one hit takes; below 1 for no limit.</summary>
    public fix LockDamage { get; private set; }

    public SkillData.BuffInfo[]? Buff { get; private set; }
    public string UIAnimationAsset { get; private set; } = "";
    public int ShadowEffectId { get; private set; }
    public int StageHpId { get; private set; }
    public int EnterStoryGroupId { get; private set; }
    public int LeaveStoryGroupId { get; private set; }

    /// <summary>The place of the tower defence that the monster was built on.</summary>
    public TowerDefenceItemDef.BirthPlaceEnum TowerDefenceSubType { get; set; }

    /// <summary>
    /// Uses the row's own radius instead of half the model's width, so scaling the model later
    /// doesn't change it.
    /// </summary>
    public override fix Radius => _skillSize;

    /// <summary>
    /// Can run again on the same object: it replaces the model, and with it any skin, and resets
    /// the tags to those of the row. TowerDefenceSubType is kept.
    /// </summary>
    public void InitWithConfig(RowCells row)
    {
        SerialNumber = row.Int(0);
        Name = row.Int(1);
        // Creates a new ModelData, so the collider priority and hurt scale must be set after it.
        Model = ModelData.Read(row, AssetPath, name: 2, radius: 4, size: 5, pivot: 7, hudHeight: 8, scale: 9);
        Model.ColliderPriority = row.Int(3);
        Model.HurtScale = row.Fix(10);
        // Column 9 is the scale that the model is read with too: a radius of 2 at scale 1.5 gives
        // 3.
        _skillSize = row.Fix(6) * row.Fix(9);
        Career = (CareerData.CareerEnum)row.Int(11);
        Category = (MonsterEnum)row.Int(12);
        SubType = row.Int(13);
        Tag = (TagEnum)row.Int(14);
        // SerialNumber has to be read before this, as the error message for a malformed skill
        // group names it.
        ReadSkills(row);
        ReadDrops(row);
        InitialAtkAndHpRate = row.Fix2(19);
        FixAtkAndHp = row.Fix2(20);
        Recycle = row.Fix(25);
        HeadIcon = row.Text(26);
        ShowHp = row.Bool(27);
        PowerFactor = row.TenThousandths(28);
        LockDamage = row.Fix(29);
        UIAnimationAsset = row.Text(31);
        ShadowEffectId = row.Int(32);
        _tags = new TagData(row.Bytes(33));
        TagData = _tags;
        StageHpId = row.Int(34);
        Depth = row.Fix(35);
        EnterStoryGroupId = row.Int(36);
        LeaveStoryGroupId = row.Int(37);
    }

    public void SetSkin(string? skinName)
    {
        // Without a name the present look stays.
        if (string.IsNullOrEmpty(skinName))
            return;
        Model.SkinName = skinName;
        // The template path comes from the constant with its placeholder, not from the model's
        // current path, so skins can be changed repeatedly. AssetName keeps the name from the row.
        Model.AssetPath = string.Format(AssetPath, skinName);
    }

    /// <summary>
    /// Replaces the tags in force; the ones from the row remain in _tags.
    /// </summary>
    public void SetRogueTags(TagData tags) => TagData = tags;

    public MonsterData Clone() => (MonsterData)CloneUnit();

    private void ReadSkills(RowCells row)
    {
        AttackId = row.Int(15);
        // Goes through the parser that pets share, with the serial number only for its error
        // message.
        _skill = ParseSkillInfo(SerialNumber, row.Texts(16));
        PassiveImpact = row.Ints(17);
        HpSkills = ParseHpSkillInfo(row.Texts(18));
        Buff = EquipmentDungeonData.ParseBuffInfo(row.Texts(30));
    }

    private void ReadDrops(RowCells row)
    {
        DropPropA = ParseDropItemInfo(row.Texts(21));
        DropPropB = ParseDropItemInfo(row.Texts(22));
        DropExp = row.Int(23);
        // A single group read as one list of numbers, unlike the two prop columns, which hold
        // several groups.
        DropPet = ParseDropPetInfo(row.Fixes(24));
    }
}
