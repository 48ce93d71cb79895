using System.Numerics;
using ClientOnly.Bullet;
using ClientOnly.Bullet.View;
using ClientOnly.Fight.View;
using CSCommon.Bullet.Data;
using CSCommon.Skill.Data;
using CSCommon.Troops.Data;

namespace Ombrel.Client.Tests.View;

public sealed class BulletViewTests : IDisposable
{
    private readonly ViewGame _game = new();
    private readonly BulletMediator _bullets;
    private readonly HeroData _owner = MakeHero();

    public BulletViewTests()
    {
        _owner.Group = new TroopData(_game.Facade.RetrieveProxy<StageProxy>()) { IsObserved = true };
        _bullets = _game.Get<BulletMediator>();
        _game.Add("Effect/Bullet/Arrow.prefab", """{ "name": "Arrow", "components": [ { "type": "SpriteRenderer" } ] }""");
        _bullets.RepeatCall(0f, _bullets.OnTick);
    }

    public void Dispose() => _game.Dispose();

    private static HeroData MakeHero() => new(new(DesignDataLoader.Load("Assets/Res/Config/HeroItemDef.txt")[0]));

    /// <param name="way">1 straight, 2 follows, 4 an arc.</param>
    private (BulletBase Bullet, BulletBaseView View) Shoot(int way, RoleData? target = null, string? look = null)
    {
        var data = new BulletData(new($"7|{way}|0,1000,500,2000|Arrow|1500|0|0|0|0|0|0||0|0|5000|500|0|0|0|||0".Split('|')))
        {
            Id = way,
            Owner = _owner,
            Position = new fix3(2, 0, 3),
            Target = target,
            AssetOverride = look,
            ParabolaParams = new() { BulletSpeedFactor = fix.One, XPersent = fix.Half, Height = 2 },
        };
        var bullet = new BulletBase();
        bullet.Init(data, null!);
        _game.Facade.DispatchEvent(MEventType.AddSkillBullet, data, bullet);
        return (bullet, _bullets.GetBulletView(data)!);
    }

    [Fact]
    public void PictureFliesAfterItsBulletAndServesTheNext()
    {
        (BulletBase bullet, BulletBaseView view) = Shoot(2);
        bullet.Data.Position = new fix3(5, 0, 7);
        _game.Run(0.5f);
        AssertPlace(3.5f, 5f, view); // five units a second on a way of five
        float facing = Shown().EulerAngles.Y;
        Assert.Equal(360f - 53.13f, (facing + 360f) % 360f, 0.1f);
        _game.Run(1f);
        AssertPlace(5f, 7f, view);
        Assert.Equal(new Vector3(1.5f), Shown().LocalScale);

        _game.Facade.DispatchEvent(MEventType.RemoveSkillBullet, bullet.Data);
        Assert.False(Shown().SceneObject.ActiveSelf);
        (BulletBase other, BulletBaseView otherLook) = Shoot(2, look: "FireBall");
        Assert.NotSame(view, otherLook);
        _game.Facade.DispatchEvent(MEventType.RemoveSkillBullet, other.Data);
        Assert.Same(view, Shoot(2).View);
        Assert.True(Shown().SceneObject.ActiveSelf);

        _game.Facade.DispatchEvent(MEventType.ExitScene);
        Assert.Equal(0, _game.Scene.ChildCount);
    }

    [Fact]
    public void ArcEndsWhereTheTargetStood()
    {
        HeroData target = MakeHero();
        target.Position = new fix3(12, 0, 3);
        BulletBaseView view = Shoot(4, target).View;
        target.Position = new fix3(30, 0, 30);
        _game.Run(1f);
        AssertPlace(7f, 5f, view); // halfway, at the top of the arc
        _game.Run(2f);
        AssertPlace(12f, 3f, view);
    }

    [Fact]
    public void AWeaponGoesWithItsOwner()
    {
        string[] row = [.. DesignDataLoader.Load("Assets/Res/Config/Skill.txt")[0]];
        row[67] = "Bow";
        var skill = new SkillData(new(row), null!);
        _game.Facade.DispatchEvent(MEventType.AddRoleToMap, _owner);
        Transform view = _game.Get<RoleMediator>().GetRole(_owner.Id)!.Transform;
        _game.Facade.DispatchEvent(MEventType.OnAddSkill, new MEventType.AddSkillClass { TarRoleData = _owner, SkillData = skill });
        Assert.NotNull(view.Find("Bow"));
        _game.Facade.DispatchEvent(MEventType.RemoveRoleFromMap, _owner);
        Assert.Null(view.Find("Bow")); // the next one in this view has his own
    }

    /// <summary>A skill may begin while the attack before it still changes its user's size.</summary>
    [Fact]
    public void AUnitHasItsOwnSizeAgainAfterAttacksThatMeet()
    {
        _game.Facade.DispatchEvent(MEventType.AddRoleToMap, _owner);
        Role role = _game.Get<RoleMediator>().GetRole(_owner.Id)!;
        AttackScale attack = new(static () => { }), skill = new(static () => { });
        attack.Begin(role, [1.2f, 0.3f]);
        _game.Run(0.1f);
        skill.Begin(role, [1.5f, 1f]);
        Assert.Equal(1.5f, role.Scale);
        _game.Run(2f);
        Assert.Equal(1f, role.Scale);
    }

    private Transform Shown() => _game.Scene.Child(0);

    private static void AssertPlace(float x, float z, BulletBaseView view) =>
        Assert.True(Vector3.Distance(new(x, 0f, z), view.Position with { Y = 0f }) < 0.01f, $"{view.Position}");

    /// <summary>Floats have few digits left for the square of a far place.</summary>
    [Fact]
    public void AnArcFarFromTheCornerIsAsHighAsNearIt()
    {
        var arc = new ClientOnly.Movement.Parabola();
        arc.Reset(new(200f, 0f, 50f), new(200.2f, 0f, 60f), 0.5f, 2f);
        float highest = 0f;
        for (int i = 0; i <= 100; i++)
            highest = float.Max(highest, arc.GetPoint(i / 100f).Z);
        Assert.Equal(62.89f, highest, 0.01f);
        Assert.Equal(60f, arc.GetPoint(1f).Z, 0.01f);
    }
}
