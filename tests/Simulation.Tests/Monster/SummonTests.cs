using static Ombrel.Simulation.Tests.Monster.MonsterField;

namespace Ombrel.Simulation.Tests.Monster;

public class SummonTests
{
    private const int Id = 900;

    [Fact]
    public void APetTakesAfterItsSummonerAndLivesItsTime()
    {
        using var field = new MonsterField(
            Row(Id) + "\n" + Row(901, (15, "4"), (16, "3")), MonsterRow(Common, (20, "0,0")), "");
        HeroData hero = field.Troop(500, 40).Heroes[0];
        MonsterGroupData pet = Summon(field, hero, lifeTime: 1);
        RoleData leader = pet.MainLeader!;
        Assert.Equal((500, hero.Id, true, (fix)50, (fix)50), (pet.Camp, leader.SummonerId, leader.IsSummoned, leader.MaxHp, leader.Hp));
        Assert.Equal((fix)20, leader.Attribute.Damage);
        Assert.Equal([leader], field.Monsters.GetAllSummonLeaderById(hero.Id, 901));

        // The life time runs only in battles with wild monsters.
        field.Step(20);
        Assert.False(pet.IsDead);
        field.Spawn(Id);
        field.Step(9);
        Assert.False(pet.IsDead);
        field.Step(1);
        Assert.True(pet.IsDead);
        Assert.Empty(field.Monsters.GetAllSummonLeaderById(hero.Id, 901));
    }

    /// <summary>What a buff gave before the pet took after its summoner is gone, so the buff's end takes nothing.</summary>
    [Theory]
    [InlineData("0,0", 55)]
    [InlineData("10000,100000", 100)]
    public void ABuffThatAPetIsBornWithTakesBackNoMoreThanItGave(string ownDamageAndHp, int maxHp)
    {
        using var field = new MonsterField(
            Row(901, (15, "4"), (16, "3")), MonsterRow(Common, (20, ownDamageAndHp)), "",
            ("Buff", BuffRow.Of(800, 99000, (11, "9"), (33, "49,30;47,10"))), ("RogueAbilityDefCategory", "1|0|0||0|0|0|1||||800,1|0||0||1"));
        HeroData hero = field.Troop(500, 40).Heroes[0];
        hero.RogueAbilityContainer.AddAbility(field.Game.Get<CSCommon.Rogue.RogueProxy>().GetAbility(1)!, 1, 0, false);
        RoleData pet = Summon(field, hero, lifeTime: 0).MainLeader!;
        Assert.NotEmpty(field.Game.Get<BuffProxy>().Manager.GetBuff(pet.Id) ?? []);
        field.Game.Get<BuffProxy>().RemoveBuff(pet, 800);
        Assert.Equal((hero.BaseAttribute.Armor, (fix)maxHp), (pet.Attribute.Armor, pet.MaxHp));
    }

    /// <summary>One death takes the others along, but not a boss; wild groups die one by one.</summary>
    [Fact]
    public void ASummonedGroupDiesTogether()
    {
        using var field = new MonsterField(
            Row(Id, (14, "1000,0,0,0;1000,0,0,0")) + "\n" + Row(901, (15, "0")));
        HeroData hero = field.Troop(500, 40).Heroes[0];
        MonsterGroupData pets = Summon(field, hero, lifeTime: 0);
        for (int i = 0; i < 3; i++)
            field.Monsters.SpawnMonster(pets, Common, 1);
        field.Monsters.SpawnMonster(pets, Boss, 1);
        field.Kill(pets.Followers[1]);
        Assert.Equal(Boss, Assert.Single(pets.GetAllRoles()).SerialNumber);

        MonsterGroupData wild = field.Spawn(Id);
        field.Kill(wild.Followers[0]);
        Assert.Equal(2, wild.GetAllRoles().Count);
    }

    [Fact]
    public void DawnEndsOnlySummonsWithALifeTime()
    {
        using var field = new MonsterField(Row(901, (15, "0")));
        HeroData hero = field.Troop(500, 40).Heroes[0];
        MonsterGroupData timed = Summon(field, hero, lifeTime: 100);
        MonsterGroupData lasting = Summon(field, hero, lifeTime: 0);
        field.Monsters.OnGameStageChanged(TowerDefenceLogic.GameStage.Fighting);
        Assert.False(timed.IsDead);
        field.Monsters.OnGameStageChanged(TowerDefenceLogic.GameStage.Prepare);
        Assert.Equal((true, false), (timed.IsDead, lasting.IsDead));
    }

    [Theory]
    // Beyond the guard radius of 8, between home and there, and at home.
    [InlineData(11, true)]
    [InlineData(5, true)]
    [InlineData(3, false)]
    public void ASummonStaysNearItsSummoner(int distance, bool comesBack)
    {
        using var field = new MonsterField(Row(901, (15, "4"), (16, "3")));
        HeroData hero = field.Troop(500, 40).Heroes[0];
        RoleData pet = Summon(field, hero, lifeTime: 0).MainLeader!;
        pet.Position = hero.Position - new fix3(distance, 0, 0);
        field.Step(5);
        Assert.Equal(comesBack, fix3.Distance(pet.Position, hero.Position) < distance);
    }

    private static MonsterGroupData Summon(MonsterField field, HeroData hero, int lifeTime) => field.Monsters.AddPetGroup(
        field.Monsters.Manager.GetMonsterGroupConfig(901)![0], hero.Position, hero, lifeTime, 8, fix.Half, 2)!;
}
