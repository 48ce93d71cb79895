namespace CSCommon.SeasonStage;

// The battle is built in a fixed order: every step may draw.
public partial class SeasonStageProxy
{
    /// <summary>Soldiers that stand beside the strongest robot, and beside a player who keeps losing, by the length of the run.</summary>
    private int[]? _winStreakSoldiers;

    private int[]? _loseStreakSoldiers;

    public override void InitStage()
    {
        if (_current is not { } stage || _stageStyle is not { } style || _stageFeature is not { } feature)
            return;
        MapData map = _mapProxy.Manager.Current;
        SetSpawners(stage, feature);
        _safeAreaProxy.SetPoisonInfo(style.Poison);
        _motionProxy.AddStaticCollider(map.Size, map.ColliderConfig);
        _stageProxy.CreatePlayer(StageProxy.OwnInitialSoldiers, true, false);
        InitPower(stage);
        CreateRobot();
        if (_teamMode == TeamModeEnum.Multiplayer)
            _stageProxy.CreateTeam(false);
        SetWinRateController();
        _furnisher.AddMonster(style, feature);
        _springWaterProxy.AddSpringWater(stage.SpringWater);
        _furnisher.AddBuilding(style, feature);
        _furnisher.SpawnInitialSoldiers(style, map);
        SpawnSoldiersNearbyGroup(_winStreak, _loseStreak);
        HostLuaBridge.CreateAllTroopsDone();
    }

    private void SetSpawners(SeasonStageData stage, StageFeatureData feature)
    {
        if (_customStage is not { SpawnSoldier: false })
            _soldierSpawner.SetSpawner(feature.SoldierSpawnerId != 0 ? feature.SoldierSpawnerId : stage.SoldierSpawnerId);
        int boxes = feature.BoxSpawnerId != 0 ? feature.BoxSpawnerId : stage.BoxSpawnerId;
        _boxProxy.SetSpawner(_customStage is { BoxSpawnerId: not 0 } custom ? custom.BoxSpawnerId : boxes);
    }

    private void InitPower(SeasonStageData stage)
    {
        if (_isLadder)
        {
            long sum = 0;
            foreach (TroopData troop in Troops)
                sum += troop.Power;
            _stagePower = Troops.Count == 0 ? 0 : sum / Troops.Count;
        }
        else
        {
            _stagePower = _isChampionAvg || _customStage is { AveragePower: true } ? FirstPower : Scaled(stage.GetStandardPower(_star));
        }
    }

    private long FirstPower => Troops.Count == 0 ? 0 : Troops[0].Power;

    /// <summary>A block of soldiers between the troop and the middle of the map.</summary>
    private void SpawnSoldiersNearbyGroup(int winStreak, int loseStreak)
    {
        if (winStreak == 0 && loseStreak == 0)
            return;
        _troopsProxy.Manager.UpdateTroopsRank();
        TroopData? troop = Troops.Find(troop => troop.IsControlByAI ? winStreak >= 1 : loseStreak >= 1);
        if (troop == null)
            return;
        int count = winStreak >= 1 ? ByStreak(_winStreakSoldiers, winStreak) : ByStreak(_loseStreakSoldiers, loseStreak);
        fix distance = StageFurnisher.RowsOf(count) + troop.PickUpRadius;
        fix3 position = troop.Position;
        bool isBeyondMiddle = position.z > _mapProxy.Manager.Current.Size.y * fix.Half;
        _furnisher.SpawnSoldiers(position.x, isBeyondMiddle ? position.z - distance : position.z + distance, count);
    }

    private static int ByStreak(int[]? values, int streak) =>
        values is { Length: > 0 } ? values[int.Min(streak, values.Length - 1)] : 0;
}
