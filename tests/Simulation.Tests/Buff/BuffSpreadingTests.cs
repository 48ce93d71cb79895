using TargetEnum = CSCommon.Buff.Data.BuffData.TargetEnum;

namespace Ombrel.Simulation.Tests.Buff;

/// <summary>
/// Two infantry heroes of Wei (A, B) in a troop with two infantrymen (a) of the first and one archer (b) of the second.
/// </summary>
public sealed class BuffSpreadingTests : IDisposable
{
    private const int Any = 8001;
    private const int Stun = 8002;

    private readonly TroopField _field = new(("Buff", BuffRow.Of(Any, 5000) + "\n" + BuffRow.Of(Stun, 5000, (31, "3"))));
    private readonly TroopData _troop;
    private readonly HeroData _giver;
    private readonly BuffProxy _buffs;

    public BuffSpreadingTests()
    {
        _troop = _field.Troop(101, 1, TroopField.At(10, 20), soldiers: 2, heroes: 2);
        _field.Soldier(_troop, 9102);
        _giver = _field.Troop(102, 2, TroopField.At(50, 20), soldiers: 0).Heroes[0];
        foreach (RoleData role in _troop.GetAllRoles().ToList())
        {
            role.Attribute.MaxHp = 100;
            role.Hp = role == _troop.Soldiers[2] ? 10 : role == _troop.Heroes[1] ? 20 : 100;
        }
        _buffs = _field.Game.Get<BuffProxy>();
    }

    public void Dispose() => _field.Dispose();

    [Theory]
    [InlineData(TargetEnum.Troop, "A B a a b")]
    [InlineData(TargetEnum.AllHero, "A B")]
    [InlineData(TargetEnum.AllSoldier, "a a b")]
    [InlineData(TargetEnum.ArcherSoldier, "b")]
    [InlineData(TargetEnum.InfantryHero, "A B")]
    [InlineData(TargetEnum.CavalryHero, "")]
    [InlineData(TargetEnum.SameCountryHero, "A B")]
    [InlineData(TargetEnum.ShuHero, "")]
    [InlineData(TargetEnum.HeroLeadSoldiers, "a a")]
    [InlineData(TargetEnum.Target, "A")]
    [InlineData(TargetEnum.LowestHp, "b")]
    [InlineData(TargetEnum.LowesHpHero, "B")]
    [InlineData(TargetEnum.LowestHp5, "A B a a b")]
    [InlineData(TargetEnum.Random15Roles, "A B a a b")]
    [InlineData(TargetEnum.TargetSelect, "")]
    [InlineData(TargetEnum.SquadAndSpecifySquad, "A B a a b")]
    public void AKindOfTargetMeansTheseUnits(TargetEnum kind, string expected)
    {
        _buffs.AddBuff(_giver, _troop.Heroes[0], kind, Any, 1, heroSerialNumber: 9002);
        Assert.Equal(expected, WhoHas(Any));
    }

    [Fact]
    public void JoiningUnitsGetWhatIsMeantForThem()
    {
        SkillData.BuffInfo[] buffs =
        [
            new() { Target = TargetEnum.AllHero, BuffId = Any, Level = 1 },
            new() { Target = TargetEnum.ArcherSoldier, BuffId = Any, Level = 1 },
            new() { Target = TargetEnum.SoldierType, BuffId = Stun, Level = 1, RoleSerialNumber = 9101 },
        ];
        foreach (RoleData role in _troop.GetAllRoles().ToList())
            _buffs.AddBuffToTroop(role, buffs);

        Assert.Equal("A B b", WhoHas(Any));
        Assert.Equal("a a", WhoHas(Stun));
    }

    // What acts on the troop follows the unit at the front.
    [Theory]
    [InlineData(0, "a b", false)]
    [InlineData(1, "a b", true)]
    public void AnImmuneUnitAtTheFrontKeepsTheTroopFree(int immune, string expected, bool hasTroopBuff)
    {
        _troop.Followers[immune].IsImmunity = true;
        _buffs.AddBuff(_giver, _troop.Heroes[0], TargetEnum.AllSoldier, Stun, 1, 0);

        Assert.Equal(expected, WhoHas(Stun));
        Assert.Equal(hasTroopBuff, _buffs.Manager.IsContainBuff(_troop.Id, Stun));
    }

    private string WhoHas(int buff) => string.Join(' ', _troop.GetAllRoles()
        .Where(role => _buffs.Manager.IsContainBuff(role.Id, buff))
        .Select(role => role == _troop.Heroes[0] ? "A" : role == _troop.Heroes[1] ? "B" : role.SerialNumber == 9101 ? "a" : "b"));
}
