namespace CSCommon.Troops;

/// <summary>Drives troops after their targets until they can fight or the target got away.</summary>
public class ChasingTroopHandler(TroopsProxy troopsProxy)
{
    public bool StartChasing(TroopData troop)
    {
        if (troop.Target is not { IsDead: false } || troop.IsJoystickRoll)
            return false;
        troop.IsChasingTarget = true;
        return true;
    }

    public void StopChasing(TroopData troop)
    {
        if (!troop.IsChasingTarget)
            return;
        troop.IsChasingTarget = false;
        troopsProxy.StopMove(troop);
    }

    public void ChasingTargetHandler(TroopData troop, fix deltaTime)
    {
        if (troop.Target is { IsDead: false, IsStealth: false } target)
        {
            fix3 way = target.Position - troop.Position;
            fix sqrDistance = way.lengthSquared;
            if (sqrDistance <= SquaredReach(troop.Formation.StopChaseRadius, target))
            {
                if (sqrDistance <= SquaredReach(troop.AttackRadius, target))
                {
                    StopChasing(troop);
                    troopsProxy.TryToFight(troop);
                }
                else
                {
                    troopsProxy.Move(troop, fix.Atan2(way.z, way.x));
                }
                return;
            }
        }
        else
        {
            troop.Target = null;
        }
        if (troop.IsObserved)
            troopsProxy.DispatchEvent(MEventType.UpdateTargetCircle, troop);
        StopChasing(troop);
    }

    private static fix SquaredReach(fix radius, GroupData target)
    {
        fix reach = radius + target.AttackRadius;
        return reach * reach;
    }
}
