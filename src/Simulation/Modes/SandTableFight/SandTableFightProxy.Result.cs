using Protocol;

namespace CSCommon.SandTableFight;

// What the fight cost both sides.
public partial class SandTableFightProxy
{
    private readonly Dictionary<(int Camp, int SerialNumber), HeroStart> _startOfHeroes = [];

    private readonly record struct HeroStart(int Hp, int? Soldiers);

    protected override void AddRecorder()
    {
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
        {
            foreach (HeroData hero in troop.Heroes)
            {
                var start = new HeroStart(fix.FloorToInt(hero.Hp), CarriedHeroes.CountSoldiers(troop, hero));
                if (!_startOfHeroes.TryAdd((troop.Camp, hero.SerialNumber), start))
                    Log.Error($"沙盘中的英雄配重复了，英雄id：{hero.SerialNumber}");
            }
        }
        base.AddRecorder();
    }

    protected override (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound()
    {
        var round = new CsSandboxRecordRound();
        _csLeave.Rounds.Add(round);
        return (round.HerosAtk, round.HerosDef);
    }

    protected override RepeatedField<CsPworldClanCityHero> HeroInfoOf(HeroData hero) =>
        hero.Group?.Camp == Config.BlueCamp ? _csLeave.AtkHeroInfo : _csLeave.DefHeroInfo;

    protected override void FillResult(uint winner)
    {
        _csLeave.WinUin = winner;
        _csLeave.Rounds[0].WinUin = winner;
        Heroes.FillHeroInfo(MyTroops, _csLeave.AtkHeroInfo);
        Heroes.FillHeroInfo(EnemyTroops, _csLeave.DefHeroInfo);
        (_csLeave.AtkDiedHeros, _csLeave.AtkDiedSoliders) = FillBattleDamage(_csLeave.AtkHeroInfo, Config.BlueCamp);
        (_csLeave.DefDiedHeros, _csLeave.DefDiedSoliders) = FillBattleDamage(_csLeave.DefHeroInfo, Config.RedCamp);
        StageProxy.GameOver(_csLeave);
    }

    private (int Heroes, int Soldiers) FillBattleDamage(RepeatedField<CsPworldClanCityHero> heroes, int camp)
    {
        int diedHeroes = 0, diedSoldiers = 0;
        foreach (CsPworldClanCityHero hero in heroes)
        {
            _startOfHeroes.TryGetValue((camp, hero.HeroId), out HeroStart start);
            if (hero.HeroHp == 0 && start.Hp > 0)
                diedHeroes++;
            // A hero with as many as everybody starts with has lost none, whatever it brought.
            if (hero.SoldierNum >= _initialSoldiers)
                continue;
            if (start.Soldiers == null)
                Log.Error("沙盘结算时找不到英雄记录的初始小兵数");
            else
                diedSoldiers += int.Max(start.Soldiers.Value - hero.SoldierNum, 0);
        }
        return (diedHeroes, diedSoldiers);
    }
}
