/*
 * Feeds a teammate's target into the shared gate and fight of the base class, with its own
 * probability for joining.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Joins the attack of a teammate.</summary>
public class AssembleFightHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : AssembleBattleHandler(behaviour, troopsProxy)
{
    public void SetTeammateTarget(TroopData target) => Remember(target);

    public StatusEnum NoAssembleFight(GroupData? currentTarget) => NoAssemble(currentTarget);

    /// <summary>
    /// Any target at all keeps the troop out, even one that isn't the teammate's.
    /// </summary>
    protected override bool IsBusyWith(GroupData? currentTarget) => currentTarget != null;

    protected override bool Decides(TroopData enemy) => TroopsAIProxy.TestProbabilityFight(Owner, Config.AssembleFight, enemy);
}
