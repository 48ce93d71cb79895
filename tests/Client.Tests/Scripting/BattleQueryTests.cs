using System.Numerics;
using Ombrel.Client.Tests.View;

namespace Ombrel.Client.Tests.Scripting;

/// <summary>What scripts ask about the battle to draw it small.</summary>
public sealed class BattleQueryTests
{
    [Fact]
    public void WaysFromOutsideTheScreenStartAtTheEdgeOfTheSmallMap()
    {
        using var game = new ViewGame(("TowerDefenceWayPointDef", "7|1000,2000,0,0||-100000,100000,0,0||" + new string('|', 11)));
        RectTransform root = new SceneObject("root", rect: true).RectTransform!;
        root.SizeDelta = new(1080f, 1920f);
        GameGlobalSetting.UIRoot = root;
        try
        {
            // The camera looks at the map's corner and sees ten units from top to bottom.
            Dictionary<int, Vector3> places = LuaToHost.GetTDWaveMonsterSpawnPointData(7, 108f, 192f, 40f, 20f);
            Assert.Equal([0, 2], places.Keys);
            Assert.InRange(Vector2.Distance(new(73.2f, 134.4f), new(places[0].X, places[0].Y)), 0f, 0.01f);
            Assert.InRange(Vector2.Distance(new(1f, 191f), new(places[2].X, places[2].Y)), 0f, 0.01f);
            Assert.Empty(game.Complaints);

            Assert.Empty(LuaToHost.GetTDWaveMonsterSpawnPointData(8, 108f, 192f, 40f, 20f));
        }
        finally
        {
            GameGlobalSetting.UIRoot = null;
        }
    }
}
