using System.Numerics;
using ClientOnly.HUD;
using ClientOnly.Map;
using CSCommon.Loading;
using Ombrel.Client.Tests.Engine;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.View;

/// <summary>The game as a player sees it, from the first scene into a fight.</summary>
public sealed class BattlePictureTests : WindowTest
{
    private static GameFacade Facade => (GameFacade)HostLuaBridge.Facade!;

    /// <summary>Each part is taken out of the picture in turn: what changes is what was seen of it.</summary>
    [Fact]
    public void ADuelShowsBothArmiesTheGroundAndTheBars()
    {
        InWindow(() =>
        {
            SceneManager.Reset();
            Clock.Reset();
            Launcher.Start();
            FramesUntil(IsBattleThere);
            StageProxy stage = Facade.RetrieveProxy<StageProxy>();
            stage.ExitStage(); // the one that the scripts begin with
            FramesUntil(() => !IsBattleThere());
            LocalServer.Enter("duel");
            stage.EnterStage();
            Facade.RetrieveProxy<LoadingProxy>().UpdateLuaLoading(100);
            FramesUntil(IsBattleThere);
            for (int i = 0; i < 150; i++)
                EngineLoop.Frame(1f / 60);

            Keep("duel", See());
            (int changed, Vector3 blue) = Hide(() => ShowArmy(Config.BlueCamp, false));
            Assert.True(changed > 8000, $"{changed} pixels of the blue army");
            ShowArmy(Config.BlueCamp, true);
            (changed, Vector3 red) = Hide(() => ShowArmy(Config.RedCamp, false));
            Assert.True(changed > 8000, $"{changed} pixels of the red army");
            Assert.True(blue.Z > blue.X && red.X > red.Z, $"the camps' colours: {blue}, {red}");
            ShowArmy(Config.RedCamp, true);
            (changed, _) = Hide(() => SceneObject.Find("/UIFramework/UI/Root/HUD")!.SetActive(false));
            Assert.True(changed is > 1000 and < 8000, $"{changed} pixels of the bars of four heroes");
            (changed, _) = Hide(() => SceneManager.Unload("Arena"));
            Assert.True(changed > 540 * 960 / 2, $"{changed} pixels of the ground");
            SceneManager.Reset();
        });
    }

    private static bool IsBattleThere() =>
        HostLuaBridge.Facade is GameFacade facade && facade.RetrieveMediator<MapMediator>() is { IsLoadSceneDone: true };

    private static void FramesUntil(Func<bool> condition)
    {
        for (int i = 0; i < 1000 && !condition(); i++)
            EngineLoop.Frame(1f / 60);
        Assert.True(condition());
    }

    private static void ShowArmy(int camp, bool visible)
    {
        foreach (Role role in Facade.RetrieveMediator<RoleMediator>()!.RoleDic.Values)
        {
            if (role.Data.Group?.Camp == camp)
                role.Transform.SceneObject.SetActive(visible);
        }
    }

    /// <summary>A frame in which no time passes.</summary>
    private static Picture See()
    {
        Picture? picture = null;
        void Look() => picture = Platform.Graphics.Capture();
        EngineLoop.Frame(0f);
        EngineLoop.Drawn += Look;
        EngineLoop.Frame(0f);
        EngineLoop.Drawn -= Look;
        return picture!;
    }

    /// <returns>How many pixels are others now, and the mean colour that they had.</returns>
    private static (int Changed, Vector3 Colour) Hide(Action hide)
    {
        Picture before = See();
        hide();
        Picture after = See();
        int changed = 0;
        Vector3 sum = default;
        for (int y = 0; y < before.Height; y++)
        {
            for (int x = 0; x < before.Width; x++)
            {
                Color old = before[x, y];
                Vector3 colour = new(old.R, old.G, old.B);
                Color now = after[x, y];
                if ((colour - new Vector3(now.R, now.G, now.B)).LengthSquared() < 0.01f)
                    continue;
                changed++;
                sum += colour;
            }
        }
        return (changed, sum / int.Max(changed, 1));
    }
}
