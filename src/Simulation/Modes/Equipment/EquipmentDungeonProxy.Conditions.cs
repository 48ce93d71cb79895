/*
 * Keeps the tally of an equipment dungeon and decides from it when the battle ends and with how
 * many stars. Events such as a monster's birth or death, a prop picked up or a sub group's death
 * update the counters, and those that matter to a pass condition go on to CheckDungeonPass. That
 * asks IsAllPass, lets CalculateStar refresh and count the stars, and sends the result. EnterFrame
 * refreshes the stars between events. SetCaresMonster and SetStarCondition prepare the tally when
 * the troops are created, and ClearRecords empties it.
 */
using Protocol;
using PassCondition = CSCommon.EquipmentDungeon.Data.EquipmentDungeonData.PassConditionEnum;
using ScoreCondition = CSCommon.EquipmentDungeon.Data.EquipmentDungeonData.ScoreConditionEnum;

namespace CSCommon.EquipmentDungeon;

// What has been done so far, and whether it is enough.
public partial class EquipmentDungeonProxy
{
    /// <summary>Only monsters that a condition names are counted.</summary>
    private readonly Dictionary<int, int> _killMonsterCount = [];

    private readonly Dictionary<int, int> _collectedPropCount = [];
    /// <summary>
    /// The heroes of the player's troop by career and by country are counted once at the start, so
    /// later losses don't lower these numbers.
    /// </summary>
    private readonly Dictionary<int, int> _careerCount = [];
    private readonly Dictionary<int, int> _countryCount = [];

    // By the number of the guide monster's death, counted from 1.
    private readonly Dictionary<int, int> _heroCountWhenBossDie = [];
    private readonly Dictionary<int, int> _soldierCountWhenBossDie = [];

    /// <summary>As the scripts know them.</summary>
    private readonly bool[] _star = new bool[3];

    private int _specificMonsterBornTimes;
    private int _specificMonsterDeadCount;
    /// <summary>
    /// The last dead sub group that a pass condition names, or 0 as long as there is none.
    /// </summary>
    private int _deadSubGroup;

    /// <summary>
    /// Called by Clear, so that no count and no lit star is carried into the next dungeon.
    /// </summary>
    private void ClearRecords()
    {
        _specificMonsterBornTimes = _specificMonsterDeadCount = _deadSubGroup = 0;
        _killMonsterCount.Clear();
        _collectedPropCount.Clear();
        _careerCount.Clear();
        _countryCount.Clear();
        _heroCountWhenBossDie.Clear();
        _soldierCountWhenBossDie.Clear();
        Array.Clear(_star);
    }

    /// <summary>
    /// Enters each wanted monster with zero, since RecordKillMonster counts only ids that it finds
    /// here. TryAdd lets a pass condition and a star name the same monster.
    /// </summary>
    private void SetCaresMonster(EquipmentDungeonData dungeon)
    {
        foreach (EquipmentDungeonData.PassConditionInfo condition in dungeon.PassCondition)
        {
            if (condition.Condition == PassCondition.KillMonster)
                _killMonsterCount.TryAdd(condition.Id, 0);
        }
        foreach (EquipmentDungeonData.ScoreConditionInfo[] star in dungeon.ScoreCondition)
        {
            foreach (EquipmentDungeonData.ScoreConditionInfo condition in star)
            {
                if (condition.Condition == ScoreCondition.KillMonster)
                    _killMonsterCount.TryAdd(condition.Id, 0);
            }
        }
    }

    /// <summary>
    /// Reads the player's troop, so it has to run after CreatePlayer; without a troop nothing is
    /// counted.
    /// </summary>
    private void SetStarCondition()
    {
        foreach (HeroData hero in MyTroop?.Heroes ?? [])
        {
            Count(_countryCount, (int)hero.Country);
            Count(_careerCount, (int)hero.Career);
        }
    }

    private static int Count(Dictionary<int, int> counts, int id) => counts[id] = counts.GetValueOrDefault(id) + 1;

    /// <summary>
    /// An id that isn't in the dictionary fails, even if the number wanted is 0. With 3 wanted, a
    /// count of 2 fails and 3 is enough.
    /// </summary>
    private static bool Has(Dictionary<int, int> counts, ConditionInfo condition) =>
        counts.TryGetValue(condition.Id, out int count) && count >= condition.Number(1);

    public override void AddMonster(MonsterData monster)
    {
        if (Current is not { } dungeon)
            return;
        monster.Country = dungeon.Country;
        // MonsterDie asks for the same kind of group, so births and deaths are counted over the
        // same monsters.
        if (monster.Group is MonsterGroupData && dungeon.CheckPassCondition(PassCondition.SpecificMonsterDeadCount, monster.SerialNumber) != null)
            _specificMonsterBornTimes++;
    }

    /// <summary>Kills by anybody count, but only the player's make the dungeon pass at once.</summary>
    public override void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (Current is not { } dungeon || monster.Group is not MonsterGroupData)
            return;
        int id = monster.SerialNumber;
        // Recorded before the checks, so that this death already counts for the conditions and
        // stars worked out below.
        RecordKillMonster(id);
        // The death of a monster that had to live ends the dungeon at once, whatever the other
        // conditions say.
        if (dungeon.CheckPassCondition(PassCondition.SpecificMonsterAlive, id) != null)
        {
            CheckDungeonPass(true);
        }
        else if (dungeon.CheckPassCondition(PassCondition.SpecificMonsterDeadCount, id) is { } limit)
        {
            // Number(2) is the death that ends it: at 3, the first two are only counted and the
            // third calls for the result.
            if (++_specificMonsterDeadCount >= limit.Number(2))
                CheckDungeonPass(true);
        }
        else if (attacker?.Group is { IsMine: true }
            && dungeon.CheckPassCondition(PassCondition.KillMonster, id) is { } wanted && Has(_killMonsterCount, wanted))
        {
            CheckDungeonPass(false);
        }
    }

    private void RecordKillMonster(int id)
    {
        if (_killMonsterCount.ContainsKey(id))
            Count(_killMonsterCount, id);
        if (!IsGuideMonster(id) || MyTroop is not { } troop)
            return;
        // Both dictionaries get one entry per death, so their size gives the next number: the
        // third death of a guide monster is stored under 3. A star condition names that number as
        // its Id and the least count as Number(1).
        int kill = _heroCountWhenBossDie.Count + 1;
        int soldiers = 0;
        foreach (HeroData hero in troop.Heroes)
            soldiers += CarriedHeroes.CountSoldiers(troop, hero) ?? 0;
        _heroCountWhenBossDie[kill] = troop.Heroes.Count;
        _soldierCountWhenBossDie[kill] = soldiers;
    }

    public override void PickUpProp(GroupData group, DropData drop)
    {
        // Pick-ups by other groups are ignored. If 3 are wanted, the first two are only counted,
        // while the third and later ones test the whole dungeon.
        if (!group.IsMine || Current?.CheckPassCondition(PassCondition.CollectProp, drop.Id) is not { } condition)
            return;
        if (Count(_collectedPropCount, drop.Id) >= condition.Number(1))
            CheckDungeonPass(false);
    }

    public override void SubGroupDie(int subGroup)
    {
        if (Current?.CheckPassCondition(PassCondition.SubGroupDie, subGroup) == null)
            return;
        // Set before the check, because IsPass compares it with the Id of the condition.
        _deadSubGroup = subGroup;
        CheckDungeonPass(true);
    }

    /// <summary>A passed dungeon ends with its stars, one that is over without with none.</summary>
    private void CheckDungeonPass(bool isEnding)
    {
        // isEnding matters only without a pass: true then ends the battle with 0 stars, false lets
        // it go on.
        bool isPassed = IsAllPass();
        if (!isPassed && !isEnding)
            return;
        StageProxy.GameOver(new CsPworldLeaveEquipment { Star = isPassed ? CalculateStar() : 0 });
    }

    private bool IsAllPass()
    {
        // One unmet condition is enough to fail; an empty list passes.
        foreach (EquipmentDungeonData.PassConditionInfo condition in Current?.PassCondition ?? [])
        {
            if (!IsPass(condition))
                return false;
        }
        return true;
    }

    /// <summary>
    /// HoldPosition compares whole seconds: with 60 wanted, 59.9 is cut to 59 and fails. A kind
    /// that isn't listed here counts as passed.
    /// </summary>
    private bool IsPass(EquipmentDungeonData.PassConditionInfo condition) => condition.Condition switch
    {
        PassCondition.KillMonster => Has(_killMonsterCount, condition),
        PassCondition.CollectProp => Has(_collectedPropCount, condition),
        PassCondition.HoldPosition => fix.FloorToInt(StageProxy.Time) >= condition.Number(0),
        PassCondition.SpecificMonsterAlive => _roleProxy.Manager.GetRoleBySerialNumber(condition.Id) is { IsDead: false },
        PassCondition.SpecificMonsterDeadCount =>
            _specificMonsterBornTimes >= condition.Number(1) && _specificMonsterDeadCount <= condition.Number(2),
        PassCondition.SubGroupDie => _deadSubGroup == condition.Id,
        _ => true,
    };

    private int CalculateStar()
    {
        // Refreshed here because the event that ends the battle may have changed a star since the
        // last frame.
        UpdateStar();
        int count = 0;
        foreach (bool isLit in _star)
            count += isLit ? 1 : 0;
        return count;
    }

    private void UpdateStar()
    {
        for (int i = 0; i < _star.Length; i++)
        {
            bool isLit = CheckStar(Current!.ScoreCondition[i]);
            // The scripts are told of changes only. A star can go out again, as with Time once its
            // seconds are exceeded.
            if (isLit == _star[i])
                continue;
            HostLuaBridge.EquipmentDungeonUpdateStar(i, isLit);
            _star[i] = isLit;
        }
    }

    /// <summary>The conditions from <see cref="ScoreCondition.Pass"/> on decide alone: what follows them isn't read.</summary>
    private bool CheckStar(EquipmentDungeonData.ScoreConditionInfo[] conditions)
    {
        foreach (EquipmentDungeonData.ScoreConditionInfo condition in conditions)
        {
            bool isMet = IsMet(condition);
            // For KillMonster, Pass, Time in this order, an unmet KillMonster gives false at once;
            // a met one leads on to Pass, which gives true, and Time isn't reached. An empty list
            // gives true.
            if (!isMet || condition.Condition is >= ScoreCondition.Pass and <= ScoreCondition.KeepSoldierWhenKillBoss)
                return isMet;
        }
        return true;
    }

    /// <summary>
    /// Times are cut to whole seconds first: a Time of 90 is still met at 90.9, and 100.5 out of
    /// 180 leaves 80. Without a troop, RemainSoldiers and RemainHeroes compare null and fail.
    /// SpecificMonsterHp compares a fraction, so a Fix(1) of 0.5 asks for half of the health.
    /// </summary>
    private bool IsMet(EquipmentDungeonData.ScoreConditionInfo condition) => condition.Condition switch
    {
        ScoreCondition.Time => fix.FloorToInt(StageProxy.Time) <= condition.Number(0),
        ScoreCondition.KillMonster => Has(_killMonsterCount, condition),
        ScoreCondition.RemainSoldiers => MyTroop?.Followers.Count >= condition.Number(0),
        ScoreCondition.RemainHeroes => MyTroop?.Leaders.Count >= condition.Number(0),
        ScoreCondition.CollectProp => Has(_collectedPropCount, condition),
        ScoreCondition.LeftTime => fix.FloorToInt(StageProxy.TotalTime) - fix.FloorToInt(StageProxy.Time) >= condition.Number(0),
        ScoreCondition.SpecificMonsterHp => _roleProxy.Manager.GetRoleBySerialNumber(condition.Id) is { IsDead: false } monster
            && monster.Hp / monster.MaxHp >= condition.Fix(1),
        ScoreCondition.SpecificMonsterAliveCount => _roleProxy.Manager.GetRoleByCount(condition.Id) >= condition.Number(1),
        ScoreCondition.SpecificCountry => Has(_countryCount, condition),
        ScoreCondition.SpecificCareer => Has(_careerCount, condition),
        ScoreCondition.KeepHeroWhenKillBoss => Has(_heroCountWhenBossDie, condition),
        ScoreCondition.KeepSoldierWhenKillBoss => Has(_soldierCountWhenBossDie, condition),
        _ => true,
    };
}
