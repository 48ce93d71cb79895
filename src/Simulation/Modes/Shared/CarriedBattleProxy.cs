using Protocol;

namespace CSCommon.Stage;

/// <summary>
/// One fight of a series: heroes come with what earlier fights left of them, sides with the strength and the buffs that
/// the server gave them, and the result says what the next fight starts with.
/// </summary>
public abstract class CarriedBattleProxy(GameFacade facade) : LineupBattleProxy(facade)
{
    public override bool KeepsStatistics => false;

    protected CarriedHeroes Heroes { get; private set; } = null!;

    protected abstract bool HealthInThousandths { get; }
    protected abstract CsPworldClanSmashPworldState AtkStates { get; }
    protected abstract CsPworldClanSmashPworldState DefStates { get; }
    protected virtual int EnemyLineupCount => LineupCount(1);

    /// <summary>What the server gave a side. A buff code is the buff's id times 100, and its level.</summary>
    protected sealed record Gifts(SideStrengthData? Strength, IReadOnlyList<int> Buffs);

    /// <summary>None for units that fight as they are.</summary>
    protected abstract Gifts? GiftsOf(RoleData role);

    public override void Start()
    {
        base.Start();
        Heroes = new(RetrieveProxy<SkillProxy>(), HealthInThousandths);
    }

    public override void Clear()
    {
        base.Clear();
        Heroes.Clear();
    }

    public override void ScaleBaseProperty(RoleData role)
    {
        if (IsEnabled && GiftsOf(role) is { } gifts)
            Heroes.Scale(role, gifts.Strength);
    }

    public override void RoleAddedToGroup(RoleData role)
    {
        if (!IsEnabled || GiftsOf(role) is not { } gifts)
            return;
        for (int i = 0; i < gifts.Buffs.Count; i++)
            BuffProxy.AddBuff(role, role, BuffData.TargetEnum.Target, gifts.Buffs[i] / 100, gifts.Buffs[i] % 100, 0);
    }

    /// <summary>The result's heroes of a side; none for a side that isn't carried on.</summary>
    protected abstract RepeatedField<CsPworldClanCityHero>? HeroInfoOf(HeroData hero);

    /// <summary>The fallen come first in the result, without their summoned likenesses. The hero is still in its troop.</summary>
    public override void HeroDie(HeroData hero)
    {
        if (IsEnabled && !GameState.IsFinished && !hero.IsSummoned)
            HeroInfoOf(hero)?.Add(Heroes.Fallen(hero));
    }

    protected override void AddRecorder()
    {
        LineupStrength.Reserve(AtkStates, LineupCount(0));
        LineupStrength.Reserve(DefStates, EnemyLineupCount);
        RecorderPower();
        base.AddRecorder();
    }

    private void RecorderPower()
    {
        RecorderPower(MyTroops, AtkStates);
        RecorderPower(EnemyTroops, DefStates);
    }

    private void RecorderPower(List<TroopData> side, CsPworldClanSmashPworldState state)
    {
        for (int i = 0; i < side.Count; i++)
        {
            GroupAdapterProxy.UpdateGroupPower(side[i], true);
            LineupStrength.Record(state, i, side[i].Power);
        }
    }

    /// <summary>The fallen stay on their side's list: their line-up's power counts on, and the first one names the winner.</summary>
    public override void TroopDie(TroopData troop)
    {
        RecorderPower();
        bool mine = troop.Camp == Config.BlueCamp;
        if (DuelPlusProxy.IsAllDie(mine ? MyTroops : EnemyTroops))
            GameOver(!mine);
    }

    /// <summary>Nobody has won.</summary>
    public override void TimeUp() => GameOver(0);

    protected override void GameOver(bool isWin) => GameOver((isWin ? MyTroops : EnemyTroops) is [var first, ..] ? first.Id : 0);

    private void GameOver(uint winner)
    {
        RemoveBuffs(MyTroops);
        RemoveBuffs(EnemyTroops);
        FillResult(winner);
    }

    /// <summary>Completes the result and ends the battle.</summary>
    protected abstract void FillResult(uint winner);
}
