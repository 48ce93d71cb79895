using CSCommon.ClanBoss.Data;
using Protocol;
using StatisticsEnum = CSCommon.ClanBoss.Data.ClanBossPollData.StatisticsEnum;

namespace CSCommon.ClanBoss;

/// <summary>Members of a clan against its boss. The more damage they do, the stronger the monsters grow.</summary>
public class ClanBossProxy(GameFacade facade) : MonsterHuntProxy<ClanBossData>(facade), ICameraSetup
{
    private const int IncDamageMisc = 135;
    private const int ScoreMisc = 144;
    private const int ScoreFactors = 4;

    private readonly HeroRecorder _statistics = new();

    /// <summary>How far each troop has come. Every client counts for all of them: what the monsters gain is the same for everybody.</summary>
    private readonly Dictionary<GroupData, Progress> _progress = [];

    private BuffProxy _buffProxy = null!;
    private WildMonsterProxy _wildMonsterProxy = null!;
    private ClanBossManager? _manager;
    private ClanBossPollData? _pollData;
    private List<ClanBossHpThresholdData> _thresholds = [];
    private CsPworldLeaveClanLegion _leaveReq = new();
    private fix[] _playerCountToIncDamage = [];
    private int[] _scoreFactor = [];
    private int _killMonsters;
    private fix _incDamage;

    private sealed class Progress
    {
        public long Damage;

        /// <summary>Steps that are passed.</summary>
        public int Steps;
    }

    public ClanBossManager Manager => _manager ??= new();
    public override bool KeepsStatistics => false;

    public override fix IncDamage => _incDamage;

    public float CameraSize => Current?.CameraSize ?? 0f;
    fix ICameraSetup.CameraSizeOffset => CameraSize;

    public override void Start()
    {
        base.Start();
        _buffProxy = RetrieveProxy<BuffProxy>();
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
        MiscConfig.Get(IncDamageMisc, out fix[]? increases);
        _playerCountToIncDamage = increases ?? [];
        if (MiscConfig.Get(ScoreMisc, out int[]? factors) && factors!.Length < ScoreFactors)
            Log.Error($"The misc row {ScoreMisc} has {factors.Length} factors instead of {ScoreFactors}, the others are 0");
        _scoreFactor = factors ?? [];
        Array.Resize(ref _scoreFactor, ScoreFactors);
    }

    public override void Clear()
    {
        base.Clear();
        _statistics.Clear();
        _progress.Clear();
        _pollData = null;
        _thresholds = [];
        _incDamage = fix.Zero;
        _killMonsters = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _leaveReq = new();
        _incDamage = _playerCountToIncDamage.Length == 0 || msgBody.Players.Count == 0
            ? fix.Zero
            : _playerCountToIncDamage[(msgBody.Players.Count - 1) % _playerCountToIncDamage.Length];
    }

    protected override ClanBossData? FindConfig()
    {
        _pollData = Manager.GetBossPollConfig(DungeonId);
        if (_pollData == null)
            return null;
        _thresholds = Manager.GetHpThresholdConfig(_pollData.HpThresholdGroup) ?? [];
        return Manager.GetBossConfig(_pollData.StageId);
    }

    protected override void CreateHunters()
    {
        StageProxy.CreatePlayer(Current!.InitialSoldiers, true, false);
        if (TroopsProxy.Manager.MyTroop is { } troop)
            _statistics.Add(troop);
        _statistics.FillReport(_ => true, _leaveReq.HurtData);
        StageProxy.CreateTeam(true);
    }

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        // Summons have troops of their own. What they do counts for nobody, nor does what robots do.
        if (attacker?.Group is not TroopData troop || !StageProxy.TroopInfos.ContainsKey(troop.Id)
            || troop.OnlineState == PworldPlayerState.PpsRobot)
        {
            return;
        }
        if (!_progress.TryGetValue(troop, out Progress? progress))
            _progress.Add(troop, progress = new());
        int counted = _pollData!.Statistics != StatisticsEnum.SpecificMonster || _pollData.ContainsMonster(target.SerialNumber) ? damage : 0;
        progress.Damage += counted;
        CheckThreshold(progress);
        if (!troop.IsMine)
            return;
        _statistics.TakeDamage(attacker, target, damage);
        AddDamage(counted);
    }

    // One step a hit. The monsters gain what the step after it says: the first one's buffs are never used.
    private void CheckThreshold(Progress progress)
    {
        if (progress.Steps >= _thresholds.Count || progress.Damage < _thresholds[progress.Steps].Threshold)
            return;
        if (++progress.Steps < _thresholds.Count && _thresholds[progress.Steps].MonsterBuff is { } buffs)
            StrengthenMonsters(buffs);
    }

    private void StrengthenMonsters(SkillData.BuffInfo[] buffs)
    {
        // A buff may kill.
        List<MonsterGroupData> groups = _wildMonsterProxy.Manager.Groups;
        for (int i = 0; i < groups.Count; i++)
        {
            MonsterGroupData group = groups[i];
            Strengthen(group.Leaders, buffs);
            Strengthen(group.Followers, buffs);
        }
    }

    private void Strengthen(List<RoleData> monsters, SkillData.BuffInfo[] buffs)
    {
        for (int i = 0; i < monsters.Count; i++)
            _buffProxy.AddBuffToMonster(monsters[i], buffs);
    }

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage)
    {
        if (target.Group is { IsMine: true })
            _statistics.TakeHurt(target, damage);
    }

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp)
    {
        if (attacker?.Group is { IsMine: true })
            _statistics.TakeHeal(attacker, hp);
    }

    public override void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (!IsEnabled || GameState.IsFinished)
            return;
        if (monster.SerialNumber == Current!.BossId)
            GameOver(true);
        else if (attacker?.Group is { IsMine: true } && _pollData!.ContainsMonster(monster.SerialNumber))
            _killMonsters++;
    }

    /// <summary>Everybody fights for himself: his own troop's end is his defeat.</summary>
    public override void TroopDie(TroopData troop)
    {
        if (troop.IsMine)
            GameOver(false);
    }

    /// <summary>Who holds out has won.</summary>
    public override void TimeUp() => GameOver(true);

    protected override void GameOver(bool isWin)
    {
        _leaveReq.IsWin = isWin;
        _leaveReq.HurtVal = Damage;
        _leaveReq.ScoreVal = CalculateScore();
        _leaveReq.RankScoreVal = RankScore();
        StageProxy.GameOver(_leaveReq);
    }

    private int RankScore() =>
        TroopsProxy.Manager.MyTroop is { } troop && _progress.TryGetValue(troop, out Progress? progress) && progress.Steps > 0
            ? _thresholds[progress.Steps - 1].Score
            : 0;

    public long CalculateScore() => _pollData?.Statistics switch
    {
        StatisticsEnum.SpecificMonster => _scoreFactor[0] * Damage / 10000,
        StatisticsEnum.Damage => _scoreFactor[1] * Damage / 10000,
        StatisticsEnum.DamageAndKillMonsters => Damage * _scoreFactor[3] / 10000 + _scoreFactor[2] * _killMonsters,
        _ => 0,
    };
}
