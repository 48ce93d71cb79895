using Protocol;

namespace CSCommon.CommanderSealDungeon;

/// <summary>A squad runs up a field: through gates that change its number, past obstacles, and through enemies.</summary>
public class CommanderSealDungeonProxy(GameFacade facade) : BattleModeProxy<CommanderSealDungeonProxy.Run>(facade)
{
    private static readonly fix DirectionPerUnit = 1000;

    private CommanderSealDungeonManager? _manager;
    private DungeonFight? _dungeonFight;
    private int _dungeonId;

    /// <summary>The row, and which of its fields is played. There is no time limit.</summary>
    public sealed record Run(CommanderSealData Data, int Field) : IBattleConfig
    {
        public fix Time => fix.One;
        public int MapId => Data.MapId[Field];
        public int MonsterGroup => Data.MonsterGroup[Field];
    }

    public CommanderSealDungeonManager Manager => _manager ??= new();
    public override bool KeepsStatistics => false;

    protected override void RefuseReentry() => Log.Error("当前已经在副本中，副本id是" + Current?.Data.Id);

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => _dungeonId = msgBody.Req?.DefId ?? 0;

    protected override Run? FindConfig()
    {
        if (Manager.GetCommanderSealDataData(_dungeonId) is not { MapId.Length: > 0, MonsterGroup.Length: > 0 } data)
            return null;
        int field = 0;
        if (data.MapId.Length == data.MonsterGroup.Length)
            field = Random.NextInt(0, data.MapId.Length);
        else
            Log.Error("配置怪物组和地图组长度不一致，CommanderSealDefId：" + data.Id);
        HostLuaBridge.SetCommanderSealRandomIndex(field);
        return new Run(data, field);
    }

    protected override void CreateTroops()
    {
        _dungeonFight = new DungeonFight(this);
        DispatchEvent(MEventType.AddDungeonManager, _dungeonFight);
        if (Manager.GetGroupSealData(Current!.MonsterGroup) is not { } group)
            return;
        MapProxy.Manager.Current.NewSize = group.MapSize;
        _dungeonFight.Init(Current, group, MapProxy.Manager.Current);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished || !IsEnabled || frame.Index == 0 || _dungeonFight == null)
            return;
        foreach (CsPworldPlayer player in frame.Players)
        {
            if (player.Uin == GameState.Manager.Uin)
                InputHandle(player);
        }
        _dungeonFight.EnterFrame(deltaTime);
    }

    // The squad takes its part of each frame by itself.
    public override bool HandleInput(CsFrame frame) => true;

    public void InputHandle(CsPworldPlayer player)
    {
        if (player.Gaming?.Input is not { } input)
            return;
        if (input.JoystickState == CsJoystickState.Roll)
            _dungeonFight!.Steer(input.Directionx / DirectionPerUnit);
        else if (input.JoystickState == CsJoystickState.Stop)
            _dungeonFight!.StopMove();
    }

    /// <summary>The run is over.</summary>
    public void CheckDungeonPass(int star, int livingSoliders) =>
        StageProxy.GameOver(new CsPworldLeaveSoliderStamp { Star = star, LivingSoliders = livingSoliders });

    public override void ExitStage()
    {
        if (!IsEnabled)
            return;
        _dungeonFight?.Clear();
        _dungeonFight = null;
        base.ExitStage();
        DispatchEvent(MEventType.RemoveDungeonManager);
    }

    public override void TimeUp()
    {
    }

    protected override void GameOver(bool isWin)
    {
    }
}
