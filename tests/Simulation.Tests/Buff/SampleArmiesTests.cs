using CSCommon.Bullet.Data;
using CSCommon.HeroSkill;
using CSCommon.Skill;

namespace Ombrel.Simulation.Tests.Buff;

/// <summary>The sample heroes fight each other with all that the sample tables give them.</summary>
public class SampleArmiesTests
{
    private const int Frames = 900;

    [Fact]
    public void HeroesFightInTheirOwnWaysAndTheSameWayAgain()
    {
        var ways = new HashSet<Enum>();
        (List<string> states, HashSet<int> buffs, List<string> complaints) = Play(ways);

        Assert.Empty(complaints);
        // Aldric taunts and guards, Brenna burns, Corin slows, Dagna curses, Emeric hardens, Fenja rages.
        Assert.Empty(new[] { 1014, 1007, 1001, 1005, 1009, 1006, 1003 }.Except(buffs));

        // Whole troops fold, and pets are sacrificed, only where there are such troops and pets.
        Assert.Empty(Enum.GetValues<SkillData.FightEnum>().Cast<Enum>().Concat(Enum.GetValues<BulletData.TrajectoryEnum>().Cast<Enum>())
            .Except(ways).Except([SkillData.FightEnum.CombineSoldier, SkillData.FightEnum.SacrificePets]));

        List<string> again = Play([]).States;
        for (int i = 0; i < states.Count; i++)
            Assert.True(states[i] == again[i], $"Frame {i}:\n{states[i]}\n{again[i]}");
    }

    private static (List<string> States, HashSet<int> Buffs, List<string> Complaints) Play(HashSet<Enum> ways)
    {
        using var game = new TestGame();
        game.Facade.LogicFrame.SetRandomSeed(5);
        game.Get<MapProxy>().Manager.SetCurrentMapData(
            new MapData(new(["1", "m", "60000,40000", "1000", "", "0,0", "0", "0", "", "10000,10000", "", "", "", ""]), null));
        game.Get<GroupAdapterProxy>().UpdateMapSize(new fix2(60, 40));
        game.Get<GameStateProxy>().IsFinished = false;
        game.Facade.AddEventListener(MEventType.Fight, args => ways.Add(args.GetData<FightBase>().Skill.FightType), 0);
        game.Facade.AddEventListener(MEventType.AddSkillBullet, args => ways.Add(args.GetData<BulletData>().Trajectory), 0);
        TroopData[] troops = [Army(game, 101, 24, 1001, 1003, 1005), Army(game, 102, 34, 1002, 1004, 1006)];

        var states = new List<string>();
        var seen = new HashSet<int>();
        BuffManager buffs = game.Get<BuffProxy>().Manager;
        for (int i = 0; i < Frames; i++)
        {
            game.Get<StageProxy>().Time += LogicFrame.FrameIntervalF;
            game.Step();
            states.Add(game.Facade.LogicFrame.CallRandomTimes + " " + string.Join(' ', troops.SelectMany(troop => troop.GetAllRoles())
                .Select(role => $"{role.Id}:{role.Position.x.RawValue},{role.Position.z.RawValue},{role.Hp.RawValue}")));
            foreach (List<BuffData> list in buffs.BuffDic.Values)
                seen.UnionWith(list.Select(buff => buff.Id));
        }
        return (states, seen, game.Complaints);
    }

    private static TroopData Army(TestGame game, uint id, int x, params int[] heroes)
    {
        TroopsProxy troops = game.Get<TroopsProxy>();
        int attributes = game.Get<RoleProxy>().Manager.SaveCsAttribute(
        [
            new CsAttrAtom { Id = (int)Properties.Property.MaxHp, Value = 4000 },
            new CsAttrAtom { Id = (int)Properties.Property.Damage, Value = 60 },
            new CsAttrAtom { Id = (int)Properties.Property.CriticalChange, Value = 3000 },
        ]);
        TroopData troop = troops.AddTroop(false, id, "", null, null, (int)id, new fix3(x, 0, 20), fix.Zero);
        for (int i = 0; i < heroes.Length; i++)
            troops.AddHero(troop, heroes[i], attributes, 1, 1, i, heroes[i] + 1000 - (heroes[i] == 1006 ? 5 : 0), 1, attributes, null, 0, null, null);
        foreach (HeroData hero in troop.Heroes)
        {
            hero.DefaultSkillConfig = [hero.SerialNumber * 100 + 1, (hero.SerialNumber + 10) * 100 + 1];
            game.Get<HeroSkillProxy>().SetHeroSkill(hero, 2, null, false);
            game.Get<PassiveSkillProxy>().AddPassiveSkill(troop, hero, hero.PassiveSkillId);
        }
        game.Get<PassiveSkillProxy>().EnableHeroPassiveProperties(troop, null);
        for (int i = 0; i < heroes.Length; i++)
        {
            HeroData hero = troop.Heroes[i];
            game.Get<SkillProxy>().AddHeroAttack(hero, 0, false);
            game.Get<SkillProxy>().AddHeroSkill(troop, hero, i + 1, hero.SkillId, true);
            game.Get<SkillProxy>().AddHeroNormalSkill(hero, Assert.Single(hero.NormalSkillId));
            for (int k = 0; k < 6; k++)
                troops.AddSoldier(troop, attributes, hero.Mercenary!.SoldierType, 1, troop.Position, fix.Zero);
        }
        game.Get<GroupAdapterProxy>().SyncPositionAndRotation(troop);
        return troop;
    }
}
