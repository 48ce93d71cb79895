using CSCommon.GroupAdapter.Data;
using CSCommon.Motion;
using CSCommon.Role.Data;
using CSCommon.WildMonster.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.WildMonster;

public class WildMonsterProxy(GameFacade facade) : Proxy(facade, nameof(WildMonsterProxy))
{
    public WildMonsterManager Manager { get; } = new();

    /// <summary>Puts a building of the tower defence into its monster group.</summary>
    public MonsterGroupData? AddBuildingMonsterToGroup(int groupId, MonsterData monster, fix3 position, bool isMine) => null;

    public bool Move(MonsterGroupData group, fix3 destination, Action<bool, IMovable>? moveEndCallback) => false;

    public bool Move(MonsterGroupData group, fix radians) => false;

    /// <summary>Moves the group at once; one effect shows where it leaves, one where it arrives.</summary>
    public void TeleportGroup(GroupData? group, fix3 destination, int preEffectId, int effectId)
    {
    }

    public void StopMove(MonsterGroupData group)
    {
    }

    public void EnterFightState(MonsterGroupData group)
    {
    }

    public void ExitFightState(MonsterGroupData group)
    {
    }

    public void MonsterDie(MonsterData monster, RoleData? attacker)
    {
    }

    public void RemoveMonsterGroup(MonsterGroupData group)
    {
    }

    public MonsterGroupData? AddMonsterGroup(MonsterGroupConfig config, fix3 spawnPoint, fix hpFactor, fix damageFactor) => null;

    public GroupData? AddPetGroup(
        MonsterGroupConfig config, fix3 position, RoleData summoner, fix lifeTime, fix guardRadius, fix hpInherit, fix damageInherit) => null;

    public void SpawnMonster(MonsterGroupData group, int monsterId, int count)
    {
    }

    public override void Clear()
    {
    }
}
