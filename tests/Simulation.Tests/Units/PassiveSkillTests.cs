using CSCommon.PassiveSkill.Data;

namespace Ombrel.Simulation.Tests.Units;

/// <summary>A troop of an infantry hero with spearmen and a cavalry hero with riders.</summary>
public sealed class PassiveSkillTests : IDisposable
{
    private readonly TestGame _game = new(("PassiveSkill", string.Join('\n',
        Skill(1, (2, "1"), (4, "48,10"), (5, "47,5000"), (8, "200")), // the whole troop: 10 damage, half as many hit points again, speed
        Skill(2, (2, "8"), (4, "49,7")), // the soldiers of the hero that has it
        Skill(3, (1, "1,100"), (2, "2"), (4, "48,1000")), // only if all heroes are infantry
        Skill(4, (1, "2,200"), (2, "10"), (4, "49,3")), // infantry heroes, if one hero rides
        Skill(5, (7, "49,1"), (18, "5000,500"), (26, "100")),
        Skill(6, (18, "5000,900"), (16, "77"), (17, "501,502"), (15, "100,61,62"))))); // control buffs longer, attacks replaced

    private readonly PassiveSkillProxy _proxy;
    private readonly TroopData _troop;
    private readonly HeroData _infantry;
    private readonly HeroData _cavalry;

    public PassiveSkillTests()
    {
        _proxy = _game.Get<PassiveSkillProxy>();
        _troop = _game.Get<TroopsProxy>().Manager.AddTroop(false, 900, 1, "", 1);
        _infantry = Join(1001, 2001);
        _cavalry = Join(1002, 2002);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void AttributesAreTheBasePlusWhatTheTroopsSkillsGive()
    {
        _proxy.AddPassiveSkill(_troop, _infantry, [1, 2, 3, 4]);
        SoldierData spearman = Soldier(2001);
        SoldierData rider = Soldier(2002);

        _proxy.EnableHeroPassiveProperties(_troop, new Dictionary<int, int> { [1002] = 350 });
        _proxy.AddPassiveProperties(_troop, spearman);
        _proxy.AddPassiveProperties(_troop, rider);

        Assert.Equal(((fix)1500, (fix)110, (fix)3, (fix)1500), Strength(_infantry));
        Assert.Equal(((fix)1500, (fix)110, fix.Zero, (fix)350), Strength(_cavalry));
        Assert.Equal(((fix)1500, (fix)110, (fix)7, (fix)1500), Strength(spearman));
        Assert.Equal(((fix)1500, (fix)110, fix.Zero, (fix)1500), Strength(rider));
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void SomeSkillsGoByTheFirstAndSomeByTheLast()
    {
        _proxy.AddPassiveSkill(_troop, _infantry, [5, 6]);
        PassiveSkillManager manager = _proxy.Manager;
        SoldierData spearman = Soldier(2001);
        spearman.Group = _troop;
        spearman.Leader = _infantry;

        Assert.Equal((fix)15, manager.GetBuffLifeTime(_infantry, 5, 10));
        Assert.Equal((fix)10, manager.GetBuffLifeTime(_infantry, 4, 10));
        Assert.Equal((77, 502, 9), (manager.GetEnhancedAttack(_infantry, 1), manager.GetEnhancedSkill(_infantry, 9, 2), manager.GetEnhancedSkill(_infantry, 9, 3)));
        Assert.Equal((61, 8), (manager.GetEnhancedSoldierAttack(spearman, 8), manager.GetEnhancedSoldierAttack(Soldier(2002), 8)));
        Assert.Equal(fix.One / 10, manager.GetHeroToDecDamage(spearman));

        _proxy.RemoveHero(_infantry);
        _proxy.RemoveTroop(_troop);
        Assert.Equal((1, 8), (manager.GetEnhancedAttack(_infantry, 1), manager.GetEnhancedSoldierAttack(spearman, 8)));
        Assert.Null(manager.GetPassiveProperties(_troop, _infantry, false));
    }

    [Fact]
    public void PartsWithTheWrongNumberOfValuesAreAbsent()
    {
        var skill = new PassiveSkillData(new(Skill(9, (1, "2"), (9, "1000,5000,1001000,1000"), (10, "1,2"), (12, "2000,1000,3000,0,0"), (11, "1,2,3")).Split('|')));

        Assert.Equal((1001, 1, (fix)5), (skill.Buff![0].Id, skill.Buff[0].Level, skill.Buff[0].Interval));
        Assert.False(skill.Recruit!.Repeat);
        Assert.Null(skill.RandomBuff);
        Assert.Null(skill.Aura);
        Assert.Equal("Error 被动技能: 9配置错误，没有指定加属性条件值， 加属条件：2", Assert.Single(_game.Complaints));
    }

    private HeroData Join(int serialNumber, int soldier)
    {
        HeroData hero = _game.Get<RoleProxy>().AddHero(serialNumber, false, 0, 1, 1, soldier, 0, 1, null, false, 0)!;
        hero.Group = _troop;
        hero.BaseAttribute.MaxHp = 1000;
        hero.BaseAttribute.Damage = 100;
        _troop.AddHero(hero);
        return hero;
    }

    private SoldierData Soldier(int serialNumber)
    {
        SoldierData soldier = _game.Get<RoleProxy>().AddSoldier(serialNumber, false, 0, fix3.zero, 0, 1)!;
        soldier.BaseAttribute.MaxHp = 1000;
        soldier.BaseAttribute.Damage = 100;
        return soldier;
    }

    private static (fix, fix, fix, fix) Strength(RoleData role) => (role.Attribute.MaxHp, role.Attribute.Damage, role.Attribute.Armor, role.Hp);

    private static string Skill(int id, params (int Column, string Cell)[] cells)
    {
        string[] row = Enumerable.Repeat("", PassiveSkillData.Columns).ToArray();
        row[0] = id.ToString();
        foreach ((int column, string cell) in cells)
            row[column] = cell;
        return string.Join('|', row);
    }
}
