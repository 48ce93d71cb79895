namespace CSCommon.Fight;

/// <summary>Times the volleys of one fight.</summary>
public class BulletEmitter(RoleData attacker, SkillData skill, Action<int, bool> emitCallback)
{
    private BulletEmission _emission = null!;
    private fix _interval;
    private fix _elapse;
    private bool _isFirst;

    // Falls below zero while extra volleys are shot.
    private int _times;

    public RoleData Attacker { get; private set; } = attacker;
    public SkillData Skill { get; private set; } = skill;

    // ---- what rogue-like abilities change while it runs

    /// <summary>Extra volleys, and extra bullets in each.</summary>
    public int TimesAdd { get; set; }

    public int EmmitCountAdd { get; set; }

    /// <summary>Share by which the interval is shorter, and seconds by which it is longer.</summary>
    public fix CdDecMul { get; set; }

    public fix IntervalAdd { get; set; }

    /// <summary>Volleys still to come.</summary>
    public int Times => _times + TimesAdd + GetExtraNormalAtkCastTime();

    /// <summary>Serves the next fight.</summary>
    public void Reuse(RoleData attacker, SkillData skill)
    {
        Attacker = attacker;
        Skill = skill;
    }

    public void Set(BulletEmission emission)
    {
        TimesAdd = 0;
        EmmitCountAdd = 0;
        CdDecMul = fix.Zero;
        IntervalAdd = fix.Zero;
        _emission = emission;
        _interval = GetEmissionInterval();
        _times = emission.Times;
        _elapse = fix.Zero;
        _isFirst = true;
    }

    /// <summary>One volley a frame at most; the first is due when the delay has passed.</summary>
    /// <returns>Whether no volley is left.</returns>
    public bool Update(fix dt)
    {
        if (Times < 1)
            return true;
        _elapse += dt;
        if (_elapse < _emission.Delay)
            return false;
        _interval += dt;
        fix interval = GetEmissionInterval();
        if (CdDecMul != fix.Zero)
            interval *= fix.One - CdDecMul;
        if (_interval >= interval)
        {
            _interval = _isFirst ? fix.Zero : _interval - interval;
            _isFirst = false;
            _times--;
            emitCallback(_emission.Bullet, false);
        }
        return Times < 1;
    }

    public fix GetEmissionInterval() => _emission.Interval + IntervalAdd;

    public int GetExtraNormalAtkCastTime() => Skill.IsNormalAttack && Attacker is HeroData hero ? hero.ExtraNormalAtkCastTimes : 0;
}
