using CSCommon.Bullet.Data;

namespace Ombrel.Simulation.Tests.Skill;

/// <summary>
/// A shooter and, 5 away along x, those it shoots at, who stand still. Its attack shoots the bullet of the test's row, from
/// the frame after its start on, and deals 10.
/// </summary>
public sealed class BulletField : IDisposable
{
    public const int Attack = 300;
    public const int Bullet = 900;

    private readonly List<BulletBase> _shot = [];
    private readonly List<fix3> _starts = [];
    private readonly FightField _field;

    /// <param name="emission">From the delay on: delay, volleys, interval, bullets, spread, bullet, declines, pattern.</param>
    /// <param name="bullet">The row from the way on.</param>
    public BulletField(
        string emission = "0|1|1000|1|0|900||0", string bullet = "1|||1000|0|0|0|0|0|||||10000|500|0|0|0|||0",
        int enemies = 1, (int, string)[]? skill = null, params (string Table, string Rows)[] tables)
    {
        _field = new FightField(
            SkillRow.Attack(Attack, [(15, "10000"), (29, "1000,100"), (38, "90"), (42, "1"), .. skill ?? []]),
            [("BulletEmission", $"90|0,0|{emission}|0"), ("Bullet", $"{Bullet}|{bullet}"), .. tables]);
        Hero = _field.Troop(1, 20, 0).Heroes[0];
        Enemy = _field.Troop(2, 25, enemies);
        Enemy.Heroes[0].Position = TroopField.At(50, 35);
        Hero.Position = TroopField.At(20, 20);
        for (int i = 0; i < enemies; i++)
            Enemy.Soldiers[i].Position = TroopField.At(25, 20 + i);
        foreach (RoleData role in Enemy.GetAllRoles())
            Groups.RoleAddedToGroup(role);
        Hero.Target = Enemy.Soldiers[0];
        Hero.Group!.Target = Enemy;
        Game.Facade.AddEventListener(MEventType.AddSkillBullet, Hear, 0);
    }

    public TestGame Game => _field.Game;
    public CSCommon.GroupAdapter.Data.GroupAdapterProxy Groups => _field.Groups;
    public HeroData Hero { get; }
    public TroopData Enemy { get; }
    public RoleData Target => Enemy.Soldiers[0];

    /// <summary>All bullets shot so far.</summary>
    public IReadOnlyList<BulletBase> Shot => _shot;

    /// <summary>Where each of them left.</summary>
    public IReadOnlyList<fix3> Starts => _starts;

    public void Shoot() => _field.Fights.StartFight(Hero, _field.Skill(Attack), false, null);

    public void Step(int frames = 1) => _field.StepFights(frames);

    public void Dispose() => _field.Dispose();

    private void Hear(MVC.Event.MEventArgs args)
    {
        _shot.Add((BulletBase)args.Sender!);
        _starts.Add(args.GetData<BulletData>().Position);
    }
}
