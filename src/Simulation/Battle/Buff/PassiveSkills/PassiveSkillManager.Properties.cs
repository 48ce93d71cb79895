/*
 * Records which attributes a troop's skills give and to whom, in one dictionary for flat values
 * and one for percentages. AddSkillProperties tests the skill's conditions and files an entry for
 * each target; GetPassiveProperties later adds up the entries that reach a given hero or soldier.
 * Entries and their lists come from pools and go back there through RemovePassiveSkill or
 * ClearProperties. The sums of both overloads land in one shared object, so a caller must use a
 * result before asking for the next.
 */
namespace CSCommon.PassiveSkill;

/// <summary>The attributes that skills give to a troop, each with whom it reaches.</summary>
public partial class PassiveSkillManager
{
    private readonly Dictionary<TroopData, List<PropertyInfo>> _passivePropertiesDic = [];
    private readonly Dictionary<TroopData, List<PropertyInfo>> _passivePropertiesPercentageDic = [];
    private readonly Stack<PropertyInfo> _propertyInfoPool = [];
    private readonly Stack<List<PropertyInfo>> _propertyInfoListPool = [];
    /// <summary>
    /// Holds the result of both GetPassiveProperties overloads; asking for the percentages
    /// overwrites flat values that are still being read.
    /// </summary>
    private readonly Properties _tempProperty = new();

    /// <summary>
    /// An empty or missing property array fails whatever the condition says, while a missing
    /// condition passes.
    /// </summary>
    public static bool TestPassiveProperty(TroopData troop, PassiveSkillData.ConditionInfo? condition, BuffData.PropertyInfo?[]? properties)
    {
        if (properties is not { Length: > 0 })
            return false;
        // SameCategory is tested by looking for a hero of another career. A troop without heroes
        // therefore passes SameCategory but fails SpecificCategory.
        return condition?.Type switch
        {
            null or PassiveSkillData.ConditionEnum.None => true,
            PassiveSkillData.ConditionEnum.SpecificCategory => HasHeroOf(troop, condition.Career, isMember: true),
            PassiveSkillData.ConditionEnum.SameCategory => !HasHeroOf(troop, condition.Career, isMember: false),
            _ => false,
        };
    }

    /// <summary>What the troop's skills give the hero; none when they give it nothing. Good until the next call.</summary>
    public Properties? GetPassiveProperties(TroopData troop, HeroData hero, bool isPercentage)
    {
        if (!DictionaryOf(isPercentage).TryGetValue(troop, out List<PropertyInfo>? infos))
            return null;
        _tempProperty.Clear();
        // Tells "no entry reaches this hero", which gives null, from a sum that happens to be
        // zero.
        bool found = false;
        for (int i = 0; i < infos.Count; i++)
        {
            if (!Reaches(infos[i], hero))
                continue;
            AddTo(_tempProperty, infos[i].PropertyArray);
            found = true;
        }
        return found ? _tempProperty : null;
    }

    /// <summary>What the troop's skills give the soldier. Good until the next call.</summary>
    public Properties? GetPassiveProperties(TroopData troop, SoldierData soldier, bool isPercentage)
    {
        if (!DictionaryOf(isPercentage).TryGetValue(troop, out List<PropertyInfo>? infos))
            return null;
        _tempProperty.Clear();
        for (int i = 0; i < infos.Count; i++)
        {
            if (Reaches(infos[i], soldier))
                AddTo(_tempProperty, infos[i].PropertyArray);
        }
        // Unlike the hero's overload, this gives an empty sum rather than null when the troop has
        // entries but none reaches the soldier.
        return _tempProperty;
    }

    /// <summary>Forgets what the troop's skills gave it.</summary>
    public void RemovePassiveSkill(TroopData troop)
    {
        RemoveProperties(_passivePropertiesDic, troop);
        RemoveProperties(_passivePropertiesPercentageDic, troop);
    }

    /// <summary>
    /// Conditions are tested here, once, against the heroes that the troop has now; the queries
    /// don't test them again. Each target makes its own entry, so a hero reached by both Troop and
    /// AllHero gets a value of 10 twice, which makes 20.
    /// </summary>
    private void AddSkillProperties(TroopData troop, RoleData role, PassiveSkillData skill)
    {
        if (skill.Target != null && TestPassiveProperty(troop, skill.Condition, skill.Properties))
        {
            foreach (BuffData.TargetEnum target in skill.Target)
                AddPassiveProperties(troop, role, target, _passivePropertiesDic, skill.Properties, skill.SoldierType);
        }
        if (skill.Target != null && TestPassiveProperty(troop, skill.Condition, skill.PropertyPercentage))
        {
            foreach (BuffData.TargetEnum target in skill.Target)
                AddPassiveProperties(troop, role, target, _passivePropertiesPercentageDic, skill.PropertyPercentage, skill.SoldierType);
        }
        // The owner's part has its own condition and doesn't need skill.Target; it goes to the
        // flat values only.
        if (TestPassiveProperty(troop, skill.ConditionForOwner, skill.PropertiesForOwner))
            AddPassiveProperties(troop, role, BuffData.TargetEnum.Target, _passivePropertiesDic, skill.PropertiesForOwner, skill.SoldierType);
    }

    private void AddPassiveProperties(TroopData troop, RoleData role, BuffData.TargetEnum target,
        Dictionary<TroopData, List<PropertyInfo>> dictionary, BuffData.PropertyInfo?[]? properties, int soldierType)
    {
        if (properties == null)
            return;
        if (!dictionary.TryGetValue(troop, out List<PropertyInfo>? infos))
        {
            infos = _propertyInfoListPool.TryPop(out List<PropertyInfo>? free) ? free : [];
            dictionary.Add(troop, infos);
        }
        // Reused entries aren't cleaned when they go back to the pool, so all four fields must be
        // set below.
        PropertyInfo info = _propertyInfoPool.TryPop(out PropertyInfo? used) ? used : new PropertyInfo();
        var hero = role as HeroData;
        info.Country = hero?.Country ?? RoleData.CountryEnum.None;
        // A hero's entry takes the type of its mercenary, or 0 if it has none, and ignores the
        // skill's SoldierType. Only a soldier's entry uses the type named by the skill.
        info.SoldierType = hero != null ? hero.Mercenary?.SoldierType ?? 0 : role.IsSoldier ? soldierType : 0;
        info.Target = target;
        // This is the skill's own array, shared by all units with the skill, so it must only be
        // read.
        info.PropertyArray = properties;
        infos.Add(info);
    }

    private void ClearProperties()
    {
        RecycleAll(_passivePropertiesDic);
        RecycleAll(_passivePropertiesPercentageDic);
    }

    private void RecycleAll(Dictionary<TroopData, List<PropertyInfo>> dictionary)
    {
        // Recycle empties the lists but leaves the dictionary alone, so the loop stays valid; the
        // dictionary is cleared afterwards, before a pooled list can be handed out again.
        foreach (List<PropertyInfo> infos in dictionary.Values)
            Recycle(infos);
        dictionary.Clear();
    }

    private void RemoveProperties(Dictionary<TroopData, List<PropertyInfo>> dictionary, TroopData troop)
    {
        if (dictionary.Remove(troop, out List<PropertyInfo>? infos))
            Recycle(infos);
    }

    /// <summary>
    /// The entries are pushed before the list is emptied, as they would be lost otherwise. After
    /// this call the list belongs to the pool, so no dictionary may keep it.
    /// </summary>
    private void Recycle(List<PropertyInfo> infos)
    {
        for (int i = 0; i < infos.Count; i++)
            _propertyInfoPool.Push(infos[i]);
        infos.Clear();
        _propertyInfoListPool.Push(infos);
    }

    private Dictionary<TroopData, List<PropertyInfo>> DictionaryOf(bool isPercentage) =>
        isPercentage ? _passivePropertiesPercentageDic : _passivePropertiesDic;

    /// <summary>
    /// Targets that name soldiers fall through to false, so a hero gets nothing from them.
    /// </summary>
    private static bool Reaches(PropertyInfo info, HeroData hero) => info.Target switch
    {
        BuffData.TargetEnum.Troop or BuffData.TargetEnum.AllHero => true,
        BuffData.TargetEnum.SameCountryHero => info.Country == hero.Country,
        BuffData.TargetEnum.Target => info.SoldierType == (hero.Mercenary?.SoldierType ?? 0),
        BuffData.TargetEnum.InfantryHero => hero.Career == CareerData.CareerEnum.Infantry,
        BuffData.TargetEnum.CavalryHero => hero.Career == CareerData.CareerEnum.Cavalry,
        BuffData.TargetEnum.ArcherHero => hero.Career == CareerData.CareerEnum.Archer,
        BuffData.TargetEnum.WarlockHero => hero.Career == CareerData.CareerEnum.Warlock,
        BuffData.TargetEnum.PuppetHero => hero.Career == CareerData.CareerEnum.Puppet,
        _ => false,
    };

    /// <summary>
    /// Career targets look at the soldier's own career, whereas the last case compares its type
    /// with the one stored when the entry was made.
    /// </summary>
    private static bool Reaches(PropertyInfo info, SoldierData soldier) => info.Target switch
    {
        BuffData.TargetEnum.Troop or BuffData.TargetEnum.AllSoldier => true,
        BuffData.TargetEnum.InfantrySoldier => soldier.Career == CareerData.CareerEnum.Infantry,
        BuffData.TargetEnum.CavalrySoldier => soldier.Career == CareerData.CareerEnum.Cavalry,
        BuffData.TargetEnum.ArcherSoldier => soldier.Career == CareerData.CareerEnum.Archer,
        BuffData.TargetEnum.WarlockSoldier => soldier.Career == CareerData.CareerEnum.Warlock,
        BuffData.TargetEnum.PuppetSoldier => soldier.Career == CareerData.CareerEnum.Puppet,
        BuffData.TargetEnum.HeroLeadSoldiers or BuffData.TargetEnum.SoldierType => info.SoldierType == soldier.SoldierType,
        _ => false,
    };

    private static void AddTo(Properties sum, BuffData.PropertyInfo?[] properties)
    {
        foreach (BuffData.PropertyInfo? property in properties)
        {
            // Values with the same id add up, so 10 and 5 make 15; null elements are skipped.
            if (property != null)
                sum[property.Id] += property.Value;
        }
    }

    private static bool HasHeroOf(TroopData troop, CareerData.CareerEnum career, bool isMember)
    {
        for (int i = 0; i < troop.Heroes.Count; i++)
        {
            // Read as (career matches) == isMember: true looks for a hero with the career, false
            // for one without it.
            if (troop.Heroes[i].Career == career == isMember)
                return true;
        }
        return false;
    }

    /// <summary>Attributes for part of a troop.</summary>
    private sealed class PropertyInfo
    {
        /// <summary>The country of the hero that has the skill.</summary>
        public RoleData.CountryEnum Country;

        /// <summary>The soldiers that the hero leads, or those that a soldier's skill names.</summary>
        public int SoldierType;

        /// <summary>
        /// Decides in Reaches which of the other fields is compared, if any.
        /// </summary>
        public BuffData.TargetEnum Target;
        public BuffData.PropertyInfo?[] PropertyArray = [];
    }
}
