/*
 * Sets touched groups back on their way and teleports them to its start, one after another in the
 * order of the list.
 */
namespace CSCommon.WildMonsterGroupAI;

/// <summary>Sends those who touch it back to the start of their way.</summary>
public class TeleportBehaviour(WildMonsterGroupAIProxy proxy) : TrapBehaviour(proxy)
{
    private int _preEffectId = TrapEffect;
    private int _effectId = TrapEffect;

    public override void SetParameters(fix[] levelDefParameters)
    {
        base.SetParameters(levelDefParameters);
        if (levelDefParameters.Length > 3)
            _preEffectId = fix.FloorToInt(levelDefParameters[3]);
        if (levelDefParameters.Length > 4)
            _effectId = fix.FloorToInt(levelDefParameters[4]);
    }

    // A boss stays, and covers those behind it.
    protected override void Act(List<MonsterGroupData> touchedGroups)
    {
        foreach (MonsterGroupData group in touchedGroups)
        {
            if (!_wildMonsterProxy.FindWayStart(group, out fix3 start))
                continue;
            // This ends the whole loop: of a list with A, a boss and B, only A is sent back. The
            // way start is checked first, so a boss without one is merely passed over.
            if (group.MainLeader is MonsterData { Category: MonsterData.MonsterEnum.Boss })
                return;
            _stageProxy.Mode.ResetWaypointIndex(group);
            _wildMonsterProxy.TeleportGroup(group, start, _preEffectId, _effectId);
        }
    }
}
