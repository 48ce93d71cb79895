using CSCommon.Bullet;
using CSCommon.Skill;

namespace Ombrel.Simulation.Tests.Fight;

/// <summary>An open field whose soldiers and heroes know how to strike. Everybody has 100 hit points and 10 damage.</summary>
public sealed class FightField : IDisposable
{
    public const int HeroAttack = 101;
    public const int SoldierAttack = 102;

    private static readonly CsFrame Frame = new();

    private readonly TroopField _field;

    public FightField(string skills = "", params (string Table, string Rows)[] tables) : this(SoldierAttack, skills, tables)
    {
    }

    /// <param name="soldierAttack">The skill that soldiers ask for.</param>
    /// <param name="skills">Rows of the skill table beside the two attacks, or in place of them.</param>
    public FightField(int soldierAttack, string skills, params (string Table, string Rows)[] tables)
    {
        string rows = skills;
        foreach (int id in (int[])[HeroAttack, SoldierAttack])
        {
            if (!skills.Split('\n').Any(row => row.StartsWith($"{id}|")))
                rows += "\n" + SkillRow.Attack(id);
        }
        _field = new TroopField([("Skill", rows), ("SoliderLevelDef", $"9101001|||{soldierAttack}|{soldierAttack}"), .. tables]);
    }

    public TestGame Game => _field.Game;
    public FightProxy Fights => Game.Get<FightProxy>();
    public FightCalculator Calculator => Fights.Calculator;
    public SkillProxy Skills => Game.Get<SkillProxy>();
    public TroopsProxy Troops => _field.Troops;
    public GroupAdapterProxy Groups => _field.Groups;

    /// <summary>A troop in full health; its camp is its id.</summary>
    public TroopData Troop(uint id, double x, int soldiers, int heroes = 1)
    {
        TroopData troop = _field.Troop(id, (int)id, TroopField.At(x, 20), soldiers, heroes);
        foreach (HeroData hero in troop.Heroes)
        {
            Skills.AddHeroAttack(hero, HeroAttack, false);
            hero.Attribute.Copy(hero.BaseAttribute);
            hero.Hp = hero.MaxHp;
        }
        return troop;
    }

    public SkillData Skill(int id) => Skills.Manager.GetSkillConfig(id)!;

    /// <summary>The whole battle goes on.</summary>
    public void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            _field.Stage.Time += LogicFrame.FrameIntervalF;
            Game.Step();
        }
    }

    /// <summary>Only the fights that were started go on, with their bullets and pushes; nobody starts one by himself.</summary>
    public void StepFights(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            _field.Stage.Time += LogicFrame.FrameIntervalF;
            Game.Get<MotionProxy>().EnterFrame(LogicFrame.FrameIntervalF, Frame);
            Fights.EnterFrame(LogicFrame.FrameIntervalF, Frame);
            Game.Get<BulletProxy>().EnterFrame(LogicFrame.FrameIntervalF, Frame);
        }
    }

    public void Kill(RoleData role, RoleData? killer = null) => Calculator.TakeDamage(
        role, fix.MaxValue, killer, FightCalculator.DamageType.Skill, false, true, OtherDamageType.None, 0, null, false);

    /// <summary>One use of a skill, from its start to its end.</summary>
    public void Strike(RoleData attacker, RoleData target, int skill = SoldierAttack)
    {
        attacker.Target = target;
        target.Position = attacker.Position;
        Fights.StartFight(attacker, Skill(skill), false, null);
        StepFights(20);
    }

    public void Dispose() => _field.Dispose();
}
