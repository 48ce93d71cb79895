using CSCommon.Scripting;
using CSCommon.TowerDefenceRoom;
using Ombrel.Simulation.Tests.Net;
using static Ombrel.Simulation.Tests.Modes.TowerDefenceField;

namespace Ombrel.Simulation.Tests.Modes;

public class TowerDefenceRoomTests
{
    private const uint Me = 100001;

    [Fact]
    public void ThePlaceOfTheOwnHeroIsReportedByDayAsItMoves()
    {
        using var field = new TowerDefenceField(Wave(1, 9000, "91"), CsPworldType.PworldtypeNewPvp1);
        using var server = new FakeSocket(MNetwork.NetChannel.Game);
        TowerDefenceRoomProxy room = field.Game.Get<TowerDefenceRoomProxy>();
        RoleData leader = field.Game.Get<TroopsProxy>().Manager.MyTroop!.MainLeader!;
        void Stand(double x, double z)
        {
            leader.Position = new((fix)x, 0, (fix)z);
            room.ReqSyncRolePos();
        }
        Stand(5, 5);
        field.Game.Get<StageProxy>().SetDayAndNight(false);
        Stand(-1.005, 2.349);
        Stand(-1.005, 2.649);
        Stand(-1.005, 2.749);
        Assert.Equal(["-101,234", "-101,274"], server.Sent.Where(message => message.Type == (int)CsMsgType.MsgPworldRoomReq)
            .Select(message => CsPworldRoomReq.Parser.ParseFrom(message.Body).Pos).Select(pos => $"{pos.PosX},{pos.PosY}"));
    }

    [Fact]
    public void ANewcomerGetsATroopOnceAndWalksWhereHeReports()
    {
        using var field = new TowerDefenceField(Wave(1, 9000, "91"), CsPworldType.PworldtypeNewPvp1);
        TroopsManager troops = field.Game.Get<TroopsProxy>().Manager;
        TowerDefenceRoomProxy room = field.Game.Get<TowerDefenceRoomProxy>();
        CsPworldRoomInfo info = room.RoomInfo!.Clone();
        CsPworldPlayer player = BattleDriver.Sample("tower-defence").Players[0];
        player.Uin = 7;
        void Tell(CsPworldRoomReq request)
        {
            info.Op = CsPworldRoomInfoOp.RoomInfoAct;
            info.ReqData = new CsPworldRoomReqInfo { Uin = 7, Req = request }.ToByteString();
            room.OnPworldRoomInfo(info.Clone());
        }
        // The server may tell of somebody whose record hasn't come yet.
        Tell(new() { ReqType = CsPworldRoomReqType.RoomEnter });
        Assert.Null(troops.GetTroopData(7));
        info.Rooms.Add(new CsPworldRoomOne { Uin = 7, Player = player });
        Tell(new() { ReqType = CsPworldRoomReqType.RoomEnter });
        Tell(new() { ReqType = CsPworldRoomReqType.RoomEnter });
        Assert.Equal(2, troops.Troops.Count);

        RoleData hero = troops.GetTroopData(7)!.MainLeader!;
        Tell(new() { ReqType = CsPworldRoomReqType.RoomPos, Pos = new() { PosX = 4500, PosY = 1234 } });
        Assert.False(hero.IsStatic);
        hero.Position = new(45, 0, (fix)12.1);
        Tell(new() { ReqType = CsPworldRoomReqType.RoomPos, Pos = new() { PosX = 4500, PosY = 1234 } });
        Assert.True(hero.IsStatic);
    }

    /// <summary>He would stand in the next battle.</summary>
    [Fact]
    public void NobodyJoinsABattleThatIsLeftAsHeComes()
    {
        using var field = new TowerDefenceField(Wave(1, 9000, "91"), CsPworldType.PworldtypeNewPvp1);
        using var server = new FakeSocket(MNetwork.NetChannel.Game);
        CsPworldRoomInfo info = field.Game.Get<TowerDefenceRoomProxy>().RoomInfo!.Clone();
        CsPworldPlayer player = BattleDriver.Sample("tower-defence").Players[0];
        player.Uin = 7;
        info.Rooms.Add(new CsPworldRoomOne { Uin = 7, Player = player });
        info.Op = CsPworldRoomInfoOp.RoomInfoAct;
        info.ReqData = new CsPworldRoomReqInfo { Uin = 7, Req = new() { ReqType = CsPworldRoomReqType.RoomEnter } }.ToByteString();
        var scripts = new ActingScripts("AddHpBar", field.Game.Get<StageProxy>().ExitStage);
        HostLuaBridge.Functions = scripts;
        field.Game.Facade.AddEventListener(MEventType.AddRoleToMap, _ => HostLuaBridge.AddHpBar(null), 0);
        server.Answer(CsMsgType.MsgPworldRoomInfo, info);
        field.Game.Update();
        Assert.True(scripts.HaveActed);
        Assert.Empty(field.Game.Get<StageProxy>().TroopInfos);
        Assert.Empty(field.Game.Get<TroopsProxy>().Manager.Troops);
    }

    /// <summary>The others see it, and nobody is offered the slot.</summary>
    [Fact]
    public void WhoJoinedByDayBuildsHeroesToo()
    {
        using var game = new TestGame();
        CsPworldRoomInfo info = BattleDriver.Sample("shared-room").PworldRoom.RoomInfo;
        CsPworldPlayer player = BattleDriver.Sample("shared-room").Players[0];
        info.Rooms.RemoveAt(1);
        info.Rooms[0].Player = player.Clone();
        TowerDefenceRoomProxy room = game.Get<TowerDefenceRoomProxy>();
        room.OnPworldRoomInfo(info.Clone());
        game.Get<CSCommon.NewPvp.NewPvpProxy>().PrepareGameData(Me, 2);
        var driver = new BattleDriver(game.Facade);
        driver.Start();
        driver.Play(5);
        player.Uin = 7;
        var hero = new CsPworldBuildOne { SlotId = 2, CheckId = 1002, Level = 1 };
        info.Rooms.Add(new CsPworldRoomOne { Uin = 7, Player = player, Builds = { hero } });
        info.Op = CsPworldRoomInfoOp.RoomInfoAct;
        info.ReqData = new CsPworldRoomReqInfo { Uin = 7, Req = new() { ReqType = CsPworldRoomReqType.RoomEnter } }.ToByteString();
        room.OnPworldRoomInfo(info);
        Assert.NotNull(game.Get<StageProxy>().CreateHeroTroop(7, hero, true));
        Assert.Equal(7u, game.Get<CSCommon.Building.BuildingProxy>().GetBuildingSlotBySlotId(2)!.OccupyPlayerUin);
    }

    [Fact]
    public void WhatTheRoomKnows()
    {
        using var game = new TestGame(("TowerDefenceLevelDef", "1|5|1|0|0|||||20001,5|0|0|0|\n2|6|1|0|0|||||20001,3;20002,1|0|0|0|"));
        game.Get<GameStateProxy>().Manager.Uin = Me;
        TowerDefenceRoomProxy room = game.Get<TowerDefenceRoomProxy>();
        room.OnPworldRoomInfo(new CsPworldRoomInfo
        {
            Rooms =
            {
                new CsPworldRoomOne { Uin = 7, CltData = "150,-275" },
                new CsPworldRoomOne
                {
                    Uin = Me, CltData = "150,-275,90",
                    Builds = { new CsPworldBuildOne { SlotId = 1, CheckId = 5, Level = 1 }, new CsPworldBuildOne { SlotId = 2, CheckId = 6, Level = 1 } },
                },
            },
        });
        Assert.Equal((0, 1, 0), (room.GetRoomIndex(7), room.GetRoomIndex(Me), room.GetRoomIndex(8)));
        Assert.Equal(new fix3((fix)3 / 2, 0, (fix)(-275) / 100), room.GetPlayerPos(Me));
        Assert.Equal((fix3.zero, (fix)90 / 100), (room.GetPlayerPos(7), room.GetPlayerRotation(Me)));
        Assert.Equal((8, 1, 0), (room.PreviewFightReward(0, TowerDefenceCostId.BuildCoinId),
            room.PreviewFightReward(Me, TowerDefenceCostId.ExpItemId), room.PreviewFightReward(0, TowerDefenceCostId.ReviveCoinId)));
        room.OnPworldRoomInfo(new CsItemShow());
        Assert.Null(room.GetBuildInfo(Me, 1));
    }

    /// <summary>The day is made from the room, anew each time.</summary>
    [Fact]
    public void ADayHasEveryMemberOnce()
    {
        using var game = new TestGame();
        CsPworldEnterRes night = BattleDriver.Sample("tower-defence");
        CsPworldRoomInfo info = night.PworldRoom.RoomInfo;
        info.Rooms[0].Builds.Clear();
        info.Rooms[0].Player = night.Players[0];
        game.Get<TowerDefenceRoomProxy>().OnPworldRoomInfo(info);
        StageProxy stage = game.Get<StageProxy>();
        TowerDefenceProxy mode = game.Get<TowerDefenceProxy>();
        for (int i = 0; i < 2; i++)
        {
            mode.PrepareGameData(Me, 1);
            Assert.Single(stage.CsPlayers!);
            var driver = new BattleDriver(game.Facade);
            driver.Start();
            driver.Play(20);
            Assert.Equal((false, (fix)12), (stage.IsNight, mode.CameraSize));
            driver.Leave();
        }
        Assert.Empty(game.Complaints);
    }

    /// <summary>The neighbour's hero has the same skill slot.</summary>
    [Fact]
    public void InTheMorningThePlayerHasHisOwnHeroAgain()
    {
        using var game = new TestGame(("TowerDefenceStageDef", "2|1|2|1|0|0|\n2|2|2|1|0|0|"));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("shared-room"));
        TroopsProxy troops = game.Get<TroopsProxy>();
        driver.Play(2);
        TroopData placed = troops.Manager.MyTroop!.ChildTroopData[0];
        troops.SwithTroop(Me, ((HeroData)placed.MainLeader!).SkillSlotIndex);
        Assert.Same(placed, troops.ControlTroop);
        for (int i = 0; i < 900 && game.Get<StageProxy>().IsNight; i++)
        {
            driver.Play(1);
            // No morning comes when the city falls.
            List<MonsterGroupData> foes = game.Get<WildMonsterProxy>().Manager.Groups.FindAll(group => group.Camp != placed.Camp);
            foreach (RoleData foe in foes.SelectMany(group => group.Leaders).ToList())
                game.Get<FightProxy>().Calculator.TakeDamage(FightCalculator.TakeDamageParams.CreateDamage(foe, foe.MaxHp, null));
        }
        Assert.Equal((false, Me), (game.Get<StageProxy>().IsNight, troops.ControlTroop!.Id));
    }

    [Fact]
    public void SharedRoomsHaveTheirOwnNightsAndShops()
    {
        using var field = new TowerDefenceField(Wave(1, 9000, "91"), CsPworldType.PworldtypeNewPvp1);
        // No row for this day: the stage's own time.
        Assert.Equal((fix)600, field.Game.Get<StageProxy>().TotalTime);
        var shops = new HeardShops();
        HostToLua.Instance = shops;
        try
        {
            var mode = (CSCommon.NewPvp.NewPvpProxy)field.Mode;
            field.Game.Get<StageProxy>().SetDayAndNight(false);
            mode.AddPvpMonsterGroup(91);
            RoleData leader = field.Game.Get<TroopsProxy>().Manager.MyTroop!.MainLeader!;
            var shop = new fix3(20, 0, 30);
            Assert.Equal((true, false), (mode.IsPointAtShop(shop), mode.IsPointAtShop(shop + new fix3(1, 0, 0))));
            foreach (fix x in (fix[])[19.8, 19.9, 25])
            {
                leader.Position = new(x, 0, shop.z - (fix)0.45);
                field.Play(1);
            }
            Assert.Equal(["91 True", "91 False"], shops.Heard);
        }
        finally
        {
            HostToLua.Instance = null;
        }
    }

    private sealed class HeardShops : IHostToLua
    {
        public List<string> Heard { get; } = [];

        public void OnCreate()
        {
        }

        public void ShowOverlay(string name)
        {
        }

        public void UpdateMaxAngle(string name)
        {
        }

        public void IsOpenPvpShop(int monsterGroupId, bool isOpen) => Heard.Add($"{monsterGroupId} {isOpen}");
    }
}
