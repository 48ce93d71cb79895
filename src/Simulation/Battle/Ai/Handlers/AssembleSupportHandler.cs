/*
 * Feeds a teammate's attacker into the shared gate and fight of the base class, and lets that
 * enemy displace the present target.
 */
using static NSBehaviourTree.Node;

namespace CSCommon.TroopsAI;

/// <summary>Turns on an enemy who attacks a teammate, whatever the troop was busy with.</summary>
public class AssembleSupportHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : AssembleBattleHandler(behaviour, troopsProxy)
{
    public void SetTeammateEnemy(TroopData enemy) => Remember(enemy);

    public StatusEnum NoAssembleSupport(GroupData? currentTarget) => NoAssemble(currentTarget);

    /// <summary>
    /// Only the remembered enemy itself counts, so a fight with somebody else doesn't prevent
    /// helping.
    /// </summary>
    protected override bool IsBusyWith(GroupData? currentTarget) => currentTarget != null && currentTarget == Enemy;

    protected override bool Decides(TroopData enemy)
    {
        if (!IsRecent || !TroopsAIProxy.TestProbabilitySupport(Owner, Config.AssembleSupport, enemy))
            return false;
        // Dropped only after the roll succeeded; a refusal leaves the present fight alone.
        Behaviour.CancelTarget();
        return true;
    }

    protected override void Expire() => Enemy = null;
}
