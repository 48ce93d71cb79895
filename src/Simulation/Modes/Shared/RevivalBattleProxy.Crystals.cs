namespace CSCommon.Stage;

// In some of these battles a crystal's death decides.
public abstract partial class RevivalBattleProxy<TConfig>
{
    protected virtual int[]? Crystals => null;

    public override bool IsCrystal(GroupData group) =>
        Crystals is { } crystals && group.MainLeader is { } leader && Array.IndexOf(crystals, leader.SerialNumber) >= 0;

    public override void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (attacker?.Group is not { } winner || monster.Group is not { } crystal || !IsCrystal(crystal))
            return;
        DispatchEvent(MEventType.MoveCameraToCrystal, monster);
        CrystalDie(crystal, winner);
        HostLuaBridge.CrystalDie(monster.SerialNumber, winner.Id);
    }

    protected virtual void CrystalDie(GroupData crystal, GroupData winner)
    {
    }
}
