using Protocol;

namespace CSCommon.Stage;

/// <summary>Camps among monsters. The battle ends with a crystal, with the time, or when only one camp is left.</summary>
public abstract class CrystalBattleProxy<TConfig>(GameFacade facade) : CampBattleProxy<TConfig>(facade)
    where TConfig : class, ICrystalConfig
{
    private MotionProxy _motionProxy = null!;
    private int _star;

    public override fix PowerScaling => Current?.PowerScaling ?? fix.One;
    protected override long StandardPower => Current!.GetStandardPower(_star);
    protected override int[]? Crystals => Current?.Crystal;

    protected abstract TConfig? GetDungeonConfig(int id);

    protected override TConfig? FindConfig() => GetDungeonConfig(DungeonId);

    public override void Start()
    {
        base.Start();
        _motionProxy = RetrieveProxy<MotionProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _star = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _star = msgBody.Star;
    }

    /// <summary>By the first star.</summary>
    protected override long? PowerOfGrade(int grade)
    {
        if (StageProxy.SeasonTables.GetGradeConfig(grade) is { } row)
            return GetDungeonConfig(row.StageId)?.GetStandardPower(1);
        Log.Error($"{Name}:CreateRobot Exception: there is no grade {grade}");
        return null;
    }

    protected override void CreateTroops()
    {
        BoxProxy.SetSpawner(Current!.BoxSpawnerId);
        _motionProxy.AddStaticCollider(MapProxy.Manager.Current.Size, MapProxy.Manager.Current.ColliderConfig);
        CreateCamps();
        CampsCreated();
        MonsterSpawner.AddMonsterGroup(Current.WildMonsterGroup);
        MonstersCreated();
        AddBuildings(Current.BuildingGroups);
    }

    protected virtual void CampsCreated()
    {
    }

    protected virtual void MonstersCreated()
    {
    }

    /// <summary>A battle without enemies, or without friends, is decided as if its time was up.</summary>
    public override void TroopDie(TroopData troop)
    {
        if (!WaitForRevival(troop) && (troop.Camp == MyCamp ? !IsInPlay(troop.Camp) : LeftOneTeam()))
            TimeUp();
    }

    public override bool IsHintMonster(int serialNumber) => Current?.HintMonster is { } monsters && Array.IndexOf(monsters, serialNumber) >= 0;
}
