namespace CSCommon.Fight;

/// <summary>The weakest soldiers of a troop die at once, and a little later their hero grows stronger.</summary>
public sealed class FightTyrantsRage : FightBase
{
    private static readonly Comparison<SoldierData> WeakestFirst = (a, b) => a.Power.CompareTo(b.Power);

    private TroopsProxy _troopsProxy = null!;
    private RoleProxy _roleProxy = null!;
    private fix _elapse;
    private fix _delay;
    private fix _percentage;

    /// <summary>Those who die, the weakest first.</summary>
    public List<SoldierData> SoldierList { get; } = [];

    public override fix3 AttackPoint => fix3.zero;

    public override void Init(FightProxy fightProxy, FightCalculator fightCalculator)
    {
        base.Init(fightProxy, fightCalculator);
        _troopsProxy = fightProxy.RetrieveProxy<TroopsProxy>();
        _roleProxy = fightProxy.RetrieveProxy<RoleProxy>();
    }

    public override void Start(RoleData attacker, SkillData skill, bool isDoubleHit)
    {
        Attacker = attacker;
        Skill = skill;
        _elapse = fix.Zero;
        if (!HasParameters(2))
        {
            _fightProxy.FightEnd(this);
            return;
        }
        if (attacker is HeroData)
            _fightCalculator.PrepareFightDamage(attacker, skill, this, false);
        _percentage = skill.Parameter![0];
        _delay = skill.Parameter[1];
        if (attacker.Group is TroopData troop)
            KillWeakest(troop);
    }

    public override void Update(fix dt)
    {
        _elapse += dt;
        if (_elapse < _delay)
            return;
        RemoveBodies();
        // The price is paid: the buffs come for certain.
        Skill.CanAddBuff = true;
        List<SkillData.BuffInfo>? buffs = Skill.SelfBuff;
        for (int i = 0; i < buffs?.Count; i++)
            _fightCalculator.AddBuff(Attacker, Attacker, Skill, buffs[i]);
        _fightProxy.FightEnd(this);
    }

    public override void StopFight() => RemoveBodies();

    private void KillWeakest(TroopData troop)
    {
        for (int i = 0; i < troop.Soldiers.Count; i++)
        {
            if (troop.Soldiers[i] is { IsWaitingBorn: false, IsDead: false })
                SoldierList.Add(troop.Soldiers[i]);
        }
        BattleSort.Sort(SoldierList, WeakestFirst);
        int count = int.Max(fix.FloorToInt(SoldierList.Count * _percentage), 1);
        if (count < SoldierList.Count)
            SoldierList.RemoveRange(count, SoldierList.Count - count);
        for (int i = 0; i < SoldierList.Count; i++)
        {
            SoldierData soldier = SoldierList[i];
            _roleProxy.StopMove(soldier, false);
            soldier.Hp = fix.Zero;
            _troopsProxy.RoleDie(soldier, true, false);
        }
    }

    // They have left their troop before; now they leave the field.
    private void RemoveBodies()
    {
        for (int i = 0; i < SoldierList.Count; i++)
            _roleProxy.RoleDie(SoldierList[i], true);
        SoldierList.Clear();
    }
}
