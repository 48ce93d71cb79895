using System.Numerics;
using ClientOnly.BattleCamera;
using ClientOnly.Box;
using ClientOnly.Building;
using ClientOnly.Map;
using ClientOnly.Prop;
using ClientOnly.SafeArea;
using CSCommon.Box.Data;
using CSCommon.Building;
using CSCommon.Building.Category;
using CSCommon.Building.Data;
using CSCommon.Map;
using CSCommon.Motion;
using CSCommon.Prop.Data;
using CSCommon.SafeArea;
using CSCommon.SeasonStage.Data;
using BoxData = CSCommon.Box.Data.BoxData;

namespace Ombrel.Client.Tests.View;

/// <summary>What lies and stands on the map besides units.</summary>
public sealed class ModeViewTests : IDisposable
{
    private const string Template = """{ "name": "Thing", "components": [ { "type": "SpriteRenderer" } ] }""";

    private readonly ViewGame _game = new(("SafeArea", "1|0|0|20000,20000|0"));

    public void Dispose() => _game.Dispose();

    private int CountOf(string name) => _game.Scene.Children.Count(child => child.SceneObject.Name == name);

    private Transform Shown(string name) => Assert.Single(_game.Scene.Children, child => child.SceneObject is { ActiveSelf: true } thing && thing.Name == name);

    [Fact]
    public void OnlyCitiesAtNightAreDark()
    {
        _game.Add("Prefab/NightCityMask.prefab", """{ "name": "Thing", "components": [ { "type": "Image" } ] }""");
        MapMediator map = _game.Get<ClientOnly.Map.MapMediator>();
        StageProxy stage = _game.Facade.RetrieveProxy<StageProxy>();
        stage.MsgPWorldEnterRes(BattleDriver.Sample("season"));
        stage.EnterStage();
        foreach (bool isNightCity in new[] { false, true })
        {
            stage.Mode.StageStyle!.IsNightCity = isNightCity;
            map.ShowNightCityMask();
            _game.Run(0.1f);
            Assert.Equal(isNightCity, map.Layers[1].Children.Any(child => child.SceneObject.Name == "Thing"));
        }
        map.HideNightCityMask();
        _game.Run(0.1f);
        Assert.DoesNotContain(map.Layers[1].Children, child => child.SceneObject.Name == "Thing");
    }

    [Fact]
    public void ABoxFliesOutVanishesAndLeavesItsPictureToTheNext()
    {
        _game.Add("Box/Crate.prefab", Template);
        var crate = new BoxConfig(new(["1", "Crate"]));
        var first = new BoxData { Config = crate, Id = 1, Position = new(1, 0, 2) };
        _game.Facade.DispatchEvent(MEventType.EnterScene, new MapData(new(["1", "m", "60000,40000", "1000", "", "0,0", "0", "0", "", "", "", "", "", ""]), null));
        _game.Facade.DispatchEvent(MEventType.AddBox, first);
        _game.Facade.DispatchEvent(MEventType.MoveBox, new MotionProxy.MotionParams
        {
            Source = first, Destination = new(3, 0, 2), Duration = 1, Pattern = Motion.Pattern.Parabola, Wave = new((fix)0.5f, 1),
        });
        _game.Run(0.5f);
        Transform view = Shown("Crate");
        Assert.InRange(view.Position.X, 1.5f, 2.5f);
        Assert.InRange(view.Position.Z, 2.5f, 3.5f);
        Assert.Single(view.Children);

        _game.Facade.DispatchEvent(MEventType.RemoveBox, first);
        Assert.False(view.SceneObject.ActiveSelf);
        _game.Facade.DispatchEvent(MEventType.AddBox, new BoxData { Config = new BoxConfig(new(["2", "Crate"])), Id = 2 });
        Assert.Equal(2, CountOf("Crate"));
        _game.Facade.DispatchEvent(MEventType.AddBox, new BoxData { Config = crate, Id = 3, Position = new(7, 0, 0) });
        _game.Run(0.6f);
        Assert.Equal(2, CountOf("Crate"));
        Assert.Equal(7f, view.Position.X);

        _game.Facade.DispatchEvent(MEventType.ExitScene);
        Assert.Equal(0, CountOf("Crate"));
    }

    [Fact]
    public void ADropGlowsByItsQuality()
    {
        _game.Add("Drop/Gem.prefab", Template);
        _game.Add("Drop/3.prefab", Template);
        _game.Add("Drop/Coin.prefab", Template);
        foreach (string row in new[] { "1|Gem|3", "2|Coin|0" })
        {
            var prop = new PropData(new DropData(new((row + new string('|', 20)).Split('|'))));
            _game.Facade.DispatchEvent(MEventType.AddProp, prop);
        }
        _game.Run(0.2f);
        Assert.Equal(2, Shown("Gem").Children.Count);
        Assert.Single(Shown("Coin").Children);
        Assert.Equal(2, _game.Get<PropMediator>().Props.Count);
    }

    [Fact]
    public void ABuildingFarAwayIsMadeWhenTheCameraComes()
    {
        _game.Add("Building/Hut.prefab", Template);
        BuildingBase near = MakeBuilding(1, 0), far = MakeBuilding(2, 60), gone = MakeBuilding(3, 60);
        foreach (BuildingBase building in new[] { near, far, gone })
            _game.Facade.DispatchEvent(MEventType.AddBuilding, building);
        _game.Facade.DispatchEvent(MEventType.RemoveBuilding, gone);
        _game.Run(1.5f);
        Assert.Equal(1, CountOf("Building"));
        Assert.Null(_game.Get<BuildingMediator>().GetBuildingView(2));

        _game.Get<CameraMediator>().MainCamera!.Transform.Root.Position = new(60, 0, 0);
        _game.Run(1.5f);
        Assert.Equal(60f, _game.Get<BuildingMediator>().GetBuildingView(2)!.View.Transform.Position.X);

        // The next building that looks alike takes the picture, with its one body.
        _game.Facade.DispatchEvent(MEventType.RemoveBuilding, far);
        _game.Facade.DispatchEvent(MEventType.AddBuilding, gone);
        _game.Run(0.2f);
        Assert.Equal(2, CountOf("Building"));
        Assert.Single(_game.Get<BuildingMediator>().GetBuildingView(3)!.View.Transform.Children);
    }

    [Fact]
    public void ASlotOnWhichNothingCanBeBuiltStaysHidden()
    {
        _game.Add("Building/Hut.prefab", Template);
        // The second takes over the picture of the first.
        for (int id = 1; id <= 2; id++)
        {
            BuildingBase slot = MakeBuilding(id, 0, new BuildingSlot());
            _game.Facade.DispatchEvent(MEventType.AddBuilding, slot);
            _game.Run(0.2f);
            Assert.False(_game.Get<BuildingMediator>().GetBuildingView(id)!.View.ActiveSelf);
            _game.Facade.DispatchEvent(MEventType.RemoveBuilding, slot);
        }
    }

    [Fact]
    public void EveryPartOfABuildingHasTheColourOfItsCamp()
    {
        _game.Add("Building/Fort.prefab", """
            { "name": "Fort", "components": [ { "type": "SpriteRenderer" } ], "children": [ { "name": "Flag", "components": [ { "type": "LineRenderer" } ] } ] }
            """);
        BuildingBase fort = MakeBuilding(1, 0, look: "Fort|1");
        fort.Camp = Config.RedCamp;
        _game.Facade.DispatchEvent(MEventType.AddBuilding, fort);
        _game.Run(0.2f);
        SceneObject view = _game.Get<BuildingMediator>().GetBuildingView(1)!.View;
        Vector4 team = Config.ColorTeam[Config.RedCamp];
        var color = new Color(team.X, team.Y, team.Z, team.W);
        Assert.Equal((color, color), (view.GetComponentInChildren<SpriteRenderer>()!.Color, view.GetComponentInChildren<LineRenderer>()!.OwnMaterial.Color));
    }

    [Fact]
    public void CloudsLieOnlyInThePoisonThatIsSeen()
    {
        _game.Add("Prefab/PoisonGroup.prefab", """
            { "name": "Poison", "components": [ { "type": "PoisonGroupView" } ], "children": [ { "name": "1" }, { "name": "2" }, { "name": "3" } ] }
            """);
        MapProxy maps = _game.Facade.RetrieveProxy<MapProxy>();
        maps.Manager.SetCurrentMapData(new MapData(new(["1", "m", "60000,60000", "1000", "", "0,0", "0", "0", "", "", "", "", "", ""]), null));
        _game.Facade.RetrieveProxy<SafeAreaProxy>().SetPoisonInfo(new StageStyleData.PoisonInfo { Id = 1 });
        _game.Facade.DispatchEvent(MEventType.LoadSceneDone);
        int Clouds() => _game.Scene.Children.Count(child => child.SceneObject is { ActiveSelf: true, Name: "Poison" });

        // The safe area is the middle third of the map.
        Transform camera = _game.Get<CameraMediator>().MainCamera!.Transform.Root;
        camera.Position = new(30, 0, 30);
        _game.Run(0.3f);
        Assert.Equal(0, Clouds());
        camera.Position = new(30, 0, 12);
        _game.Run(0.3f);
        Assert.InRange(Clouds(), 4, 200);
        Assert.All(
            _game.Scene.Children.Where(child => child.SceneObject.Name == "Poison"),
            cloud => Assert.True(cloud.GetComponentPosition().Z < 21f));
        camera.Position = new(30, 0, 30);
        _game.Run(2f);
        Assert.Equal(0, Clouds());
    }

    // A screen of 1080 x 1920 pixels, whose middle is at 540, 960.
    [Theory]
    [InlineData(999, 960, 0, 0)]
    [InlineData(1460, 960, 1000, 960)]
    [InlineData(540, -100, 540, 100)]
    [InlineData(-380, 2680, 80, 1820)]
    [InlineData(1000, 4400, 1000 - 345, 1820)]
    public void WhatIsOutsideIsPointedAtFromTheEdge(float x, float y, float edgeX, float edgeY)
    {
        Vector2? edge = ClientOnly.TowerDefence.TowerDefenceMediator.FindEdgePoint(new(x, y), new(1080, 1920));
        if (edgeX == 0)
            Assert.Null(edge);
        else
            Assert.InRange((edge!.Value - new Vector2(edgeX, edgeY)).Length(), 0f, 0.1f);
    }

    private BuildingBase MakeBuilding(int id, int x, BuildingBase? building = null, string look = "Hut|0")
    {
        var row = new BuildingData(new($"1|{look}||||6000,1000|0|0|1000|0|0,0|0,0|1||0|0".Split('|')));
        building ??= new BuildingAltar();
        building.Init(_game.Facade.RetrieveProxy<BuildingProxy>(), null!, row);
        building.Id = id;
        building.Position = new(x, 0, 0);
        return building;
    }
}

file static class Clouds
{
    public static Vector3 GetComponentPosition(this Transform cloud) => cloud.SceneObject.GetComponent<PoisonGroupView>()!.position;
}
