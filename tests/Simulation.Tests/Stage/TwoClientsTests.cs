using CSCommon.GameState;
using CSCommon.Stage;
using CSCommon.TowerDefenceRoom;
using CSCommon.Troops;
using Google.Protobuf;
using Protocol;

namespace Ombrel.Simulation.Tests.Stage;

/// <summary>
/// Two people take part, each at a client of his own. From the same enter response and the same frames both must compute the
/// same battle, whatever the two press.
/// </summary>
public class TwoClientsTests
{
    private const uint Blue = 100001, Red = 100002;
    private const int Frames = 600;
    private const int Every = 5;

    public static TheoryData<string> Samples => [.. Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "content", "Battles"))
        .Select(file => Path.GetFileNameWithoutExtension(file)).Order()];

    [Theory]
    [MemberData(nameof(Samples))]
    public void ComputeTheSameBattle(string sample)
    {
        CsPworldEnterRes response = BattleDriver.Sample(sample);
        if (response.Players.All(player => player.Uin != Red))
        {
            CsPworldPlayer second = response.Players[0].Clone();
            (second.Uin, second.Camp) = (Red, 2);
            response.Players.Add(second);
        }
        AssertSame(response);
    }

    /// <summary>
    /// A shared night with all that a client might take from its own player alone: the city's wounds, the powers that scale
    /// the waves, abilities that change them, and news of the room, which reach the two in different frames.
    /// </summary>
    [Fact]
    public void ComputeTheSameNight()
    {
        const uint Newcomer = 100003;
        CsPworldEnterRes response = BattleDriver.Sample("shared-room");
        response.Players[1].Info.Formation[0].Fight = 5000;
        foreach (CsPworldPlayer player in response.Players)
        {
            foreach (CsFormationItem item in player.Info.Formation[0].FormationItems.Values)
                item.Hero.Hero.Rogues.Add(player.Uin == Blue ? 101 : 102);
        }
        CsPworldRoomInfo room = response.PworldRoom.RoomInfo;
        CsPworldBuildOne city = room.Rooms[1].Builds.First(build => build.SlotId == 5);
        (city.Hp, city.MaxHp) = (2000, 20000);
        foreach (int ability in (int[])[105, 106])
            room.Rooms[1].Skills.Add(new CsPworldRoomSkill { SkillId = ability, Count = 1, Day = 1, Effect = 1 });

        CsPworldRoomInfo news = room.Clone();
        news.Rooms.Add(new CsPworldRoomOne { Uin = Newcomer, Player = new(response.Players[1]) { Uin = Newcomer } });
        news.Op = CsPworldRoomInfoOp.RoomInfoAct;
        news.ReqData = new CsPworldRoomReqInfo { Uin = Newcomer, Req = new() { ReqType = CsPworldRoomReqType.RoomEnter } }.ToByteString();
        AssertSame(
            response,
            (game, frame) =>
            {
                uint me = game.Get<GameStateProxy>().Manager.Uin;
                if (frame == (me == Blue ? 10 : 13))
                    game.Get<TowerDefenceRoomProxy>().OnPworldRoomInfo(news.Clone());
                // Who joined by night appears in the morning.
                Assert.Equal(!game.Get<StageProxy>().IsNight, game.Get<TroopsProxy>().Manager.GetTroopData(Newcomer) != null);
                Assert.True(frame < Frames - 1 || !game.Get<StageProxy>().IsNight);
            },
            ("TowerDefenceDef", "2|600000|1005|12|12|16|300000|0|0|||1|103|0|10000|1"),
            ("TowerDefenceStageDef", "2|1|2|1|0|0|\n2|2|2|1|0|0|"),
            ("Misc", "503|1500|x"),
            ("RogueAbilityDefCategory", "105|0|0|x|1|1|1|1|1|1|||0|205|0||1\n106|0|0|x|1|1|1|1|1|1|||0|206|0||1"),
            ("CustomAbilityDefCategory", "205|BountyHunter|2\n206|AddRogueByAllyTag|3,4;101"));
    }

    private static void AssertSame(CsPworldEnterRes response, Action<TestGame, int>? between = null, params (string, string)[] rows)
    {
        foreach (CsPworldPlayer player in response.Players)
            player.State = player.Uin is Blue or Red ? PworldPlayerState.PpsOnline : PworldPlayerState.PpsRobot;
        // Some battles end for one player while the other plays on.
        BattleTrace blue = Play(response, Blue, Frames, between, rows);
        BattleTrace red = Play(response, Red, blue.LastFrame + 1, between, rows);
        if (red.LastFrame < blue.LastFrame)
            blue = Play(response, Blue, red.LastFrame + 1, between, rows);
        if (blue.DifferenceTo(red) is { } difference)
            Assert.Fail(difference);
    }

    private static BattleTrace Play(
        CsPworldEnterRes response, uint me, int frames, Action<TestGame, int>? between, (string, string)[] rows)
    {
        using var game = new TestGame(rows);
        response = response.Clone();
        response.Uin = me;
        StageProxy stage = game.Get<StageProxy>();
        stage.MsgPWorldEnterRes(response);
        stage.EnterStage();
        GameStateProxy state = game.Get<GameStateProxy>();
        state.GameStart(0);
        var trace = new BattleTrace { WithoutModes = true };
        var random = new Random(7);
        CsPworldPlayer[] people = [new() { Uin = Blue, Gaming = new() }, new() { Uin = Red, Gaming = new() }];
        for (int i = 0; i < frames; i++)
        {
            foreach (CsPworldPlayer player in people)
                Press(player, random);
            game.Facade.LogicFrame.EnterFrame(new CsFrame { Index = i, Players = { people } });
            between?.Invoke(game, i);
            if (state.IsFinished)
                break;
            if (i % Every == 0)
                trace.Take(game.Facade);
        }
        stage.ExitStage();
        return trace;
    }

    /// <summary>Anything that a client may send, and now and then a lost connection.</summary>
    private static void Press(CsPworldPlayer player, Random random)
    {
        int dice = random.Next(100);
        player.Gaming.Input = new()
        {
            JoystickState = dice < 25 ? CsJoystickState.Roll : dice < 35 ? CsJoystickState.Stop : CsJoystickState.NoInput,
            Radians = random.Next(-3142, 3142),
            JoyButton = dice % 7 == 0 ? random.Next(1, 80) | random.Next(1, 45) << 8 : 0,
            TargetId = dice % 19 == 0 ? (uint)random.Next(1, 60) : 0,
            Directionx = random.Next(60000),
            Directiony = random.Next(60000),
        };
        if (random.Next(150) == 0)
            player.State = player.State == PworldPlayerState.PpsOnline ? PworldPlayerState.PpsOffline : PworldPlayerState.PpsOnline;
    }
}
