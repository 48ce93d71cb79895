namespace Ombrel.Simulation.Tests.Buff;

public class SampleBuffTests
{
    private const int Aura = 1024;

    public static TheoryData<int> Buffs => [.. RowsOf("Buff").Select(cells => int.Parse(cells[0]))];

    [Theory]
    [MemberData(nameof(Buffs))]
    public void ABuffLeavesNothingBehind(int id)
    {
        using var field = new TroopField();
        TroopData troop = field.Troop(101, 1, TroopField.At(10, 20), soldiers: 3);
        HeroData giver = field.Troop(102, 2, TroopField.At(50, 20), soldiers: 0).Heroes[0];
        troop.IsControlByAI = true; // nobody decides for it
        giver.Attribute.Damage = 10;
        foreach (RoleData role in troop.GetAllRoles().ToList())
        {
            role.BaseAttribute.MaxHp = role.Attribute.MaxHp = 10000;
            role.Hp = 10000;
        }
        BuffProxy buffs = field.Game.Get<BuffProxy>();
        string before = StateOf(troop);

        buffs.AddBuff(giver, troop.Heroes[0], BuffData.TargetEnum.Troop, id, 1, 0);
        Assert.True(buffs.Manager.IsContainBuff(troop.Heroes[0].Id, id));
        if (id == Aura)
            buffs.RemoveBuff(troop);
        for (int i = 0; i < 260 && buffs.Manager.GetBuff(troop.Heroes[0].Id) != null; i++)
        {
            field.Stage.Time += LogicFrame.FrameIntervalF;
            field.Game.Step();
        }

        Assert.Empty(buffs.Manager.BuffDic);
        Assert.Equal(before, StateOf(troop));
    }

    [Fact]
    public void WhatPassiveSkillsNameStandsInTheTables()
    {
        using var game = new TestGame();
        PassiveSkillManager skills = game.Get<PassiveSkillProxy>().Manager;
        PassiveImpactManager effects = game.Get<PassiveImpactProxy>().Manager;
        game.Complaints.Clear();
        foreach (string[] cells in RowsOf("HeroSkillLevelDef"))
        {
            foreach (int skill in RowCells.Ints(cells[2]) ?? [])
            {
                foreach (int effect in skills.GetPassiveSkill(skill)?.Impacts ?? [])
                    effects.GetPassiveImpactConfigRaw(effect);
            }
        }
        Assert.Empty(game.Complaints);
    }

    private static IEnumerable<string[]> RowsOf(string table) => DesignDataLoader.Load($"Assets/Res/Config/{table}.txt");

    private static string StateOf(TroopData troop) => string.Join('\n', troop.GetAllRoles().Select(role => string.Join(' ',
        string.Join(',', role.Attribute.Select(entry => entry.Value.RawValue)),
        role.IsStun, role.IsFear, role.IsConfusion, role.IsTaunt, role.IsImmobility, role.IsInvincible, role.IsImmunity,
        role.DisableAttack, role.DisableSkill, role.IsHasControllerBuff, role.NotSelectable,
        role.Shield.RawValue, role.Model.AddScale.RawValue, role.BurnBuffCount)))
        + $"\n{troop.SpeedScale.RawValue} {troop.DeBuffCount} {troop.IsStealth}";
}
