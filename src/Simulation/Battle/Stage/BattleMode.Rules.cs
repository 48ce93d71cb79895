using Protocol;

namespace CSCommon.Stage;

// Where battle kinds differ.
public partial class BattleMode
{
    /// <summary>A factor of robot and monster power that some kinds set by their row.</summary>
    public virtual fix PowerScaling => fix.One;

    /// <summary>The place that was drawn for the battle, and what is special about it.</summary>
    public virtual StageStyleData? StageStyle => null;

    public virtual StageFeatureData? StageFeature => null;

    /// <summary>Leaders walk and fight for themselves: their troops have no place of their own.</summary>
    public virtual bool IsTowerDefence => false;

    // ---- time

    /// <summary>The mode itself tells the scripts how long its fights last.</summary>
    public virtual bool ShowsOwnTime => false;

    /// <summary>How long a fight lasts where that isn't the whole battle.</summary>
    public virtual fix? FightTime => null;

    /// <summary>Until then robots stand still.</summary>
    public virtual fix RobotAwake => fix.Zero;

    /// <summary>The share of the battle's time to which the safe area has shrunk at least.</summary>
    public virtual fix SafeAreaProgress => fix.Zero;

    // ---- the tutorial and other help

    /// <summary>The scripts of the tutorial lead through the battle.</summary>
    public virtual bool IsGuideStage => false;

    /// <summary>Nobody can lose the first battle.</summary>
    public virtual bool IsFirstStage => false;

    /// <summary>The battle is made easier for a player who keeps losing.</summary>
    public virtual bool IsWelfare => false;

    // ---- input

    /// <returns>True when no troop listens to the players.</returns>
    public virtual bool HandleInput(CsFrame frame) => false;

    /// <summary>The player chooses a troop for each fight of a battle that plays itself.</summary>
    public virtual bool ChoosesFighters => false;

    public virtual void GoFight(uint troopId)
    {
    }

    /// <summary>The player wants to leave with what he has.</summary>
    public virtual void ConfirmExitDungeon(TroopData troop)
    {
    }

    /// <summary>The player's hero skills are cast without him.</summary>
    public virtual bool IsAutoSkillOf(uint uin) => false;

    public virtual void SetAutoSkill(uint uin, bool isActive)
    {
    }

    /// <summary>Several people play: each steers his own hero.</summary>
    public virtual bool IsMultiPlay { get; set; }

    // ---- units

    /// <summary>Makes a participant's troop. False where it stands on the next spawn point.</summary>
    public virtual bool CreatePlayer(CsPworldPlayer player, int camp, int initialSoldiers, bool oneHero) => false;

    /// <summary>A hero of a player joined its troop.</summary>
    public virtual void PlaceHero(TroopData troop, HeroData hero)
    {
    }

    /// <summary>The heroes of a player have their attributes, and their soldiers follow.</summary>
    public virtual void RestoreHeroes(TroopData troop)
    {
    }

    /// <summary>The attack that a hero has in this kind; 0 for its own.</summary>
    public virtual int GetAttackId(int heroSerialNumber) => 0;

    /// <summary>What heroes and soldiers do more.</summary>
    public virtual fix IncDamage => fix.Zero;

    /// <summary>Before a unit has its attributes.</summary>
    public virtual void ScaleBaseProperty(RoleData role)
    {
    }

    /// <summary>After it has them.</summary>
    public virtual void EnhanceUnit(RoleData role)
    {
    }

    public virtual fix ScaleAnger(HeroData hero, fix anger) => anger;

    /// <summary>The hit points of a hero that comes with the recorded health.</summary>
    public virtual int RecoveryHp(HeroData hero, int health) => health;

    /// <summary>The soldiers of a hero that comes with so many.</summary>
    public virtual int RecoverySoldiers(HeroData hero, int count) => count;

    /// <summary>What earlier fights left of the robots' heroes.</summary>
    public virtual RepeatedField<CsPworldClanCityHero>? RobotHeroRecorders => null;

    /// <summary>The line-up with which a player enters.</summary>
    public virtual int LineupOf(CsPworldPlayer player) => 0;

    /// <summary>Else they go after three seconds.</summary>
    public virtual bool KeepsDeadTroops => false;

    /// <summary>The view and the number of a unit that left wait for the next of its kind.</summary>
    public virtual bool ReusesUnits => true;

    // ---- soldiers

    /// <summary>That a troop can have.</summary>
    public virtual int MaxSoldiers => int.MaxValue;

    /// <summary>A defeated troop leaves soldiers to the victor.</summary>
    public virtual bool LeavesSoldiers => true;

    /// <summary>How many times as many.</summary>
    public virtual int SoldierBonus => 1;

    // ---- monsters

    public virtual bool IsCrystal(GroupData group) => false;

    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public virtual bool IsHintMonster(int serialNumber) => false;

    /// <summary>Whom a prop strengthens that doesn't serve its finder.</summary>
    public virtual RoleData? BuffedByProps => null;

    /// <summary>All players see the damage to it.</summary>
    public virtual bool IsMainCity(RoleData role) => false;

    /// <summary>What monsters attack at the end of their way.</summary>
    public virtual GroupData? MainCity => null;

    /// <summary>The way of a monster group; false when it has none.</summary>
    public virtual bool GetMoveInfo(MonsterGroupData group, out MoveByWayPoints.MovementInfo? info)
    {
        info = null;
        return false;
    }

    /// <summary>Sends the group along its way from the start.</summary>
    public virtual void ResetWaypointIndex(MonsterGroupData group)
    {
    }

    /// <summary>Whether the group has come to the end of its way, or has none.</summary>
    public virtual bool IsMoveEnd(MonsterGroupData group) => false;

    /// <summary>Factors on the hit points and the damage of monsters that others call.</summary>
    public virtual (fix Hp, fix Damage) CalledMonsters => (fix.One, fix.One);

    // ---- the robots' aims

    /// <summary>Whom a troop should fight. False where that is the nearest enemy.</summary>
    public virtual bool FindTarget(TroopData troop, out GroupData? target)
    {
        target = null;
        return false;
    }

    /// <summary>Where a troop goes that has nobody to fight. False where it may go anywhere.</summary>
    public virtual bool FindGoal(TroopData troop, out GroupData? goal)
    {
        goal = null;
        return false;
    }

    /// <summary>The battle is about what lies on the map.</summary>
    public virtual bool IsTreasureHunt => false;

    public virtual void FindTreasure(RectFix view, List<fix3> places)
    {
    }

    /// <summary>Adds what can be picked up in this kind alone.</summary>
    public virtual void QueryPickUpAbles(RectFix area, List<IPickUpAble> found)
    {
    }

    // ---- loot that a troop carries and may lose

    /// <summary>Factor on the piles that monsters drop; none where nobody carries loot.</summary>
    public virtual fix? LootFactor => null;

    /// <summary>What a monster that was killed now drops besides, by drop. Every call counts as a kill.</summary>
    public virtual SortedDictionary<int, int>? GetDropInfo(MonsterData monster) => null;

    /// <summary>Of a defeated troop's loot, the least and the most share that falls.</summary>
    public virtual fix2 FallingShare(DropData drop) => fix2.zero;

    /// <summary>The sizes of the piles in which it falls.</summary>
    public virtual fix2[]? PilesOf(DropData drop) => null;

    /// <summary>The size at which a pile is drawn.</summary>
    public virtual fix GetLootsScale(DropData.LootsEnum kind, int count) => fix.One;

    /// <summary>What the troop keeps.</summary>
    public virtual void AddLoots(TroopData troop, int dropId, int count)
    {
    }

    // ---- holes in the place of troops

    public virtual IReadOnlyList<GroupData>? Holes => null;
    public virtual GroupData? MyHole => null;
    public virtual GroupData? ObservedHole => null;

    public virtual void StopMove(BlackHoleData hole)
    {
    }

    public virtual void SuckGold(BlackHoleData hole)
    {
    }

    // ---- statistics

    /// <summary>The scripts show what every hero did.</summary>
    public virtual bool KeepsStatistics => false;

    /// <summary>The scripts hear of every hero that a troop kills.</summary>
    public virtual bool ReportsHeroDeaths => false;

    public virtual void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
    }

    public virtual void TakeHurt(RoleData? attacker, RoleData target, int damage)
    {
    }

    public virtual void TakeHeal(RoleData? attacker, RoleData target, int hp)
    {
    }
}
