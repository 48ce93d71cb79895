using System.Numerics;
using ClientOnly.SafeArea;
using CSCommon.Buff;
using CSCommon.Role;

namespace Ombrel.Client.Tests.View;

[Collection("window")]
public sealed class BodyTests
{
    /// <summary>A body whose only part nods while it strikes.</summary>
    private const string Doll = """
        { "components": [
            { "type": "Animator", "clips": ["idle.anim", "10100.anim"] }, { "type": "SkeletalRenderer" } ],
          "children": [ { "name": "Arm", "components": [ { "type": "SpriteRenderer" } ] } ] }
        """;

    private const string Clip = """{ "length": 0.5, "tracks": [ { "path": "Arm", "property": "Transform.LocalScale.X", "keys": [[0, 1], [0.5, 2]] } ] }""";

    [Fact]
    public void BodyOfMovingPartsStrikesOnceAndFacesItsTarget()
    {
        using var game = new ViewGame();
        game.Add("Doll_sk.prefab", Doll);
        game.Add("idle.anim", Clip);
        game.Add("10100.anim", Clip);
        var heard = new List<string>();
        var model = new RoleModelWithSkeletal(
            true, game.Scene, new ModelData { AssetPath = "Assets/Res/Doll_sk.prefab" },
            name => heard.Add("enter " + name), name => heard.Add("end " + name), () => heard.Add("made"));

        model.PlayAnimation("10100", 1f); // before there is a body
        Assert.Equal(["enter 10100"], heard);
        model.Rotation = 91f;
        model.SetAlpha(0.5f);
        model.Show();
        game.Run(0.2f);
        Assert.Equal(["enter 10100", "end 10100", "made"], heard);
        Assert.Equal(-1f, model.Body!.LocalScale.X);
        Assert.Equal(0.5f, model.Body.Find("Arm")!.GetComponent<SpriteRenderer>()!.Alpha);

        heard.Clear();
        model.PlayAnimation("10100", 1f);
        Assert.True(model.IsPlaying);
        game.Run(1f);
        model.PlayAnimation("idle", 1f);
        model.PlayAnimation("unknown", 1f);
        game.Run(2f);
        Assert.Equal(["enter 10100", "end 10100", "enter idle", "enter unknown"], heard);
        Assert.True(model.IsPlaying);
        model.Destroy();
        Assert.Empty(game.Complaints);
    }

    /// <summary>The latest wish wins, and every file is let go of as often as it came.</summary>
    [Theory]
    [InlineData(0f, 0f)] // another skin before the first one is there
    [InlineData(0f, 1f)]
    [InlineData(1f, 0f)]
    [InlineData(1f, 1f)]
    public void AnotherSkinTakesTheBodysPlace(float beforeSkin, float beforeEnd)
    {
        using var game = new ViewGame();
        const string Picture = """{ "components": [ { "type": "SpriteRenderer" } ] }""";
        game.Add("First_sr.prefab", Picture);
        game.Add("Second_sr.prefab", Picture);
        const string First = "Assets/Res/First_sr.prefab", Second = "Assets/Res/Second_sr.prefab";
        var data = new ModelData { AssetPath = First };
        var model = new RoleModelWithSpriteRender(game.Scene, data, () => { });
        model.Show();
        game.Run(beforeSkin);
        data.SkinName = Second;
        model.ReloadModel();
        game.Run(beforeEnd);
        if (beforeEnd > 0f)
        {
            Assert.Equal("Second_sr", model.Body!.SceneObject.Name);
            Assert.True(model.Body.SceneObject.ActiveInHierarchy);
            Assert.Single(game.Scene.SceneObject.GetComponentsInChildren<SpriteRenderer>(includeInactive: true));
        }
        model.Destroy();
        game.Run(1f);
        Assert.False(AssetsFactory.Instance.isAssetLoaded(First) || AssetsFactory.Instance.isAssetLoaded(Second));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void ATransformationEndsInTheSkinThatTheHeroWears()
    {
        using var game = new ViewGame(("Buff", "7|1" + new string('|', 46) + "Assets/Res/Character/Hero/brenna.prefab|"));
        Ombrel.Engine.Content.Root = Ombrel.Base.AppPaths.Content;
        Protocol.CsPworldEnterRes battle = BattleDriver.Sample("championship");
        battle.Players[0].Info.DressData.Avatars.Add(1);
        new BattleDriver(game.Facade).Enter(battle);
        RoleMediator units = game.Get<RoleMediator>();
        RoleData hero = units.RoleDic.Values.First(unit => unit.SkinName != null).Data;
        BuffProxy buffs = game.Facade.RetrieveProxy<BuffProxy>();
        string Look()
        {
            game.Run(0.5f);
            return units.GetRole(hero.Id)!.Model.Body!.SceneObject.Name;
        }

        Assert.Equal("aldric_gold", Look());
        buffs.AddBuff(hero, hero, 7, 1);
        Assert.Equal("brenna", Look());
        buffs.RemoveBuff(hero.Id);
        Assert.Equal("aldric_gold", Look());

        // Who is taken away alive keeps his buffs until his view has gone, and the next round's hero gets that view.
        buffs.AddBuff(hero, hero, 7, 1);
        Assert.Equal("brenna", Look());
        game.Facade.RetrieveProxy<CSCommon.Troops.TroopsProxy>().RemoveAllAliveTroops();
        buffs.RemoveBuff(hero.Id);
        game.Facade.DispatchEvent(MEventType.AddRoleToMap, hero);
        Assert.Equal("aldric_gold", Look());
    }

    /// <summary>It is named with its folder, as all looks of monsters are.</summary>
    [Fact]
    public void ABuildingHasTheLookOfItsLevel()
    {
        using var game = new ViewGame();
        Ombrel.Engine.Content.Root = Ombrel.Base.AppPaths.Content;
        new BattleDriver(game.Facade).Enter(BattleDriver.Sample("championship"));
        fix3 place = game.Get<RoleMediator>().RoleDic.Values.First().Data.Position;
        MonsterData building = game.Facade.RetrieveProxy<RoleProxy>().AddMonster(3102, 1, 0, true, place, 0, "Monster/keep")!;
        game.Run(0.5f);
        Assert.Equal("keep", game.Get<RoleMediator>().GetRole(building.Id)!.Model.Body?.SceneObject.Name);
    }

    [Fact]
    public void UnitThatIsAnEffectHasItsBodyAmongTheEffects()
    {
        using var game = new ViewGame();
        game.Add("Effect/COmbat/Ghost.prefab", """{ "components": [ { "type": "SpriteRenderer" } ] }""");
        var model = new RoleModelWithEffect(
            game.Scene, new ModelData { AssetPath = "Assets/Res/Character/COmbat/Ghost.prefab" }, () => { });
        model.Show();
        game.Run(0.2f);
        Assert.Equal("Ghost", model.Body?.SceneObject.Name);
        model.Destroy();
        game.Run(1f);
        Assert.False(AssetsFactory.Instance.isAssetLoaded("Assets/Res/Effect/COmbat/Ghost.prefab"));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void CloudsFadeRestAndGrowAgain()
    {
        using var game = new ViewGame();
        game.Add("Clouds.prefab", """
            { "components": [ { "type": "PoisonGroupView", "randomDelay": 0.5, "randomPosition": 0 } ],
              "children": [ { "name": "1" }, { "name": "2" }, { "name": "3" } ] }
            """);
        SceneObject clouds = Ombrel.Engine.Content.Load<ObjectTemplate>("Assets/Res/Clouds.prefab")!.Instantiate(game.Scene);
        PoisonView cloud = clouds.GetComponentInChildren<PoisonView>()!;
        Assert.Equal((new Vector3(1.1f), 3f), (clouds.Transform.LocalScale, cloud.Alpha)); // there at once

        game.Run(0.5f);
        Assert.InRange(cloud.Alpha, 0.3f, 2.9f);
        float least = 1f, most = 0f;
        for (int i = 0; i < 200; i++)
        {
            game.Run(0.05f);
            if (cloud.Alpha == 3f)
                (least, most) = (MathF.Min(least, clouds.Transform.LocalScale.X), MathF.Max(most, clouds.Transform.LocalScale.X));
            else
                Assert.True(clouds.Transform.LocalScale.X > 1.08f, "fades before it has grown");
        }
        Assert.Equal(0f, least);
        Assert.InRange(most, 1.08f, 1.1f);
    }
}
