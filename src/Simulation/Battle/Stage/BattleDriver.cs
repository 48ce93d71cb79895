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

    /// <param name="source">Whose fault it is when the text can't be read.</param>
    public static CsPworldEnterRes ReadResponse(string json, string source)
    {
        var reader = new StringReader(json);
        try
        {
            return Json.Parse<CsPworldEnterRes>(reader);
        }
        catch (IOException fault)
        {
            // The parser says what is wrong but not where. It has read so far.
            int line = json.Count('\n') - reader.ReadToEnd().Count('\n') + 1;
            throw new FormatException($"{source}, line {line}: {fault.Message}");
        }
    }

    /// <summary>One of the sample battles, by its file's name.</summary>
    public static CsPworldEnterRes Sample(string name)
    {
        string path = $"{Content.AddressRoot}Battles/{name}.json";
        return ReadResponse(Content.ReadText(path) ?? throw new FileNotFoundException("There is no battle " + name), path);
    }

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
