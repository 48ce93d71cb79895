using Protocol;

namespace CSCommon.Stage;

/// <summary>Enters, plays and leaves battles where neither scripts nor views are there to do it.</summary>
public sealed class BattleDriver(GameFacade facade)
{
    private static readonly JsonParser Json = new(JsonParser.Settings.Default.WithIgnoreUnknownFields(false));

    private readonly StageProxy _stageProxy = facade.RetrieveProxy<StageProxy>();
    private readonly GameStateProxy _gameState = facade.RetrieveProxy<GameStateProxy>();

    public bool IsFinished => _gameState.IsFinished;

    /// <summary>What the battle reports, complete once it is finished.</summary>
    public CsPworldLeaveReq Result => _stageProxy.DungeonResult;

    public static CsPworldEnterRes ReadResponse(string json) => Json.Parse<CsPworldEnterRes>(json);

    /// <summary>One of the sample battles, by its file's name.</summary>
    public static CsPworldEnterRes Sample(string name) => ReadResponse(
        Content.ReadText($"{Content.AddressRoot}Battles/{name}.json") ?? throw new FileNotFoundException("There is no battle " + name));

    public void Enter(CsPworldEnterRes response)
    {
        _stageProxy.MsgPWorldEnterRes(response);
        Start();
    }

    /// <summary>Starts a battle that is prepared already, as a replay is.</summary>
    public void Start()
    {
        _stageProxy.EnterStage();
        _gameState.GameStart(0);
    }

    /// <summary>Plays logic frames until the battle is over, at most so many. Returns how many it played.</summary>
    public int Play(int frames)
    {
        int start = facade.LogicFrame.FrameIndex;
        for (int i = 0; i < frames && !IsFinished; i++)
        {
            Clock.Advance(LogicFrame.FrameInterval);
            facade.Update(Clock.DeltaTime);
        }
        return facade.LogicFrame.FrameIndex - start;
    }

    public void Leave() => _stageProxy.ExitStage();
}
