using CSCommon.Campaign.Data;
using Protocol;

namespace CSCommon.Campaign;

/// <summary>
/// One enemy after another, and for every fight the player chooses a troop. A troop that loses is used up; the enemy
/// waits for the next one with its wounds.
/// </summary>
public class CampaignProxy(GameFacade facade) : AutoBattleProxy<CampaignData>(facade)
{
    private static readonly fix3 OffTheMap = new(0, 0, -100);

    private readonly List<TroopData> _aliveList = [];
    private readonly Dictionary<uint, CampaignPlayerInfo> _playerInfo = [];

    /// <summary>Of the troops that have fought the current wave.</summary>
    private readonly HeroRecorder _statistics = new();

    private SkillProxy _skillProxy = null!;
    private RoleProxy _roleProxy = null!;
    private BuffProxy _buffProxy = null!;
    private CampaignManager? _manager;
    private CampaignWaveData? _wave;
    private CsPworldLeaveBattle _csLeaveReq = new();
    private int _dungeonId;
    private int _waveIndex;
    private int _passWave;
    private fix _waveTime;
    private WaveResultEnum _lastWaveResult;

    /// <summary>The scripts have to choose a troop.</summary>
    private bool _waitStart = true;

    /// <summary>The field is as the last fight left it.</summary>
    private bool _waitPrepareNextWave;

    public enum WaveResultEnum { None, Lose, Win, TimeOut }

    public CampaignManager Manager => _manager ??= new();

    /// <summary>Seconds that a fight of the current wave may last.</summary>
    public fix WaveTime => _wave?.Time ?? fix.Zero;

    public override fix? FightTime => WaveTime;
    public override bool ShowsOwnTime => true;
    public override bool KeepsDeadTroops => true;
    public override bool ChoosesFighters => true;

    public override void Start()
    {
        base.Start();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _aliveList.Clear();
        _playerInfo.Clear();
        _statistics.Clear();
        _wave = null;
        _dungeonId = _waveIndex = _passWave = 0;
        _waveTime = fix.Zero;
        _lastWaveResult = WaveResultEnum.None;
        _waitStart = true;
        _waitPrepareNextWave = false;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _dungeonId = msgBody.Req?.DefId ?? 0;
        _csLeaveReq = new();
    }

    protected override CampaignData? FindConfig()
    {
        CampaignData? campaign = Manager.GetCampaignConfig(_dungeonId);
        if (campaign is { Wave.Length: 0 })
            Log.Error("当前战役波次没有配置， id: " + _dungeonId);
        _wave = campaign is { Wave.Length: > 0 } ? Manager.GetCampaignWaveConfig(campaign.Wave[0]) : null;
        return _wave == null ? null : campaign;
    }

    protected override void CreateTroops()
    {
        StageProxy.CreatePlayer(StageProxy.InitialSoldiers, false, false);
        StageProxy.CreateTeam(true);
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
        {
            _aliveList.Add(troop);
            _playerInfo[troop.Id] = CampaignPlayerInfo.Of(troop, _skillProxy.Manager);
            Place(troop, OffTheMap, troop.Rotation);
        }
        CreateEnemy();
    }

    private void CreateEnemy()
    {
        EnemyTroops.Clear();
        TroopData? enemy = CreateRobot(
            StageProxy.AllocRobotName(), Config.RedCamp, _wave!.RobotId, _wave.Power, 1, fix.Pi + fix.PiOver2, StageProxy.InitialSoldiers);
        if (enemy != null)
            EnemyTroops.Add(enemy);
    }

    /// <summary>Nobody fights before the first troop is chosen.</summary>
    protected override void EnableAi()
    {
        if (MyTroops.Count > 0)
            base.EnableAi();
    }

    /// <summary>Sends a troop of the player into the next fight. Troops that are used up, and all others, stay where they are.</summary>
    public override void GoFight(uint troopId)
    {
        if (!_waitStart || GameState.IsFinished || _aliveList.Find(alive => alive.Id == troopId) is not { } troop)
            return;
        if (_waitPrepareNextWave)
        {
            // The input that asks for it never comes by itself, so this is the usual way.
            Log.Detail("没有正确调用PrepareNextWave方法，这可能会导致校验不过");
            PrepareNextWave();
            if (GameState.IsFinished)
                return;
        }
        _waitStart = false;
        _waveTime = fix.Zero;
        MyTroops.Clear();
        MyTroops.Add(troop);
        Place(troop, StageProxy.SpawnPointAt(0), NorthwardRotation);
        TroopsProxy.SetObservedTroop(troop);
        WaitForNextRound();
    }

    protected override void EnterNextRound()
    {
        AddRecorder(MyTroops[0]);
        AddBuffs(MyTroops, _wave!.MyBuff);
        AddBuffs(EnemyTroops, _wave.EnemyBuff);
        EnableAi();
        TellRoundStart(_waveIndex);
        Fight(LogicFrame.FrameIntervalF);
    }

    /// <summary>A wave that is fought again goes on with its record.</summary>
    private void AddRecorder(TroopData troop)
    {
        RepeatedField<CsBattleRecordLevel> levels = _csLeaveReq.Records;
        if (levels.Count == 0 || levels[^1].Level != _wave!.Id)
        {
            levels.Add(new CsBattleRecordLevel { Level = _wave!.Id });
            _statistics.Clear();
        }
        _statistics.Add(troop);
        var player = new CsBattleRecordPlayer { Uin = troop.Id };
        _statistics.FillReport(unit => unit.Group == troop, player.Heros);
        levels[^1].Players.Add(player);
    }

    private void AddBuffs(List<TroopData> side, SkillData.BuffInfo[]? buffs)
    {
        foreach (TroopData troop in side)
        {
            foreach (SkillData.BuffInfo buff in buffs ?? [])
                _buffProxy.AddBuff(troop.MainLeader, troop.MainLeader, buff.Target, buff.BuffId, buff.Level, 0);
        }
    }

    protected override void Fight(fix deltaTime)
    {
        if (_waitStart)
            return;
        // Both may fall in one frame: a fallen enemy is a won fight.
        if (EnemyTroops is [{ IsDead: true }])
        {
            WaveEnd(WaveResultEnum.Win);
            return;
        }
        if (!MyTroopLives)
        {
            WaveEnd(WaveResultEnum.Lose);
            return;
        }
        base.Fight(deltaTime);
        _waveTime += deltaTime;
        if (_waveTime < WaveTime)
        {
            HostLuaBridge.UpdateStageTime(WaveTime - _waveTime);
            return;
        }
        WaveEnd(WaveResultEnum.TimeOut);
        HostLuaBridge.UpdateStageTime(0f);
    }

    private void WaveEnd(WaveResultEnum result)
    {
        _lastWaveResult = result;
        _waitStart = _waitPrepareNextWave = true;
        HostLuaBridge.WaveEnd(_waveIndex, (int)result);
        if (result == WaveResultEnum.Win)
            _passWave++;
        else
            _aliveList.Remove(MyTroops[0]);
        if (_aliveList.Count == 0 || _passWave == Current!.Wave.Length)
            GameOver(result == WaveResultEnum.Win);
    }

    /// <summary>Clears the field after a fight: the player's troop leaves it, and the enemy goes back to its place or is followed by the next.</summary>
    public void PrepareNextWave()
    {
        if (!_waitPrepareNextWave)
            return;
        _waitPrepareNextWave = false;
        if (MyTroopLives)
            RecoveryState(MyTroops[0], OffTheMap, MyTroops[0].Rotation);
        if (_lastWaveResult == WaveResultEnum.Win)
            EnterNextWave();
        else if (EnemyTroops.Count > 0)
            RecoveryState(EnemyTroops[0], StageProxy.SpawnPointAt(1), SouthwardRotation);
    }

    /// <summary>Where the tables lack the next enemy, the campaign ends with what was won.</summary>
    private void EnterNextWave()
    {
        _wave = Manager.GetCampaignWaveConfig(Current!.Wave[++_waveIndex]);
        if (_wave == null)
            GameOver(false);
        else
            CreateEnemy();
    }

    /// <summary>The fight itself is decided when all deaths of the frame are known.</summary>
    public override void TroopDie(TroopData troop)
    {
        if (_aliveList.Remove(troop) && _aliveList.Count == 0 && _waitStart)
            GameOver(false);
    }

    /// <summary>Ends the campaign with what was won.</summary>
    protected override void GameOver(bool isWin)
    {
        _csLeaveReq.Level = _passWave > 0 ? Current!.Wave[_passWave - 1] : 0;
        StageProxy.GameOver(_csLeaveReq);
    }

    /// <summary>Of everybody who came, not only of those in the last fight.</summary>
    public override void FillPlayerState(ObjectPool<CsPlayerState> list)
    {
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
            troop.FillState(list.Add());
    }

    /// <summary>How a troop of the player is now.</summary>
    public CampaignPlayerInfo? GetCampaignPlayerInfo(uint troopId)
    {
        if (!_playerInfo.TryGetValue(troopId, out CampaignPlayerInfo? info) || TroopsProxy.Manager.GetTroopData(troopId) is not { } troop)
            return null;
        info.Refresh(troop, _roleProxy.Manager);
        return info;
    }

    /// <summary>The troop that fights for the player.</summary>
    public bool IsMyTeam(GroupData? group) => MyTroops.Count > 0 && group == MyTroops[0];

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage) => _statistics.TakeDamage(attacker, target, damage);

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage) => _statistics.TakeHurt(target, damage);

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp) => _statistics.TakeHeal(attacker, hp);
}
