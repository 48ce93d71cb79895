namespace Ombrel.Simulation.Tests.Net;

/// <summary>What players do goes out as one small message, and comes back in a frame with that of all others.</summary>
public sealed class GamepadTests : IDisposable
{
    private const uint Me = 100001, Peer = 100002;

    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    private GamepadProxy Gamepad => _game.Get<GamepadProxy>();

    private LogicFrame Player => _game.Facade.LogicFrame;

    private TroopData Troop(uint id) => _game.Get<TroopsProxy>().Manager.GetTroopData(id)!;

    /// <summary>The last button stands in the lowest byte and is applied first.</summary>
    [Theory]
    [InlineData("2 21 41", 136489, "41 21 2")]
    [InlineData("12 3", 3, "3")]
    [InlineData("3 12", 3, "3")]
    [InlineData("30 12 3", 30 * 256 + 3, "3 30")]
    [InlineData("21 21", 21, "21")]
    [InlineData("21 22 23 24 25", (22 << 24) + (23 << 16) + (24 << 8) + 25, "25 24 23 22")]
    public void ButtonsShareAWord(string pressed, int word, string applied)
    {
        var manager = new GamepadManager();
        foreach (string button in pressed.Split(' '))
            manager.AddButton(int.Parse(button));
        Assert.Equal(word, manager.ButtonWord);
        Assert.Equal(applied, string.Join(' ', Buttons(word)));
    }

    [Theory]
    [InlineData(-1, 4)]
    [InlineData(int.MinValue + 7, 1)]
    [InlineData(-256, 0)]
    public void AWordOfAnyKindEnds(int word, int count) => Assert.Equal(count, Buttons(word).Take(9).Count());

    private static IEnumerable<int> Buttons(int word)
    {
        uint left = (uint)word;
        for (int button; (button = GamepadManager.DecodeButton(ref left)) != 0;)
            yield return button;
    }

    /// <summary>Two people on the ground of the season; frames come from the test.</summary>
    private void EnterWithPeer()
    {
        CsPworldEnterRes response = BattleDriver.Sample("season");
        CsPworldPlayer peer = response.Players[0].Clone();
        peer.Uin = Peer;
        peer.Camp = 2;
        response.Players.Add(peer);
        StageProxy stage = _game.Get<StageProxy>();
        stage.MsgPWorldEnterRes(response);
        stage.EnterStage();
        _game.Get<GameStateProxy>().GameStart(0);
    }

    private void Play(params (uint Uin, CsInput Input)[] inputs)
    {
        var frame = new CsFrame { Index = (Player.Current?.Index ?? -1) + 1 };
        foreach ((uint uin, CsInput input) in inputs)
            frame.Players.Add(new CsPworldPlayer { Uin = uin, Gaming = new() { Input = input } });
        Player.EnterFrame(frame);
    }

    /// <summary>Neither a stranger in the frame nor a peer's odd buttons keep the others from their turn.</summary>
    [Fact]
    public void EveryParticipantsInputIsApplied()
    {
        EnterWithPeer();
        fix3 mine = Troop(Me).Position, peers = Troop(Peer).Position;
        CsInput up = new() { JoystickState = CsJoystickState.Roll, Radians = 1570 };
        CsInput right = new() { JoystickState = CsJoystickState.Roll, JoyButton = -1 };
        for (int i = 0; i < 5; i++)
            Play((77, up), (Peer, right), (Me, up));
        fix3 myWay = Troop(Me).Position - mine, peersWay = Troop(Peer).Position - peers;
        Assert.True(myWay.z > 1 && fix.Abs(myWay.x) < 0.1f, myWay.ToString());
        Assert.True(peersWay.x > 1 && fix.Abs(peersWay.z) < 0.1f, peersWay.ToString());

        Play((Me, new() { JoystickState = CsJoystickState.Stop }), (Peer, right));
        mine = Troop(Me).Position;
        Play((Peer, right));
        Play((Peer, right));
        Assert.Equal(mine, Troop(Me).Position);
        Assert.DoesNotContain(_game.Complaints, text => text.Contains("EnterFrame exception"));
    }

    /// <summary>A local battle may have several people in it: the day of a shared room.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void StoryButtonsActOnlyWhereNobodyElseComputesTheBattle(bool isLocal, int newUnits)
    {
        EnterWithPeer();
        Player.IsLocalMode = isLocal;
        SlotMap<uint, RoleData> units = _game.Get<RoleProxy>().Manager.RoleDic;
        int count = units.Count;
        Play((Me, new() { JoyButton = GamepadProxy.FightStoryAddRole, TargetId = 3001, Directionx = 5000, Directiony = 5000 }));
        Assert.Equal(count + newUnits, units.Count);
    }

    /// <summary>On a slow line the frames tell of the first release when the second one has long been sent, and got lost.</summary>
    [Fact]
    public void ATroopStandsAfterTwoQuickTapsThoughTheLastWordGetsLost()
    {
        using var server = new FakeSocket(MNetwork.NetChannel.BattleField);
        EnterWithPeer();
        CsJoystickState[] taps = [CsJoystickState.Roll, CsJoystickState.Stop, CsJoystickState.Roll, CsJoystickState.Stop];
        foreach (CsJoystickState state in taps)
        {
            Gamepad.Manager.JoystickState = state;
            Gamepad.SendInputReq();
        }
        server.Sent.Clear();
        for (int i = 0; i < 10; i++)
        {
            CsInput input = new() { JoystickState = i < 3 ? taps[i] : CsJoystickState.NoInput };
            Player.PlayUnseen([new CsFrame { Index = i, Players = { new CsPworldPlayer { Uin = Me, Gaming = new() { Input = input } } } }]);
            Gamepad.SendInputReq();
        }
        Assert.Contains(server.Sent, sent => sent.Type == (ushort)CsMsgType.MsgPlayerInputReq);
    }

    /// <summary>Online it is told again, for packets get lost. Here the player's login comes late, with another id.</summary>
    [Fact]
    public void ABattlePlayedAloneHearsOnceThatTheStickWasLetGo()
    {
        var driver = new BattleDriver(_game.Facade);
        driver.Enter(BattleDriver.Sample("season"));
        driver.Play(5);
        _game.Get<GameStateProxy>().Manager.Uin = 7;
        Gamepad.Manager.JoystickState = CsJoystickState.Stop;
        int stops = 0;
        for (int i = 0; i < 20; i++)
        {
            driver.Play(1);
            stops += Player.Current!.Players.Count(static player => player.Gaming?.Input?.JoystickState == CsJoystickState.Stop);
        }
        Assert.Equal(1, stops);
    }

    /// <summary>What the picture did ahead of the frames is put right when the stick is let go, and every sixty frames.</summary>
    [Fact]
    public void TheOwnPictureIsBroughtInLine()
    {
        EnterWithPeer();
        var heard = new List<string>();
        void Listen(int type, string name) => _game.Facade.AddEventListener(
            type, args => heard.Add(name + (((MEventArgs)args).Data == Troop(Me) ? "" : " of another")), 0);
        Listen(MEventType.SyncRolePositionAndRotation, "set");
        Listen(MEventType.SyncRolePositionAndRotationLerp, "glide");
        CsInput roll = new() { JoystickState = CsJoystickState.Roll }, stop = new() { JoystickState = CsJoystickState.Stop };

        // The frame player counts on after a frame; here it stands at the first.
        Play((Me, new()), (Peer, roll));
        Play((Me, roll), (Peer, stop));
        Play((Me, stop));
        Assert.Equal(["set", "glide", "glide", "set"], heard);
    }

    [Fact]
    public void InputWaitsWhereItMayNotBeSent()
    {
        using var server = new FakeSocket(MNetwork.NetChannel.BattleField);
        IEnumerable<CsPlayerInputReq> Sent() => server.Sent
            .Where(message => message.Type == (int)CsMsgType.MsgPlayerInputReq)
            .Select(message => CsPlayerInputReq.Parser.ParseFrom(message.Body));
        Player.IsLocalMode = false;
        Gamepad.SendInputReq();
        Gamepad.Manager.Radians = -1.5707f;
        Gamepad.Manager.Direction = new(2.5f, -0.0019f);
        Gamepad.Manager.TargetId = 9;
        Player.IsAudience = true;
        Gamepad.SendInputReq();
        (Player.IsAudience, Player.IsReplay) = (false, true);
        Gamepad.SendInputReq();
        Assert.Empty(Sent());

        Player.IsReplay = false;
        Gamepad.SendInputReq();
        Gamepad.SendInputReq();
        CsInput input = Assert.Single(Sent()).Input;
        Assert.Equal((-1570, 2500, -1, 9u), (input.Radians, input.Directionx, input.Directiony, input.TargetId));
    }
}
