using System.Net;
using System.Net.Sockets;
using Google.Protobuf.Collections;

namespace Ombrel.Simulation.Tests.Net;

/// <summary>What servers have sent that once froze the client, or left it deaf or full. A battle that runs goes on.</summary>
public sealed class DamagedMessageTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose()
    {
        ServerAddresses.Lookup = Dns.GetHostAddresses;
        _game.Dispose();
    }

    private static CsPworldEnterRes Response(string fault)
    {
        CsPworldEnterRes response = BattleDriver.Sample(fault switch { "many heroes" => "duel", "much loot" => "rift", _ => "tower-defence" });
        MapField<int, CsFormationItem> lineup = response.Players[0].Info.Formation[0].FormationItems;
        RepeatedField<CsPworldBuildOne>? builds = response.PworldRoom?.RoomInfo.Rooms[0].Builds;
        switch (fault)
        {
            case "many heroes":
                CsFormationItem hero = lineup.Values.First();
                for (int i = 0; i < 300; i++)
                    lineup[1000 + i] = hero.Clone();
                break;
            case "much loot":
                response.ChallengeRifts.Items[0].Num = response.ChallengeRifts.Items[1].Num = long.MaxValue;
                break;
            case "many soldiers":
                builds![0].SoldierNum = int.MaxValue;
                break;
            case "many soldiers in many places":
                builds![0].SoldierNum = 900;
                for (int i = 0; i < 30; i++)
                    builds.Add(builds[0].Clone());
                break;
        }
        return response;
    }

    [Theory]
    [InlineData("many heroes")]
    [InlineData("many soldiers")]
    [InlineData("many soldiers in many places")]
    [InlineData("much loot")]
    public void ABattleThatNobodyCouldComputeIsRefused(string fault)
    {
        StageProxy stage = _game.Get<StageProxy>();
        stage.MsgPWorldEnterRes(BattleDriver.Sample("season"));
        stage.MsgPWorldEnterRes(Response(fault));
        Assert.Equal(CsPworldType.PworldtypeSeason, stage.DungeonType);
        Assert.Contains(_game.Complaints, text => text.Contains("can't be played"));
    }

    [Fact]
    public void AFrameFromTheFarFutureDoesntMakeTheClientLate()
    {
        LogicFrame player = _game.Facade.LogicFrame;
        player.AddFrame(new() { Index = 7 });
        player.AddFrame(new() { Index = 1_000_000_000 });
        Assert.Equal(7, player.ServerFrame);
    }

    [Fact]
    public void ADatagramThatPromisesMoreSwallowsNothing()
    {
        using var server = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveTimeout = 10_000 };
        server.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        var heard = new List<string>();
        MNetwork hub = MNetwork.Instance;
        hub.RegisterMessage(40000, bytes => heard.Add(Convert.ToHexString(bytes)));
        hub.Connect(MNetwork.NetChannel.BattleField, isUdp: true, "127.0.0.1", ((IPEndPoint)server.LocalEndPoint!).Port, state =>
        {
            if (state == MNetwork.NetState.ConnectSuccess)
                hub.SendMessage((int)MNetwork.NetChannel.BattleField, 1, []);
        });
        EndPoint client = new IPEndPoint(IPAddress.Any, 0);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            hub.Update();
            return server.Available > 0;
        }, 10_000));
        server.ReceiveFrom(new byte[100], ref client);
        server.SendTo([0xFF, 0xFF, 1, 0], client);
        server.SendTo([5, 0, 0x40, 0x9C, 1], client);
        server.SendTo([7, 0, 0x40, 0x9C], client); // a message may also come in pieces
        server.SendTo([2, 3, 4], client);
        SpinWait.SpinUntil(() =>
        {
            hub.Update();
            return heard.Count == 2;
        }, 5_000);
        Assert.Equal(["01", "020304"], heard);
    }

    [Fact]
    public void AccessPointsAreAskedInSmallNumber()
    {
        int asked = 0;
        ServerAddresses.Lookup = _ =>
        {
            Interlocked.Increment(ref asked);
            return [];
        };
        CsPworldEnterRes response = BattleDriver.Sample("duel");
        response.Players[1].State = PworldPlayerState.PpsOnline;
        for (int i = 0; i < 600; i++)
            response.Urls.Add($"point{i}.test:7000");
        _game.Get<StageProxy>().MsgPWorldEnterRes(response);
        Assert.True(SpinWait.SpinUntil(() => asked > 0, 10_000));
        Thread.Sleep(200);
        Assert.InRange(asked, 1, 16);
    }

    [Fact]
    public void MessagesOfAllLengthsDontFillTheMemory()
    {
        var pool = new BytesPool();
        WeakReference first = Recycle(pool, 60_000);
        for (int length = 0; length < 60_000; length += 10)
            Recycle(pool, length);
        GC.Collect();
        Assert.False(first.IsAlive);
        byte[] kept = pool.Get(100);
        pool.Recycle(kept);
        Assert.Same(kept, pool.Get(100));
    }

    [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
    private static WeakReference Recycle(BytesPool pool, int length)
    {
        byte[] bytes = new byte[length];
        pool.Recycle(bytes);
        return new(bytes);
    }
}
