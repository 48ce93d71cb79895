using CSCommon.PassiveImpact.Data;
using CSCommon.Prop.Data;
using CSCommon.Rogue;
using CSCommon.Rogue.Effects;
using CSCommon.Skill;
using Ombrel.Simulation.Tests.Skill;

namespace Ombrel.Simulation.Tests.Modes;

public class RogueTests
{
    private const int Buff = 800;

    [Fact]
    public void AnAbilityStacksUpToItsLimitAndReachesHeroesWhoComeLater()
    {
        using var field = new FightField("", [Buffs, .. Ability(1, "ReduceHp", "0.1", limit: 3, buffs: "800,1", children: "2")]);
        TroopData troop = field.Troop(1, 20, 2);
        TroopData enemy = field.Troop(2, 40, 1);
        RogueAbilityContainer container = troop.Heroes[0].RogueAbilityContainer;
        Learn(field.Game, troop.Heroes[0], 2);
        Learn(field.Game, troop.Heroes[0], 5);

        RogueAbility ability = container.RogueAbilities[0];
        Assert.Equal(3, ability.StackCount);
        Assert.False(ability.TryAddStack(1));
        Assert.Equal([1, 2], container.RogueAbilities.Select(known => known.Def.Id));
        Assert.Equal(3, BuffsOf(field.Game, troop.Soldiers[0]));
        Assert.Equal(0, BuffsOf(field.Game, enemy.Soldiers[0]));

        // Each unit has an effect of its own, and each effect hears of every unit.
        Assert.Equal(3, ability.RogueEffects.Count);
        Assert.Equal(100 * 0.8 * 0.9 * 0.9 * 0.9, (double)troop.Soldiers[0].Hp, 0.001);

        SoldierData recruit = field.Troops.AddSoldier(troop, 0, 9101, 1, troop.Position, fix.Zero)!;
        HeroData newcomer = field.Troops.AddHero(troop, 9001, 0, 1, 1, 1, 9101, 1, 0, null, 0, null, null)!;
        Assert.Equal((0, 3), (BuffsOf(field.Game, recruit), BuffsOf(field.Game, newcomer)));
        container.RemoveDayAbilities();
        Assert.Empty(container.RogueAbilities);
        Assert.Equal(3, BuffsOf(field.Game, newcomer));
    }

    /// <summary>A skill of an ability sits in the slot of the normal attack.</summary>
    [Fact]
    public void AnAbilityTakesASkillAway()
    {
        using var field = new FightField(SkillRow.Attack(200, (1, "0")),
            ("RogueAbilityDefCategory", "1|0|0||0|0|0|1|5,9001||||200||0||1\n2|0|0||0|0|0|1|5,9001||||-200||0||1"));
        HeroData hero = field.Troop(1, 20, 0).Heroes[0];
        field.Skills.AddHeroAttack(hero, FightField.HeroAttack, true);
        Learn(field.Game, hero, 1);
        Assert.Equal([FightField.HeroAttack, 200], field.Skills.GetSkills(hero).Select(skill => skill.Id));
        hero.RogueAbilityContainer.AddAbility(field.Game.Get<RogueProxy>().GetAbility(2)!, 1, 0, false);
        Assert.Equal([FightField.HeroAttack], field.Skills.GetSkills(hero).Select(skill => skill.Id));
    }

    [Theory]
    [InlineData("", 4)]
    [InlineData("2,5,7", 1)]
    [InlineData("2,9;5,9101", 3)]
    [InlineData("3,1;4,1;6,9101;0", 0)]
    public void RulesNameTheUnitsThatAnAbilityReaches(string rules, int reached)
    {
        using var field = new FightField("", ("RogueAbilityDefCategory", $"1|0|0||0|0|0|1|{rules}||||0||0||1"));
        TroopData troop = field.Troop(1, 20, 3);
        field.Troop(2, 40, 3);
        var tags = new TagData([7]);
        troop.Heroes[0].SetRogueTags(tags);
        var ability = new RogueAbility(troop.Heroes[0].RogueAbilityContainer, field.Game.Get<RogueProxy>().GetAbility(1)!);
        List<RoleData> targets = [];
        ability.GetTargets(targets, false);
        Assert.Equal(reached, targets.Count);
    }

    // Stacks of a first application and of a second; hit points of 100 or anger of 80 left.
    [Theory]
    [InlineData("ReduceHp", "0.1", 2, 0, 80, 80)]
    [InlineData("ReduceHp", "0.1", 2, 1, 72, 80)]
    [InlineData("ReduceHp", "2", 1, 0, 1, 80)]
    [InlineData("ChangeCurrentAnger", "-2", 1, 0, 100, 0)]
    [InlineData("ChangeCurrentAnger", "0.5", 1, 0, 100, 100)]
    [InlineData("SlowPlay", "0.5;60,3;47,50", 1, 1, 100, 80)]
    public void EffectsChangeTheHeroAtOnce(string type, string args, int first, int second, int hp, int anger)
    {
        using var field = new FightField("", Ability(1, type, args, limit: 9, rules: "5,9001"));
        HeroData hero = field.Troop(1, 20, 0).Heroes[0];
        hero.MaxAnger = 100;
        hero.Anger = 80;
        Learn(field.Game, hero, first);
        if (second > 0)
            Learn(field.Game, hero, second);
        Assert.Equal(hp, (double)hero.Hp, 0.001);
        Assert.Equal(anger, (double)hero.Anger, 0.001);
        if (type == "SlowPlay")
            Assert.Equal(150, (double)hero.Attribute.MaxHp, 0.001);
    }

    // The target stands 5 away and has no buff.
    [Theory]
    [InlineData("AddDamageByDistance", "100;0;1000;0;0", 0.5)]
    [InlineData("AddDamageByDistance", "100;0;1000;1;0", 0)]
    [InlineData("AddDamageByDistance", "100;0;1000;1;1", 0.5)]
    [InlineData("AddDamageByDistance", "100;500;200;0;0", 0.5)]
    [InlineData("ChangeDamageByCheckBuff", "500;;300", 0)]
    [InlineData("ChangeDamageByTargetTags", "250;;-7", 0.25)]
    [InlineData("ChangeDamageByTargetTags", "250;5;", 0)]
    public void EffectsRaiseTheDamageOfAFight(string type, string args, double increase)
    {
        using var field = new BulletField(tables: Ability(1, type, args, rules: "5,9001"));
        Learn(field.Game, field.Hero, 1);
        field.Shoot();
        Assert.True(field.Game.Get<CSCommon.Fight.FightProxy>().FindFightBase(field.Hero, out List<FightBase>? fights));
        Assert.Equal(increase, (double)fights[0].IncDamage, 0.001);
    }

    [Fact]
    public void BulletsGrowWithTheStacksAndForgetAnEffectThatEnded()
    {
        using var field = new BulletField(tables: Ability(1, "ChangeRogueAttributeEffect", "2002,0.5", limit: 9, rules: "5,9001"));
        double Shoot()
        {
            field.Shoot();
            field.Step();
            return (double)field.Shot[^1].IncDamage;
        }
        double plain = Shoot();
        Learn(field.Game, field.Hero, 2);
        Assert.Equal(plain + 1, Shoot(), 1e-6);
        Learn(field.Game, field.Hero, 1);
        Assert.Equal(plain + 1.5, Shoot(), 1e-6);
        field.Hero.RogueAbilityContainer.Clear();
        Assert.Equal(plain, Shoot(), 1e-6);
    }

    [Theory]
    [InlineData("4001,0.1;300", "CdDecMul", 0.2)]
    [InlineData("4001,0.1;301", "CdDecMul", 0)]
    [InlineData("4011,0.6", "TargetCountAdd", 1)]
    [InlineData("4013,0.25", "AngleIncMul", 0.5)]
    [InlineData("4007,3", "AttackAnimTimesIncMul", 3)]
    [InlineData("4012", "IncSummonCount", 0)]
    [InlineData("5001,1", "ExtraNormalAtkCastTimes", 2)]
    public void AnAttributeOfSkillOrHeroRisesWithTheStacks(string args, string name, double expected)
    {
        using var field = new BulletField(tables: Ability(1, "ChangeRogueAttributeEffect", args, limit: 9, rules: "5,9001"));
        SkillData skill = field.Game.Get<CSCommon.Skill.SkillProxy>().Manager.GetSkillConfig(BulletField.Attack)!;
        Learn(field.Game, field.Hero, 2);
        field.Game.Facade.RogueHooks.OnPassiveUseSkill?.Invoke(field.Hero, skill);
        object owner = name.StartsWith("Extra") ? field.Hero : skill;
        object value = owner.GetType().GetProperty(name)!.GetValue(owner)!;
        Assert.Equal(expected, value is fix number ? (double)number : Convert.ToDouble(value), 1e-6);
    }

    // The passive effect has the values 7 and 3 and the type 3.
    [Theory]
    [InlineData("0,=5;700", 3, 7, 8)]
    [InlineData("12,%0.5;700", 12, 7, 7.5)]
    [InlineData("0,2;700", 3, 7, 8)]
    [InlineData("0,2,2;700", 3, 7, 3)]
    [InlineData("0,2;-700", 3, 7, 3)]
    public void PassiveEffectsTakeOtherValues(string args, int type, double first, double second)
    {
        using var field = new FightField("", [.. Ability(1, "ChangePassiveImpactParams", args, limit: 9, rules: "5,9001"), Passive]);
        PassiveImpactData impact = RegisterPassive(field, out HeroData hero);
        Learn(field.Game, hero, 1);
        Learn(field.Game, hero, 1);
        PassiveImpactData.ImpactInfo changed = impact.ImpactList![0];
        Assert.Equal(type, (int)changed.Type);
        Assert.Equal([first, second], changed.Value!.Select(value => Math.Round((double)value, 4)));
    }

    [Theory]
    [InlineData("2000;700", 3998)]
    [InlineData("10;700", 18)]
    [InlineData("1000,0.5;-700", 0)]
    public void PassiveEffectsGetLikelierWithEachStack(string args, int chance)
    {
        using var field = new FightField("", [.. Ability(1, "ChangePassiveImpactProb", args, limit: 9, rules: "5,9001"), Passive]);
        PassiveImpactData impact = RegisterPassive(field, out HeroData hero);
        Learn(field.Game, hero, 1);
        Learn(field.Game, hero, 1);
        Assert.Equal(chance, impact.ProbabilityAdd);
    }

    [Fact]
    public void AWoundedHeroIsLuckierForAsLongAsItIsWounded()
    {
        using var field = new FightField("", [.. Ability(1, "SetPassiveImpactProbByHpLoss", "10000,700", rules: "5,9001"), Passive]);
        PassiveImpactData impact = RegisterPassive(field, out HeroData hero);
        Learn(field.Game, hero, 1);
        hero.Hp = 50;
        Step(field.Game, 2);
        Assert.Equal(5000, impact.ProbabilityAddPerFrame);
        hero.RogueAbilityContainer.Clear();
        Step(field.Game, 1);
        Assert.Equal(0, impact.ProbabilityAddPerFrame);
    }

    /// <summary>The player's main hero learns what a skill grants, whoever casts it; in other battles nobody does.</summary>
    [Theory]
    [InlineData("tower-defence", true, true)]
    [InlineData("tower-defence", false, true)]
    [InlineData("hunt", false, false)]
    public void SkillsGrantAbilitiesInTowerDefence(string sample, bool byMonster, bool learns)
    {
        using var game = new TestGame(
            ("Skill", SkillRow.Attack(9900, (1, "0"), (5, "0"), (8, "255"), (15, "900000"), (77, "900"))),
            ("RogueAbilityDefCategory", "900|0|0||0|0|0|1|||||0||0||1"));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample(sample));
        TroopData mine = game.Get<TroopsProxy>().Manager.MyTroop!;
        var hero = (HeroData)mine.MainLeader!;
        MonsterGroupData? foe = null;
        for (int i = 0; i < 100 && foe == null; i++)
        {
            driver.Play(10);
            foe = game.Get<WildMonsterProxy>().Manager.Groups.Find(group => group.MainLeader is { IsDead: false } && group.Camp != mine.Camp);
        }
        foe!.Position = foe.MainLeader!.Position = hero.Position;
        game.Get<FightProxy>().StartFight(byMonster ? foe.MainLeader : hero, game.Get<SkillProxy>().Manager.GetSkillConfig(9900), false, null);
        Assert.Equal(learns, hero.RogueAbilityContainer.RogueAbilities.Any(known => known.Def.Id == 900));
    }

    /// <summary>The pets learn the ability as well.</summary>
    [Fact]
    public void PetsThatAnAbilityOfTheWholeCampCallsCallNoMore()
    {
        using var game = new TestGame(
            ("RogueAbilityDefCategory", "900|0|0|x|1|1|1|1|||||0|901|0||0"),
            ("CustomAbilityDefCategory", "901|SpawnUnitsByCoinProduce|111;20;0.5;0.5"),
            ("TowerDefenceItemDef", "501|8|2|102|||0||0|0|1|0"));
        CsPworldEnterRes response = BattleDriver.Sample("tower-defence");
        response.PworldRoom.RoomInfo.Rooms[0].Skills.Add(new CsPworldRoomSkill { SkillId = 900, Count = 1, Day = 1, Effect = 1 });
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        driver.Play(5);
        RoleManager units = game.Get<RoleProxy>().Manager;
        List<RoleData> pets = [];
        foreach (RoleData unit in units.RoleDic.Values)
        {
            if (unit.Group is MonsterGroupData { GroupConfigId: 111 })
                pets.Add(unit);
        }
        Assert.NotEmpty(pets);
        Assert.All(pets, pet => Assert.DoesNotContain(units.GetRole(pet.SummonerId), pets));
    }

    /// <summary>The own hero is the one that came last, whoever of the army brings the ability. The other player's army has its own.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(0, true)]
    [InlineData(2, true)]
    public void AnAbilityForTheOwnHeroGoesToTheLastOne(int bringer, bool withPeer)
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("season");
        if (withPeer)
        {
            CsPworldPlayer peer = response.Players[0].Clone();
            peer.Uin++;
            response.Players.Add(peer);
        }
        response.Players[0].Info.Formation[0].FormationItems.OrderBy(item => item.Key).ElementAt(bringer).Value.Hero.Hero.Rogues.Add(101);
        game.Get<StageProxy>().MsgPWorldEnterRes(response);
        game.Get<StageProxy>().EnterStage();
        Assert.Equal(withPeer, game.Get<StageProxy>().IsShared);
        List<HeroData> heroes = game.Get<TroopsProxy>().Manager.MyTroop!.Heroes;
        Assert.Equal(
            Enumerable.Range(0, 3).Select(hero => hero >= bringer),
            heroes.Select(hero => (game.Get<BuffProxy>().Manager.GetBuff(hero.Id) ?? []).Any(buff => buff.Id == 1008)));
    }

    // Where the tower's hero stands from the unit; whether it has the buff then, and whether the unit has.
    [Theory]
    [InlineData("FireSupport", "10,800,1", 10, true, false)]
    [InlineData("FireSupport", "10,800,1", 11, false, false)]
    [InlineData("Synergy", "800,1", 0, false, true)]
    [InlineData("Synergy", "800,1", 30, false, false)]
    [InlineData("GroupTactic", "800,1", 30, false, true)]
    [InlineData("GroupTactic", "800,1", 1, false, false)]
    [InlineData("LoneWolf", "800,1", 30, false, false)]
    [InlineData("IdleMaster", "0.15,800,1", 30, true, false)]
    public void PlacesOfTowersGrantABuff(string type, string args, int distance, bool towerHasIt, bool unitHasIt)
    {
        using var field = new FightField("", [Buffs, .. Ability(1, type, args, rules: "5,9001")]);
        TroopData troop = field.Troop(1, 20, 0);
        TroopData tower = field.Troop(3, 20 + distance, 0);
        tower.Camp = troop.Camp;
        troop.ChildTroopData.Add(tower);
        tower.Position = tower.Heroes[0].Position = troop.Heroes[0].Position + new fix3(distance, 0, 0);
        HeroData hero = troop.Heroes[0];
        hero.RogueAbilityContainer.AddAbility(field.Game.Get<RogueProxy>().GetAbility(1)!, 1, 0, false);
        tower.Heroes[0].RogueAbilityContainer.Clear();
        Step(field.Game, 2);
        Assert.Equal(towerHasIt, BuffsOf(field.Game, tower.Heroes[0]) > 0);
        Assert.Equal(unitHasIt, BuffsOf(field.Game, hero) > 0);

        hero.Position += new fix3(-40, 0, 0);
        Step(field.Game, 1);
        Assert.Equal(type == "GroupTactic", BuffsOf(field.Game, hero) > 0);
        Assert.Equal(0, BuffsOf(field.Game, tower.Heroes[0]));
    }

    [Fact]
    public void AHeroWithATasteForBloodGetsMoreCoinsFromNearby()
    {
        using var field = new FightField("", Ability(1, "TasteBlood", "5,1.5", rules: "5,9001"));
        TroopData troop = field.Troop(1, 20, 0);
        TroopData enemy = field.Troop(2, 25, 0);
        Learn(field.Game, troop.Heroes[0], 1);
        int Coins(double distance)
        {
            enemy.Position = troop.Position + TroopField.At(distance, 0);
            var prop = new PropData(new DropData(new(("20001" + new string('|', 22)).Split('|')))) { Count = 3 };
            field.Game.Get<RogueProxy>().OnDropProp(troop, enemy, prop);
            return prop.Count;
        }
        Assert.Equal((4, 3), (Coins(5), Coins(5.1)));
    }

    [Fact]
    public void ARoomGivesItsOwnerBuffsAndAbilities()
    {
        using var field = new FightField("", Ability(1, "ReduceHp", "0", limit: 5, rules: "5,9001"));
        HeroData hero = field.Troop(1, 20, 0).Heroes[0];
        RogueProxy rogue = field.Game.Get<RogueProxy>();
        rogue.OnEnterRoom(
            new CsPworldRoomOne
            {
                Uin = 1,
                Buffs = { new CsPworldRoomBuff { BuffId = (int)Properties.Property.IncDamage, Val = 500 } },
                Skills = { new CsPworldRoomSkill { SkillId = 1, Count = 2, Day = 3, Effect = 1 }, new CsPworldRoomSkill { SkillId = 2, Count = 1 } },
            },
            5);
        Assert.Equal(0.05, (double)hero.Attribute.IncDamage, 1e-6);
        RogueAbility ability = Assert.Single(hero.RogueAbilityContainer.RogueAbilities);
        Assert.Equal((2, 2), (ability.StackCount, ability.DaysLearnt));

        rogue.AddAbility(42, 0, false, null);
        Assert.Contains(field.Game.Complaints, text => text.Contains("找不到配置RogueAbilityDef.42"));
    }

    [Fact]
    public void AFaultyArgumentTextMakesNoEffect()
    {
        using var field = new FightField();
        Assert.Null(CustomAbilityFactory.Create("AddDamageByDistance", "100;0"));
        Assert.Null(CustomAbilityFactory.Create("BountyHunter", ""));
        Assert.Null(CustomAbilityFactory.Create("PlannedEconomy", "1"));
        Assert.Equal(2, field.Game.Complaints.Count(text => text.Contains("is no argument text")));
        Assert.IsType<FiscalStimulus>(CustomAbilityFactory.Create("FiscalStimulus", ""));

        // What may be missing may be empty as well.
        Assert.NotNull(CustomAbilityFactory.Create("ChangeFightElectricRing", "300;;1;;2;;;"));
        Assert.NotNull(CustomAbilityFactory.Create("ChangeFightRotatingBlade", "300;;0.5;;;;;"));
    }

    [Fact]
    public void ABattleThatEndedLeavesNoListeners()
    {
        using var field = new FightField("", Ability(1, "AddDamageByDistance", "100;0;1000;0;0"));
        Learn(field.Game, field.Troop(1, 20, 0).Heroes[0], 1);
        field.Game.Facade.ClearProxy();
        Assert.Null(field.Game.Facade.RogueHooks.OnRoleAddedToMap);
        Assert.Null(field.Game.Facade.RogueHooks.OnAfterPrepareDamage);
    }

    private static (string, string) Buffs => ("Buff", BuffRow.Of(Buff, 99000, (11, "9"), (40, "1")));

    private static (string, string) Passive => ("PassiveImpact", "700|1||1|0|||100|1|3000,7000,3000");

    private static (string Table, string Rows)[] Ability(
        int id, string type, string args, int limit = 1, string rules = "", string buffs = "", string children = "") =>
    [
        ("RogueAbilityDefCategory", $"{id}|0|0||0|0|0|{limit}|{rules}|||{buffs}|0|{id}|0|{children}|0\n2|0|0||0|0|0|1|6||||0||0||0"),
        ("CustomAbilityDefCategory", $"{id}|{type}|{args}"),
    ];

    private static void Learn(TestGame game, HeroData hero, int stacks) =>
        hero.RogueAbilityContainer.AddAbility(game.Get<RogueProxy>().GetAbility(1)!, stacks, 0, false);

    private static void Step(TestGame game, int frames)
    {
        for (int i = 0; i < frames; i++)
            game.Get<RogueProxy>().EnterFrame(Frame.LogicFrame.FrameIntervalF, new CsFrame());
    }

    private static int BuffsOf(TestGame game, RoleData role) =>
        game.Get<BuffProxy>().Manager.GetBuff(role.Id)?.Count(buff => buff.Id == Buff) ?? 0;

    private static PassiveImpactData RegisterPassive(FightField field, out HeroData hero)
    {
        TroopData troop = field.Troop(1, 20, 0);
        hero = troop.Heroes[0];
        PassiveImpactManager manager = field.Game.Get<PassiveImpactProxy>().Manager;
        manager.AddPassiveImpact(troop, hero, [700], null, null);
        return manager.GetPassiveImpact(troop)!.Values[0][0];
    }
}
