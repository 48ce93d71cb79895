using Protocol;

namespace CSCommon.Stage;

// Deaths are counted and told to the mode; some modes bring a troop back.
public partial class StageProxy
{
    public enum RevivePositionEnum
    {
        /// <summary>Where the troop came into the battle.</summary>
        Default = 0,

        BesideTeammate = 1,

        /// <summary>Somewhere in the safe area.</summary>
        Random = 2,
    }

    private const int SafeEdge = 4;

    /// <summary>Troops without a living hero from the start: no blow will tell of their death.</summary>
    private readonly List<TroopData> _comeDead = [];

    public void KillTroop(TroopData attacker, TroopData target)
    {
        if (GameState.IsFinished)
            return;
        if (attacker.IsMine)
            Statistics.KillPlayerCnt++;
        _current?.KillTroop(attacker, target);
    }

    public void TroopDie(TroopData troop)
    {
        if (GameState.IsFinished)
            return;
        if (troop.IsMine)
            Statistics.DeadCnt++;
        _current?.TroopDie(troop);
    }

    // The last one may end the battle, and with it the list.
    private void TellWhoComesDead()
    {
        for (int i = 0; i < _comeDead.Count; i++)
            TroopDie(_comeDead[i]);
        _comeDead.Clear();
    }

    public void Revive(uint id, int initialSoldiers, RevivePositionEnum revivePosition, int lineupIndex)
    {
        if (!_troopInfos.TryGetValue(id, out TroopInfo? info))
        {
            Log.Error($"There is no record to revive the troop {id} from");
            return;
        }
        if (_troopsProxy.Manager.GetTroopData(id) is { } old)
            _troopsProxy.RemoveTroop(old);
        _roleProxy.ForgetFallen(id);

        info.ReviveTimes++;
        info.IsRevived = true;
        HostLuaBridge.UpdateReviveTimes(id, info.ReviveTimes);
        fix3 position = GetRevivePosition(info, revivePosition);
        fix rotation = FacingCentre(position);
        TroopData troop;
        if (info.PlayerData is { } player)
        {
            troop = CreatePlayer(player, position, rotation, info.Camp, initialSoldiers, lineupIndex, oneHero: false);
            _troopsProxy.SetAutoState(troop, info.IsAutomatic || player.State != PworldPlayerState.PpsOnline);
        }
        else
        {
            troop = CreateRobot(
                id, info.Name!, info.Camp, info.RobotData!, info.RobotIndex, info.RobotPower, position, rotation, initialSoldiers,
                info.AIId);
        }
        LinkRevived(troop, info);
        _effectProxy.AddEffect(troop, Config.EffectRevive);
    }

    // Teammates append themselves, not the new troop: every client does.
    private void LinkRevived(TroopData troop, TroopInfo info)
    {
        bool isCaptain = troop.Id == info.Captain;
        troop.Captain = isCaptain ? troop : _troopsProxy.Manager.GetTroopData(info.Captain);
        foreach (uint id in info.Teammate)
        {
            if (_troopsProxy.Manager.GetTroopData(id) is not { } teammate)
                continue;
            teammate.Teammate.Add(teammate);
            if (isCaptain)
                teammate.Captain = troop;
        }
    }

    public fix3 GetRevivePosition(TroopInfo info, RevivePositionEnum revivePosition)
    {
        if (revivePosition == RevivePositionEnum.Default)
            return info.Position;
        if (revivePosition != RevivePositionEnum.Random)
        {
            foreach (uint id in info.Teammate)
            {
                if (_troopsProxy.Manager.GetTroopData(id) is { IsDead: false } teammate)
                    return BesideTeammate(teammate);
            }
        }
        return _safeAreaProxy.GetPointInSafeArea(SafeEdge);
    }

    private fix3 BesideTeammate(TroopData teammate)
    {
        fix3 position = teammate.Position;
        fix width = teammate.PickUpWidth;
        fix radius = teammate.PickUpRadius;
        ReadOnlySpan<fix3> sides = [new(width, 0, 0), new(-width, 0, 0), new(0, 0, width), new(0, 0, -width)];
        foreach (fix3 side in sides)
        {
            if (Map.IsInMap(position + side, radius))
                return position + side;
        }
        // In a corner: toward the middle of the map.
        fix2 centre = Map.Size * fix.Half;
        fix3 inward = new fix3(centre.x - position.x, 0, centre.y - position.z).normalized;
        return Map.Clamp(position + inward * width, radius);
    }
}
