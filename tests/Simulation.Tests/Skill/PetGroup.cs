using CSCommon.Role;
using CSCommon.Role.Data;
using CSCommon.WildMonster.Data;

namespace Ombrel.Simulation.Tests.Skill;

/// <summary>Monsters that a hero has summoned; the first of them leads.</summary>
internal sealed class PetGroup : MonsterGroupData
{
    private readonly List<RoleData> _members = [];

    public PetGroup(TestGame game, HeroData master, params int[] monsters)
    {
        Id = 100;
        Camp = master.Group!.Camp;
        foreach (int id in monsters)
        {
            MonsterData pet = game.Get<RoleProxy>().AddMonster(id, 100, 0, _members.Count == 0, master.Position, fix.Zero, null)!;
            pet.IsSummoned = true;
            pet.SummonerId = master.Id;
            pet.Group = this;
            pet.Attribute.MaxHp = 100;
            pet.Hp = 100;
            _members.Add(pet);
            if (_members.Count == 1)
                AddLeader(pet);
            else
                AddFollower(pet);
        }
    }

    /// <summary>Also those who have died.</summary>
    public IReadOnlyList<RoleData> Members => _members;

    public override RoleData? MainLeader => _members[0];
    public override fix AttackRadius => 1;
    public override fix AttackDiameter => 2;
    public override fix ExitFightRadius => 1;
    public override fix HurtRadius => 1;
    public override fix PickUpRadius => 1;
    public override fix PickUpDiameter => 2;
    public override fix PickUpRadiusSq => 1;
    public override fix ChaseRadius => 1;
    public override bool IsDead => false;
    public override fix Speed => 0;
    public override fix Radius => 1;
    public override fix ColliderRadius => 0;
    public override bool DisabledCollision => true;

    public override void ChangeSpeed(fix scale)
    {
    }
}
