using Protocol;

namespace CSCommon.Stage;

/// <summary>What all battle modes do alike: a mode is on while it has a row, and enters and leaves that row's map.</summary>
public abstract class BattleModeProxy<TConfig>(GameFacade facade, string name) : Proxy(facade, name), IStage, IFightRecorder
    where TConfig : class, IBattleConfig
{
    protected MapProxy MapProxy { get; private set; } = null!;
    protected GroupAdapterProxy GroupAdapterProxy { get; private set; } = null!;
    protected TroopsProxy TroopsProxy { get; private set; } = null!;
    protected StageProxy StageProxy { get; private set; } = null!;

    /// <summary>The row of the running battle.</summary>
    public TConfig? Current { get; private set; }

    public bool IsEnabled => Current != null;

    public virtual bool KeepsStatistics => true;
    public virtual bool ReportsHeroDeaths => false;
    public virtual long Power => 0;
    public virtual int RobotId => 0;

    public override void Start()
    {
        MapProxy = RetrieveProxy<MapProxy>();
        GroupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        TroopsProxy = RetrieveProxy<TroopsProxy>();
        StageProxy = RetrieveProxy<StageProxy>();
    }

    public override void Clear() => Current = null;

    public abstract void MsgPWorldEnterRes(CsPworldEnterRes msgBody);

    /// <summary>The battle's row; none when the tables lack what it needs.</summary>
    protected abstract TConfig? FindConfig();

    /// <summary>What the log says when the mode is entered a second time.</summary>
    protected virtual string ReentryText => "请先退出当前竞技场";

    protected virtual void RefuseReentry() => Log.Info(ReentryText);

    protected virtual fix TimeLimit(TConfig config) => config.Time;

    public void EnterStage(ref fix stageTime)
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

    public void InitStage()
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

    public virtual void ExitStage()
    {
        if (Current != null)
            MapProxy.ExitScene();
        Current = null;
    }

    public abstract void FillPlayerState(ObjectPool<CsPlayerState> list);

    public virtual void KillTroop(TroopData attacker, TroopData target)
    {
    }

    public abstract void TroopDie(TroopData troop);

    public virtual void MonsterDie(MonsterData monster, RoleData? attacker)
    {
    }

    public virtual void RoleAddedToGroup(RoleData role)
    {
    }

    public virtual void TimeUp() => GameOver(false);

    protected abstract void GameOver(bool isWin);

    public virtual void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
    }

    public virtual void TakeHurt(RoleData? attacker, RoleData target, int damage)
    {
    }

    public virtual void TakeHeal(RoleData? attacker, RoleData target, int hp)
    {
    }
}
