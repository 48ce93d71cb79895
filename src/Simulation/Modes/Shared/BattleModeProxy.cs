using Protocol;

namespace CSCommon.Stage;

/// <summary>What all battle modes do alike: a mode is on while it has a row, and enters and leaves that row's map.</summary>
public abstract class BattleModeProxy<TConfig>(GameFacade facade) : BattleMode(facade)
    where TConfig : class, IBattleConfig
{
    protected MapProxy MapProxy { get; private set; } = null!;
    protected GroupAdapterProxy GroupAdapterProxy { get; private set; } = null!;
    protected TroopsProxy TroopsProxy { get; private set; } = null!;
    protected StageProxy StageProxy { get; private set; } = null!;

    /// <summary>The row of the running battle.</summary>
    public TConfig? Current { get; private set; }

    public override bool IsEnabled => Current != null;

    public override bool KeepsStatistics => true;

    public override void Start()
    {
        MapProxy = RetrieveProxy<MapProxy>();
        GroupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        TroopsProxy = RetrieveProxy<TroopsProxy>();
        StageProxy = RetrieveProxy<StageProxy>();
    }

    public override void Clear() => Current = null;

    public abstract override void MsgPWorldEnterRes(CsPworldEnterRes msgBody);

    /// <summary>The battle's row; none when the tables lack what it needs.</summary>
    protected abstract TConfig? FindConfig();

    /// <summary>What the log says when the mode is entered a second time.</summary>
    protected virtual string ReentryText => "请先退出当前竞技场";

    protected virtual void RefuseReentry() => Log.Info(ReentryText);

    protected virtual fix TimeLimit(TConfig config) => config.Time;

    public override void EnterStage(ref fix stageTime)
    {
        stageTime = fix.Zero;
        if (Current != null)
        {
            stageTime = TimeLimit(Current);
            RefuseReentry();
            return;
        }
        Current = FindConfig();
        if (Current == null)
            return;
        stageTime = TimeLimit(Current);
        MapProxy.EnterScene(Current.MapId);
    }

    public override void InitStage()
    {
        CreateTroops();
        EnableAi();
        TroopsCreated();
    }

    protected abstract void CreateTroops();

    /// <summary>For troops that the mode steers itself.</summary>
    protected virtual void EnableAi()
    {
    }

    protected virtual void TroopsCreated() => HostLuaBridge.CreateAllTroopsDone();

    public override void ExitStage()
    {
        if (Current != null)
            MapProxy.ExitScene();
        Current = null;
    }

    public override void TimeUp() => GameOver(false);

    protected abstract void GameOver(bool isWin);
}
