namespace CSCommon.Campaign.Data;

/// <summary>What the scripts show of a troop that can be sent into a fight.</summary>
public sealed class CampaignPlayerInfo
{
    public string Name { get; init; } = "";
    public int HeadId { get; init; }
    public string HeadUrl { get; init; } = "";
    public int Title { get; init; }
    public int Bubble { get; init; }
    public string Province { get; init; } = "";

    // The battle doesn't know these, but the scripts ask for them.
    public string Server => "";
    public long Power => 0;
    public List<HeroData> Heroes { get; } = [];

    public sealed class HeroData
    {
        public uint Id { get; init; }
        public int SerialNumber { get; init; }
        public int Star { get; init; }

        /// <summary>Not known to the battle.</summary>
        public int Level => 0;
        public int Hp { get; set; }
        public int MaxHp { get; init; }
        public int Anger { get; set; }

        /// <summary>What the hero's skill costs.</summary>
        public int MaxAnger { get; init; }
        public int Mercenary { get; init; }
        public int MercenaryLevel { get; init; }
        public int MercenaryCount { get; set; }
    }

    public static CampaignPlayerInfo Of(TroopData troop, SkillManager skills)
    {
        var info = new CampaignPlayerInfo
        {
            Name = troop.Name ?? "",
            HeadId = troop.HeadId,
            HeadUrl = troop.HeadUrl ?? "",
            Title = troop.Title,
            Bubble = troop.Bubble,
            Province = troop.Province ?? "",
        };
        foreach (Role.Data.HeroData hero in troop.Heroes)
        {
            info.Heroes.Add(new()
            {
                Id = hero.Id,
                SerialNumber = hero.SerialNumber,
                Star = hero.Star,
                Hp = hero.HpForLua,
                MaxHp = hero.MaxHpForLua,
                Anger = fix.FloorToInt(hero.Anger),
                MaxAnger = skills.GetSkill(troop, hero.SkillSlotIndex) is { } skill ? fix.FloorToInt(skill.CostAnger) : 1,
                Mercenary = hero.Mercenary?.SerialNumber ?? 0,
                MercenaryLevel = hero.Mercenary?.Level ?? 0,
                MercenaryCount = CarriedHeroes.CountSoldiers(troop, hero) ?? 0,
            });
        }
        return info;
    }

    /// <summary>Takes over how the heroes are now; the fallen have nothing.</summary>
    public void Refresh(TroopData troop, RoleManager roles)
    {
        foreach (HeroData info in Heroes)
        {
            var hero = roles.GetRole(info.Id) as Role.Data.HeroData;
            info.Hp = hero?.HpForLua ?? 0;
            info.Anger = hero == null ? 0 : fix.FloorToInt(hero.Anger);
            info.MercenaryCount = hero == null ? 0 : CarriedHeroes.CountSoldiers(troop, hero) ?? 0;
        }
    }
}
