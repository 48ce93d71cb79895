using System.Numerics;
using System.Text;
using ClientOnly.Groups;
using ClientOnly.HUD;
using CSCommon.Troops.Data;
using Ombrel.Kernal;
using DamageType = MEventType.DamageType;

namespace Ombrel.Client.Tests.View;

/// <summary>What stands above units: numbers, icons, bars.</summary>
public sealed class HudTests : ProgramTest
{
    public override void Dispose()
    {
        HUDMediator.SetSwitch(HUDMediator.S_OnShowRoleHpChange, true);
        base.Dispose();
    }

    [Theory]
    [InlineData(DamageType.Nomal, -999, "999")]
    [InlineData(DamageType.Nomal, -1000, "1k")]
    [InlineData(DamageType.Skill, -1001, "1`0k")]
    [InlineData(DamageType.Nomal, -12345, "12`3k")]
    [InlineData(DamageType.Nomal, -99999, "99`9k")]
    [InlineData(DamageType.Nomal, 100_000, "100k")]
    [InlineData(DamageType.Nomal, -1_999_999, "1`9m")]
    [InlineData(DamageType.Critical, -500, "]500")]
    [InlineData(DamageType.Shield, -20, "a20")]
    [InlineData(DamageType.Miss, 0, "y")]
    [InlineData(DamageType.Nomal, int.MinValue, "2147m")]
    public void NumbersAreShort(DamageType type, int hp, string expected)
    {
        BytesArray text = new DamageTextParser().GetDamageText(new MEventType.DamageParamClass { DamageType = type, Hp = hp });
        Assert.Equal(expected, Encoding.ASCII.GetString(text.Text));
    }

    [Fact]
    public void ACharacterThatTheFontLacksKeepsItsGap()
    {
        Texture texture = Platform.Graphics.CreateTexture("digits", 10, 30, new byte[10 * 30 * 4]);
        var font = new SpriteSheet("digits", texture);
        font.Add(new("1", texture, new(0, 0, 10, 30)));
        DamageTextAnimation style = new SceneObject("style").AddComponent<DamageTextAnimation>();
        (style.Font, style.SpriteGap, style.Curves) = (font, 2, [new()]);
        var text = new DamageTextObject();
        style.Add(text, "1?1"u8, default, 1f);
        Assert.Equal(12f + 2f + 12f, text.Width);
    }

    [Fact]
    public void BuffsStandInARowAboveTheStars()
    {
        var atlas = new CustomAtlasData { Sheet = Ombrel.Engine.Content.Load<SpriteSheet>("Assets/Res/UI/HUD/Icons.sheet") };
        var icons = new HudIconView();
        foreach (string name in new[] { "burn", "stun", "burn", "slow" })
            icons.AddBuffIcon(name, atlas);
        Assert.Equal([new(-0.77f, 0f), new(0f, 0f), new(0.77f, 0f)], Places(icons));
        icons.RemoveBuffIcon("burn");
        icons.Star = atlas.GetSprite("2");
        Assert.Equal([new(-0.77f, 0.16f), new(0f, 0.16f), new(0.77f, 0.16f)], Places(icons));
        icons.RemoveBuffIcon("burn");
        Assert.Equal([new(-0.385f, 0.16f), new(0.385f, 0.16f)], Places(icons));
    }

    private static IEnumerable<Vector2> Places(HudIconView icons) => Enumerable.Range(0, icons.BuffCount).Select(i => icons.GetBuffIcon(i).Place);

    [Theory]
    [InlineData(CustomFont.HorizontalAlignment.Left, 0f, 10f, 34f)]
    [InlineData(CustomFont.HorizontalAlignment.Center, 0f, -12f, 12f)]
    [InlineData(CustomFont.HorizontalAlignment.Right, 0f, -36f, -12f)]
    [InlineData(CustomFont.HorizontalAlignment.Left, 25f, 10f, 35f)]
    public void PicturesOfCharactersStandInALine(CustomFont.HorizontalAlignment alignment, float advance, float first, float second)
    {
        Texture texture = Platform.Graphics.CreateTexture("digits", 40, 30, new byte[40 * 30 * 4]);
        var sheet = new SpriteSheet("digits", texture);
        sheet.Add(new("1", texture, new(0, 0, 20, 30)));
        sheet.Add(new("2x", texture, new(20, 0, 20, 30)));
        SceneObject canvas = new("Canvas", rect: true);
        canvas.AddComponent<Canvas>();
        CustomFont font = new SceneObject("Number", canvas.Transform, rect: true).AddComponent<CustomFont>();
        font.atlasData = new() { Sheet = sheet };
        (font.charSpacing, font.customPerCharSpacing, font.alignmentHorizontal) = (4f, advance, alignment);
        font.text = "12";
        EngineLoop.Frame(1f / 60);
        List<Vertex> corners = font.Mesh.Vertices;
        Assert.Equal(8, corners.Count);
        Assert.Equal((new Vector2(first, 15f), new Vector2(second, 15f)), (Middle(corners, 0), Middle(corners, 4)));
    }

    private static Vector2 Middle(List<Vertex> corners, int index) => (corners[index].Position + corners[index + 2].Position) / 2f;

    [Fact]
    public void HitsShowNumbersAndEverythingGoesWithTheBattle()
    {
        StartWith("season");
        Frames(200);
        var facade = (GameFacade)HostLuaBridge.Facade!;
        TroopData own = (TroopData)facade.RetrieveMediator<GroupsMediator>()!.ObservedGroup!.Data;
        RoleData hero = own.Heroes[0], soldier = own.Followers[0];
        Role enemy = facade.RetrieveMediator<RoleMediator>()!.RoleDic.Values.First(role => role.Data.IsSoldier && role.Data.Group != own);

        // The battle's own hits must not count.
        HUDMediator.SetSwitch(HUDMediator.S_OnShowRoleHpChange, false);
        Frames(90);
        HUDMediator.SetSwitch(HUDMediator.S_OnShowRoleHpChange, true);
        Hit(facade, hero, enemy.Data);
        Hit(facade, soldier, enemy.Data); // nobody looks at it
        Hit(facade, enemy.Data, soldier);
        Assert.Equal((1, 0, 1), (Shown("FightNumber_HeroAtk"), Shown("FightNumber_SoldierAtk"), Shown("FightNumber_Hurt")));

        // A whole troop is immune: there is no unit above which to say it.
        int errors = 0;
        void Count(LogLevel level, string text) => errors += level == LogLevel.Error ? 1 : 0;
        Log.Written += Count;
        facade.DispatchEvent(MEventType.ShowRoleHpChange, new MEventType.DamageParamClass { DamageType = DamageType.ImmunitySpeed });
        Log.Written -= Count;
        Assert.Equal(0, errors);

        SceneObject hud = SceneObject.Find("/UIFramework/UI/Root/HUD")!;
        List<HeroBar> bars = hud.GetComponentsInChildren<HeroBar>();
        Assert.Contains(bars, bar => bar.IsOf(hero.Id));
        Assert.All(own.Heroes, leader => Assert.Contains(bars, bar => bar.IsOf(leader.Id)));

        facade.RetrieveProxy<CSCommon.Fight.FightProxy>().Calculator.TakeDamage(
            hero, fix.MaxValue, null, CSCommon.Fight.FightCalculator.DamageType.Skill, false, true, default, 0, null, false);
        Frames(1);
        Assert.DoesNotContain(bars, bar => bar.IsOf(hero.Id) && bar.SceneObject.ActiveSelf);

        HUDMediator.SetSwitch(HUDMediator.S_OnShowRoleHpChange, false);
        Frames(70);
        Assert.Equal(0, Shown("FightNumber_HeroAtk"));

        facade.RetrieveProxy<CSCommon.Stage.StageProxy>().ExitStage();
        Frames(2);
        Assert.Null(SceneObject.Find("DamageTextAnimationSettings"));
        Assert.False(hud.ActiveSelf);
        Assert.All(bars, bar => Assert.False(bar.SceneObject.ActiveSelf));
    }

    [Fact]
    public void AMarchIsHeardAgainAfterAHalt()
    {
        StartWith("season");
        Frames(200);
        var facade = (GameFacade)HostLuaBridge.Facade!;
        var own = (TroopData)facade.RetrieveMediator<GroupsMediator>()!.ObservedGroup!.Data;
        facade.DispatchEvent(MEventType.StopGroup, own);
        for (int march = 0; march < 2; march++)
        {
            facade.DispatchEvent(MEventType.MoveGroup, new CSCommon.Motion.MotionProxy.MotionParams { Source = own });
            Frames(1);
            Assert.True(IsMarchHeard, $"march {march}");
            facade.DispatchEvent(MEventType.StopGroup, own);
            Assert.False(IsMarchHeard);
        }
    }

    private static bool IsMarchHeard =>
        SceneObject.Find("/AudioLib")!.GetComponentsInChildren<AudioSource>().Exists(source => source is { IsPlaying: true, Loop: true });

    [Fact]
    public void NobodyGetsTheIconsOfTheFallen()
    {
        StartWith("season");
        Frames(200);
        HudIconHandler icons = SceneObject.Find("/Scene")!.GetComponentInChildren<HudIconHandler>()!;
        Role fallen = HostLuaBridge.Facade!.RetrieveMediator<RoleMediator>()!.RoleDic.Values.First(role => role.Data.IsSoldier);
        icons.UpdateFollowerStar(fallen, 2);
        Assert.NotNull(icons.GetView(fallen).Star);
        icons.RemoveRole(fallen.Data);
        Assert.Null(icons.GetView(fallen).Star);
    }

    private static int Shown(string style) => SceneObject.Find(style)!.GetComponent<DamageTextAnimation>()!.Count;

    private static void Hit(GameFacade facade, RoleData attacker, RoleData target) => facade.DispatchEvent(
        MEventType.ShowRoleHpChange, new MEventType.DamageParamClass { Attacker = attacker, Target = target, Hp = -5 });
}
