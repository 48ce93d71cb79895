using CSCommon.Building;
using CSCommon.Prop;
using CSCommon.Rogue;
using CSCommon.Skill;
using CSCommon.TowerDefenceRoom;

namespace Ombrel.Simulation.Tests.Modes;

/// <summary>The sample night: an archer on slot 1, a tower on 2, a rider on 3, a lent hero on 4, the main building on 5.</summary>
public sealed class TowerDefenceBuildTests : IDisposable
{
    private const int Archer = 1;
    private const int Tower = 2;
    private const int Rider = 3;
    private const int Lent = 4;

    private readonly TestGame _game = new(
        ("TowerDefenceItemDef", "1099|4|3|0||9000|400|4|4|0|0|1442"),
        ("TowerDefenceLevelDef", "50101|501|1|0|5000|||Monster/wolf|2000,-1000||0|0|0|\n109901|1099|1|0|4000|||||||0|0|"),
        ("RogueAbilityDefCategory", "106|0|0|x|1|1|1|1|1|1|||0|206|0||1\n107|0|0|x|1|1|1|5|1|1|||0||0||1\n108|0|0|x|1|1|1|1||||1008,1|0||0||1"),
        ("TowerDefenceDef", "9|600000|1005|12|12|16|300000|0|0|||1|108|0|10000|1"),
        ("TowerDefenceTempHeroDef", "1|"),
        ("TowerDefenceStageDef", "9|1|1|1|10|0|\n3|1|1|1|0|0|\n3|2|1|1|0|0|\n3|3|1|1|0|0|"),
        ("CustomAbilityDefCategory", "206|AddRogueByAllyTag|3,4;107"));
    private readonly HeardScripts _scripts = new();

    public void Dispose() => _game.Dispose();

    private BattleDriver Enter(Action<CsPworldRoomOne>? change = null, CsPworldType kind = CsPworldType.PworldtypeNewPve, int stage = 1)
    {
        HostLuaBridge.Functions = _scripts;
        CsPworldEnterRes response = BattleDriver.Sample("tower-defence");
        response.Req.Type = kind;
        response.Req.DefId = stage;
        change?.Invoke(response.PworldRoom.RoomInfo.Rooms[0]);
        var driver = new BattleDriver(_game.Facade);
        driver.Enter(response);
        driver.Play(2);
        return driver;
    }

    private static CsPworldBuildOne On(CsPworldRoomOne room, int slot) => room.Builds.Single(build => build.SlotId == slot);

    private RoleData Unit(int slotId) => _game.Get<BuildingProxy>().GetSlotOccupyRole(slotId)!;

    [Fact]
    public void ALentHeroHasTheAttributesOfTheLeaderAndNoSkillOfItsOwn()
    {
        Enter();
        var lent = (HeroData)Unit(Lent);
        Assert.Equal((1004, 5000, -1, 1), (lent.SerialNumber, lent.MaxHpForLua, lent.IndexInTroop, lent.Level));
        Assert.Null(lent.SkillData);
        var archer = (HeroData)Unit(Archer);
        Assert.Equal((1003, 4000, 2), (archer.SerialNumber, archer.MaxHpForLua, archer.IndexInTroop));
        Assert.NotNull(archer.SkillData);
        // The one soldier that the room tells of.
        Assert.Single(((TroopData)archer.Group!).Soldiers);
        Assert.Equal(fix.Zero, archer.Attribute.Armor);
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void ALentHeroFightsOnWhoeverUsesTheSkills()
    {
        Enter();
        SkillProxy skills = _game.Get<SkillProxy>();
        List<SkillData> attack = skills.GetSkills(Unit(Lent));
        Assert.Single(attack);
        foreach (bool isAutomatic in (bool[])[true, false])
            _game.Get<TowerDefenceProxy>().SetAutoSkill(_game.Get<TroopsProxy>().Manager.MyTroop!.Id, isAutomatic);
        Assert.Equal(attack, skills.GetSkills(Unit(Lent)));
    }

    /// <summary>
    /// A fallen troop stays for three seconds. The scripts may place heroes as soon as the day begins.
    /// </summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(60, true)]
    [InlineData(60, false)]
    public void WhoFellByNightIsBackByDay(int framesBeforeDawn, bool isWon)
    {
        BattleDriver driver = Enter(stage: 3);
        TroopsManager troops = _game.Get<TroopsProxy>().Manager;
        TowerDefenceProxy mode = _game.Get<TowerDefenceProxy>();
        GroupData? followed = null;
        _game.Facade.AddEventListener(
            MEventType.SetCameraFollowState, args => followed = args.GetData<MEventType.CameraFollowStateClass>().Target, 0);
        HashSet<TroopData> placed = [.. troops.MyTroop!.ChildTroopData];
        RoleData fallen = troops.MyTroop.MainLeader!;
        _game.Kill(troops.MyTroop);
        driver.Play(framesBeforeDawn);
        mode.RoundGameOver(isWon);
        if (!isWon)
            mode.ReviveResetRound();
        TroopData mine = troops.MyTroop!;
        Assert.False(mine.IsDead);
        Assert.Equal(placed, mine.ChildTroopData.ToHashSet());
        Assert.Same(mine, followed);
        Assert.Equal((2, 2), (mine.Soldiers.Count, ((HeroData)mine.MainLeader!).RogueAbilityContainer.RogueAbilities.Count));
        Assert.Empty(_game.Get<SkillProxy>().GetSkills(fallen));
        driver.Play(50);
        Assert.Equal(placed.Append(mine).ToHashSet(), troops.Troops.ToHashSet());
        Assert.Empty(_game.Complaints);
    }

    /// <summary>Heroes wear no armour here. An ability that lends some before it is taken off asks for none back.</summary>
    [Fact]
    public void TheEndOfABuffLeavesPlacedHeroesWithoutArmorNotWithLess()
    {
        Enter(stage: 9);
        List<BuffData> buffs = _game.Get<BuffProxy>().Manager.GetBuff(Unit(Archer).Id)!;
        Assert.Contains(buffs, buff => buff.Id == 1008);
        foreach (HeroData hero in _game.Get<TroopsProxy>().Manager.Troops.SelectMany(troop => troop.Heroes))
        {
            _game.Get<BuffProxy>().RemoveBuff(hero, 1008);
            Assert.Equal(fix.Zero, hero.Attribute.Armor);
        }
    }

    /// <summary>The archer and the lent hero have a tag each. Nightfall itself comes before the ability.</summary>
    [Fact]
    public void WhoHearsOfNightfallLearnsForEveryTagOfHisBuildings()
    {
        Enter(room => room.Skills.Add(new CsPworldRoomSkill { SkillId = 106, Count = 1, Day = 1, Effect = 1 }));
        var hero = (HeroData)_game.Get<TroopsProxy>().Manager.MyTroop!.MainLeader!;
        Assert.DoesNotContain(hero.RogueAbilityContainer.RogueAbilities, known => known.Def.Id == 107);
        _game.Facade.RogueHooks.OnDayToNight!();
        Assert.Equal(2, hero.RogueAbilityContainer.RogueAbilities.Single(known => known.Def.Id == 107).StackCount);
    }

    /// <summary>A lightning doesn't begin without a target.</summary>
    [Fact]
    public void AMonsterWhoseLastSkillFindsNobodyDies()
    {
        BattleDriver driver = Enter();
        int camp = _game.Get<TroopsProxy>().Manager.MyTroop!.Camp;
        RoleData? monster = null;
        for (int i = 0; i < 300 && monster == null; i++)
        {
            driver.Play(1);
            monster = _game.Get<WildMonsterProxy>().Manager.Groups.Find(group => group.Camp != camp && group.MainLeader is { IsDead: false })?.MainLeader;
        }
        monster!.Position = new fix3(1.5f, 0, 1.5f);
        SkillData skill = SkillRow.Record(SkillRow.Attack(200, (1, "0"), (3, "4"), (5, "1"), (6, "0"), (7, "0,0"), (15, "1000"), (29, "2000,500,900"), (33, "1")));
        FightProxy fights = _game.Get<FightProxy>();
        fights.StartDeathSkill(monster, skill);
        fights.Calculator.TakeDamage(FightCalculator.TakeDamageParams.CreateDamage(monster, monster.MaxHp, null));
        driver.Play(2);
        Assert.False(monster.DisableDeath);
        Assert.NotEqual(fix.Zero, monster.DeathTime);
    }

    [Fact]
    public void AHeroThatNoTableKnowsLeavesItsSlotFree()
    {
        Enter(room => On(room, Lent).CheckId = 1099);
        Assert.False(_game.Get<BuildingProxy>().GetBuildingSlotBySlotId(Lent)!.IsOccupied);
        Assert.All(_game.Get<TroopsProxy>().Manager.Troops, troop => Assert.NotEmpty(troop.Heroes));
        Assert.DoesNotContain(_game.Complaints, text => text.Contains("Exception"));
    }

    [Fact]
    public void WoundsLastAndTheRevivedGetHelp()
    {
        Enter(room =>
        {
            (On(room, Archer).Hp, On(room, Archer).MaxHp) = (300, 500);
            (On(room, Rider).Hp, On(room, Rider).MaxHp, On(room, Rider).State) = (300, 500, -1);
        });
        BuffManager buffs = _game.Get<BuffProxy>().Manager;
        bool IsHelped(int slot) => buffs.GetBuff(Unit(slot).Id)?.Any(buff => buff.Id == 1003) ?? false;
        Assert.Equal((300, 500, false), (Unit(Archer).HpForLua, Unit(Archer).MaxHpForLua, IsHelped(Archer)));
        Assert.Equal((300, true), (Unit(Rider).HpForLua, IsHelped(Rider)));
    }

    [Fact]
    public void ABuildingStandsInTheWayAndATrapDoesNot()
    {
        Enter(room => On(room, Rider).CheckId = 502);
        RoleData tower = Unit(Tower);
        Assert.Equal(new fix3(38, 0, 21), tower.Position);
        Assert.Equal("Monster/wolf", tower.Model.SkinName);
        bool IsFree(fix3 point) => _game.Facade.AStar.IsWalkable(new(point.x, point.z), false);
        Assert.Equal((false, true), (IsFree(tower.Position), IsFree(Unit(Rider).Position)));
        // Nor is the way free when the building falls: every client computes it so.
        tower.Hp = fix.Zero;
        _game.Get<BuildingProxy>().MonsterDie(tower);
        Assert.Equal((false, false), (_game.Get<BuildingProxy>().GetBuildingSlotBySlotId(Tower)!.IsOccupied, IsFree(tower.Position)));
    }

    /// <summary>A hero takes what he knows along: who is built in his place would have it twice.</summary>
    [Theory]
    [InlineData(Archer)]
    [InlineData(Tower)]
    public void WhatIsSoldLeavesItsSlot(int slotId)
    {
        Enter();
        BuildingProxy buildings = _game.Get<BuildingProxy>();
        var hero = Unit(slotId) as HeroData;
        hero?.RogueAbilityContainer.AddAbility(_game.Get<RogueProxy>().GetAbility(101)!, 1, 0, false);
        Assert.True(buildings.RemoveSlotStand(_game.Get<GameStateProxy>().Manager.Uin, slotId));
        Assert.False(buildings.GetBuildingSlotBySlotId(slotId)!.IsOccupied);
        Assert.Empty(hero?.RogueAbilityContainer.RogueAbilities ?? []);
    }

    /// <summary>The stage lends no heroes, and yet there is something to place.</summary>
    [Fact]
    public void OnlyTheOwnTroopChoosesASlot()
    {
        HostLuaBridge.Functions = _scripts;
        CsPworldEnterRes night = BattleDriver.Sample("shared-room");
        CsPworldRoomInfo room = night.PworldRoom.RoomInfo;
        for (int i = 0; i < room.Rooms.Count; i++)
            room.Rooms[i].Player = night.Players[i];
        room.Rooms[0].Builds.Remove(On(room.Rooms[0], Lent));
        _game.Get<TowerDefenceRoomProxy>().OnPworldRoomInfo(room);
        _game.Get<CSCommon.NewPvp.NewPvpProxy>().PrepareGameData(night.Uin, night.Req.DefId);
        var driver = new BattleDriver(_game.Facade);
        driver.Start();
        driver.Play(5);
        int chosen = 0;
        _game.Facade.AddEventListener(MEventType.UpdateSlotSelect, _ => chosen++, 0);
        fix3 slot = _game.Get<BuildingProxy>().GetBuildingSlotBySlotId(Lent)!.Position;
        TroopsManager troops = _game.Get<TroopsProxy>().Manager;
        Assert.Equal(0, ChosenBy(troops.GetTroopData(room.Rooms[1].Uin)!));
        Assert.Equal(1, ChosenBy(troops.MyTroop!));
        Assert.Equal([$"SetCardSelectUIActive {Lent} True "], _scripts.Heard.Where(call => call.StartsWith("SetCardSelectUIActive")));

        int ChosenBy(TroopData troop)
        {
            troop.Position = troop.MainLeader!.Position = slot + new fix3(0, 0, 1);
            driver.Play(2);
            return chosen;
        }
    }

    [Fact]
    public void ASlotCountsWhatItsSummonsDeal()
    {
        Enter();
        TowerDefenceProxy mode = _game.Get<TowerDefenceProxy>();
        RoleData summon = ((TroopData)Unit(Archer).Group!).Soldiers[0];
        RoleData stranger = _game.Get<RoleProxy>().AddMonster(3001, 1, 0, true, fix3.zero, 0, null)!;
        mode.TakeHurt(Unit(Archer), stranger, 10);
        mode.TakeHurt(Unit(Rider), stranger, 20);
        mode.TakeHurt(summon, stranger, 5);
        mode.TakeHurt(stranger, Unit(Rider), 100);
        Assert.Equal((15, 20), (mode.Statistics[Archer], mode.Statistics[Rider]));
        Assert.Equal(["10", "30", "35"], _scripts.Heard.Where(call => call.StartsWith("UpdateGold")).Select(call => call.Split(' ')[1]));
    }

    /// <summary>The server hears what stands, what it dealt, and what was picked up.</summary>
    [Fact]
    public void TheResultOfANightWon()
    {
        BattleDriver driver = Enter();
        TowerDefenceProxy mode = _game.Get<TowerDefenceProxy>();
        foreach (int count in (int[])[2, 3, 1])
            mode.PickUpProp(20001, count);
        Unit(Tower).Hp = 0;
        _game.Get<RoleProxy>().RemoveRole(Unit(Tower));
        mode.TestPassWin();
        CsPworldLeaveRoom result = driver.Result.RoomLeave;
        Assert.Equal((20001, 6), (Assert.Single(result.Items).DefId, result.Items[0].Num));
        Assert.Equal([(0, 5500), (5, 20000), (1, 4000), (2, 0), (3, 5000), (4, 5000)], result.Builds.Select(build => (build.SlotId, (int)build.Hp)));
    }

    /// <summary>What a monster drops lands with its killer. The gold dungeon pays also for a night that was lost.</summary>
    [Theory]
    [InlineData(CsPworldType.PworldtypeNewPve, true)]
    [InlineData(CsPworldType.PworldtypeNewPveGold, false)]
    public void CoinsFromTheFieldReachTheResult(CsPworldType kind, bool win)
    {
        BattleDriver driver = Enter(kind: kind);
        TroopData mine = _game.Get<TroopsProxy>().Manager.MyTroop!;
        _game.Get<PropProxy>().AddProp(mine, mine.Position, 20001);
        driver.Play(40);
        _game.Get<StageProxy>().TowerDefenceProxy.RoundGameOver(win);
        CsPworldLeaveRoom result = driver.Result.RoomLeave;
        Assert.True(result.Win);
        Assert.Equal((20001, 10), (Assert.Single(result.Items).DefId, result.Items[0].Num));
    }

    /// <summary>
    /// As the scripts and the server play it: a night that nobody enters, a day made from the room, its night, and the next,
    /// last night.
    /// </summary>
    [Fact]
    public void TwoDays()
    {
        HostLuaBridge.Functions = _scripts;
        CsPworldEnterRes night = BattleDriver.Sample("tower-defence");
        _game.Get<StageProxy>().MsgPWorldEnterRes(night.Clone());
        _game.Get<StageProxy>().ExitStage();
        CsPworldRoomInfo room = night.PworldRoom.RoomInfo;
        (room.Day, room.Rooms[0].Player) = (1, night.Players[0]);
        _game.Get<TowerDefenceRoomProxy>().OnPworldRoomInfo(room);
        _game.Get<TowerDefenceProxy>().PrepareGameData(night.Uin, night.Req.DefId);
        var driver = new BattleDriver(_game.Facade);
        driver.Start();
        driver.Play(30);
        Assert.NotNull(Unit(Archer));
        Assert.DoesNotContain(_scripts.Heard, call => call.StartsWith("WaveStart"));

        driver.Enter(night);
        driver.Play(1500);
        Assert.False(driver.IsFinished);
        driver.Enter(BattleDriver.Sample("tower-defence"));
        driver.Play(1500);
        Assert.True(driver.IsFinished);
        Assert.Equal(["SetTDResultState 1", "SetTDResultState 2"], _scripts.Heard.Where(call => call.StartsWith("SetTD")));
        Assert.Empty(_game.Complaints);
    }
}
