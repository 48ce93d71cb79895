namespace ClientOnly.Fight.View;

/// <summary>Ties the caster to the soldiers that die for it.</summary>
public sealed class FightTyrantsRageView : FightBaseView
{
    // The skill's numbers, by what they are for.
    private const int Delay = 1, LineEffect = 2, SoldierEffect = 3, Count = 4;

    private readonly List<ConnectionEffect> _connectionList = [];

    public override void StartFight(Role attacker, FightBase fightBase)
    {
        fix[] parameters = Skill.Parameter ?? [];
        if (parameters.Length >= Count)
            CreateConnectionLine(((FightTyrantsRage)fightBase).SoldierList, fix.FloorToInt(parameters[LineEffect]), fix.FloorToInt(parameters[SoldierEffect]));
        DelayCall(parameters.Length > Delay ? parameters[Delay] : 0f, FightEnd);
    }

    public override void StopFight()
    {
        CancelCallback(FightEnd);
        RemoveConnection();
    }

    private void CreateConnectionLine(List<SoldierData> soldiers, int lineEffect, int soldierEffect)
    {
        foreach (SoldierData soldier in soldiers)
        {
            if (RoleMediator.GetRole(soldier.Id) is not { } view)
                continue;
            if (soldierEffect != 0)
                EffectMediator.AddEffect(view, soldierEffect);
            if (lineEffect != 0 && EffectMediator.AddConnectionEffect(Attacker, view, lineEffect) is { } line)
                _connectionList.Add(line);
        }
    }

    private void FightEnd(float elapsed)
    {
        RemoveConnection();
        FightMediator.FightEnd(this);
    }

    private void RemoveConnection()
    {
        foreach (ConnectionEffect line in _connectionList)
            EffectMediator.RemoveConnectionEffect(line);
        _connectionList.Clear();
    }
}
