using Protocol;

namespace CSCommon.Role;

// The roads by which attributes reach a unit: server lists, robot sets, and formulas from the battle's power.
public partial class RoleManager
{
    private static readonly fix Ten = 10;

    private readonly Dictionary<int, IReadOnlyList<CsAttrAtom>> _csAttribute = [];
    private readonly Dictionary<int, Properties> _robotAttribute = [];
    private readonly Properties _tempProperty = new();

    /// <summary>The last index given out in this battle; 0 stands for no attributes.</summary>
    private int _attributeIndex;

    /// <summary>Keeps the list for this battle, the list itself and not a copy.</summary>
    public int SaveCsAttribute(IReadOnlyList<CsAttrAtom> atoms)
    {
        _csAttribute.Add(++_attributeIndex, atoms);
        return _attributeIndex;
    }

    public int SaveRobotAttribute(Properties attribute)
    {
        _robotAttribute.Add(++_attributeIndex, attribute);
        return _attributeIndex;
    }

    /// <summary>Forgets what was saved for the battle; tables and templates stay.</summary>
    private void ClearAttributes()
    {
        _attributeIndex = 0;
        _csAttribute.Clear();
        _robotAttribute.Clear();
    }

    public void SetHeroAttribute(HeroData hero, int attributeIndex, int level, int star)
    {
        hero.Star = star;
        hero.Level = level;
        SetCsAttribute(hero, attributeIndex);
        SetStar(hero, star, isRobot: false);
    }

    public void SetRobotAttribute(HeroData hero, int attributeIndex, int level, int star)
    {
        hero.Star = star;
        hero.Level = level;
        SetRobotAttribute(hero, attributeIndex);
        SetStar(hero, star, isRobot: true);
    }

    public void SetSoldierAttribute(SoldierData soldier, int attributeIndex, int level, bool isTowerDefence)
    {
        SetSkills(soldier, attributeIndex, level, isTowerDefence);
        SetCsAttribute(soldier, attributeIndex);
    }

    public void SetRobotAttribute(SoldierData soldier, int attributeIndex, int level, bool isTowerDefence)
    {
        SetSkills(soldier, attributeIndex, level, isTowerDefence);
        SetRobotAttribute(soldier, attributeIndex);
    }

    public void SetCsAttribute(RoleData unit, int attributeIndex)
    {
        if (attributeIndex == 0)
            return;
        if (_csAttribute.TryGetValue(attributeIndex, out IReadOnlyList<CsAttrAtom>? atoms))
            unit.BaseAttribute?.Copy(atoms);
        else
            LogMissingAttribute(unit, attributeIndex);
    }

    public void SetMonsterAttribute(MonsterData monster, long power, int scalingId)
    {
        Properties attribute = monster.BaseAttribute;
        if (monster.FixAtkAndHp == fix2.zero)
        {
            attribute.Damage = ShareOfPower(power, monster.InitialAtkAndHpRate.x);
            attribute.MaxHp = ShareOfPower(power, monster.InitialAtkAndHpRate.y);
            attribute.Add(GetPropertyScaling(scalingId)?.Property);
        }
        else
        {
            attribute.Damage = monster.FixAtkAndHp.x;
            attribute.MaxHp = monster.FixAtkAndHp.y;
        }
        StartFromBase(monster);
    }

    public void SetPetAttribute(PetData pet, long power, fix powerScaling)
    {
        Properties attribute = pet.BaseAttribute;
        attribute.Damage = ShareOfPower(power, powerScaling * pet.InitialAtkAndHpRate.x);
        attribute.MaxHp = ShareOfPower(power, powerScaling * pet.InitialAtkAndHpRate.y);
        attribute.Add(GetPropertyScaling(pet.PropertyScalingId)?.Property);
        StartFromBase(pet);
    }

    public void SetBuildRoleAttribute(RoleData unit, int scalingId)
    {
        unit.BaseAttribute.Add(GetPropertyScaling(scalingId)?.Property);
        StartFromBase(unit);
    }

    public void AddMonsterPropertyScaling(RoleData unit, int scalingId)
    {
        if (ScaleAttributes(unit, scalingId))
            unit.Hp = unit.Attribute.MaxHp;
    }

    /// <summary>
    /// Scales greatest hit points and damage as they are now. All other attributes become those of the scaling row. False
    /// without such a row.
    /// </summary>
    public bool ScaleAttributes(RoleData unit, int scalingId)
    {
        PropertyScalingData? scaling = GetPropertyScaling(scalingId);
        if (scaling == null)
            return false;
        _tempProperty.Clear();
        _tempProperty.Add(scaling.Property);
        _tempProperty.MaxHp = WholeAttribute(unit.Attribute.MaxHp * scaling.HpScaling);
        _tempProperty.Damage = WholeAttribute(unit.Attribute.Damage * scaling.DamageScaling);
        unit.Attribute.Copy(_tempProperty);
        return true;
    }

    private void SetRobotAttribute(RoleData unit, int attributeIndex)
    {
        if (attributeIndex == 0)
            return;
        if (_robotAttribute.TryGetValue(attributeIndex, out Properties? attribute))
            unit.BaseAttribute?.Copy(attribute);
        else
            LogMissingAttribute(unit, attributeIndex);
    }

    private static void LogMissingAttribute(RoleData unit, int attributeIndex) =>
        Log.Error("找不到属性, attributeId: " + attributeIndex + " serialNumber: " + unit.SerialNumber);

    private static void StartFromBase(RoleData unit)
    {
        unit.Attribute.Copy(unit.BaseAttribute);
        unit.Hp = unit.MaxHp;
    }

    /// <summary>The rate counts in tenths, rounded down, of a thousandth of the power.</summary>
    private static fix ShareOfPower(long power, fix rate) =>
        MathUtils.ClampAttributeUpLimit(power * fix.FloorToInt(Ten * rate) / 10000);

    private static fix WholeAttribute(fix value) => MathUtils.ClampAttributeUpLimit(fix.FloorToInt(value));
}
