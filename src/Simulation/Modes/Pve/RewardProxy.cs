using CSCommon.Reward.Data;
using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Reward;

public class RewardProxy(GameFacade facade) : Proxy(facade, nameof(RewardProxy))
{
    /// <summary>The row of the current battle.</summary>
    public RewardData? Current => null;

    /// <summary>The variant with golden beans.</summary>
    public bool Is3VS3 => false;

    public bool IsCrystal(GroupData group) => false;

    /// <summary>The beans in an area; none when nothing lies there.</summary>
    public List<GoldenBeanData>? QueryGoldenBean(RectFix area) => null;

    /// <summary>Whom a robot fights in the variant with golden beans.</summary>
    public GroupData? FindNearestGroup(TroopData owner) => null;

    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public bool IsHintMonster(int serialNumber) => false;

    public void MonsterDie(MonsterData monster, RoleData? attacker)
    {
    }

    public override void Clear()
    {
    }
}
