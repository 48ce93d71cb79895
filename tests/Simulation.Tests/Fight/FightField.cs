using CSCommon.Fight;
using CSCommon.Role.Data;
using CSCommon.Skill;
using CSCommon.Skill.Data;
using CSCommon.Troops;
using CSCommon.Troops.Data;
using Frame;
using Ombrel.Simulation.Tests.Troops;

namespace Ombrel.Simulation.Tests.Fight;

/// <summary>An open field whose soldiers and heroes know how to strike.</summary>
public sealed class FightField : IDisposable
{
    public const int HeroAttack = 101;
    public const int SoldierAttack = 102;

    private readonly TroopField _field;

    /// <param name="skills">Rows of the skill table beside the two attacks, or in place of them.</param>
    public FightField(string skills = "", params (string Table, string Rows)[] tables)
    {
        string rows = skills;
        foreach (int id in (int[])[HeroAttack, SoldierAttack])
        {
            if (!skills.Split('\n').Any(row => row.StartsWith($"{id}|")))
                rows += "\n" + SkillRow.Attack(id);
        }
        _field = new TroopField([("Skill", rows), ("SoliderLevelDef", $"9101001|||{SoldierAttack}|{SoldierAttack}"), .. tables]);
    }

    public TestGame Game => _field.Game;
    public FightProxy Fights => Game.Get<FightProxy>();
    public SkillProxy Skills => Game.Get<SkillProxy>();
    public TroopsProxy Troops => _field.Troops;
    public fix Time => _field.Stage.Time;

    public TroopData Troop(uint id, double x, int soldiers, int heroes = 1)
    {
        TroopData troop = _field.Troop(id, (int)id, TroopField.At(x, 20), soldiers, heroes);
        foreach (HeroData hero in troop.Heroes)
            Skills.AddHeroAttack(hero, HeroAttack, false);
        return troop;
    }

    public SkillData Skill(int id) => Skills.Manager.GetSkillConfig(id)!;

    public void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            _field.Stage.Time += LogicFrame.FrameIntervalF;
            Game.Step();
        }
    }

    public void Dispose() => _field.Dispose();
}
