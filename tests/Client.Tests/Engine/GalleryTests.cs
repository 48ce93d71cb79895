using Ombrel.Gallery;

namespace Ombrel.Client.Tests.Engine;

/// <summary>Opens each page of the gallery in the real window and looks for what must be there.</summary>
public class GalleryTests : WindowTest
{
    /// <summary>The page after some frames of a 60th of a second.</summary>
    internal static Picture SeePage(GalleryPage page, int frames = 3)
    {
        Picture? picture = null;
        InWindow(() =>
        {
            Clock.Reset();
            page.Open();
            void Look() => picture = Platform.Graphics.Capture();
            for (int i = 1; i <= frames; i++)
            {
                if (i == frames)
                    EngineLoop.Drawn += Look;
                EngineLoop.Frame(1f / 60);
            }
            EngineLoop.Drawn -= Look;
            page.Close();
        });
        Keep(page.Name, picture!);
        return picture!;
    }

    [Fact]
    public void DrawingPageShowsClippingMasksAndEffects()
    {
        Picture seen = SeePage(new DrawingPage());
        var background = Color.FromBytes(40, 44, 60);
        var tile = Color.FromBytes(230, 120, 40);
        Near(tile, seen[25, 25]);
        Near(seen[160, 25], new(seen[160, 25].R, seen[160, 25].R, seen[160, 25].R)); // grey
        Near(background, seen[160, 240]); // clipped away
        Near(background, seen[280, 150]); // the mask's corner
        Near(tile, seen[320, 190]);
        Near(background, seen[280, 280]);
        Assert.NotEqual(background, seen[335, 335]); // the soft mask's middle
    }

    [Fact]
    public void WorldPageShowsABattlefield()
    {
        Picture seen = SeePage(new WorldPage(), frames: 60);
        static bool IsTree(Color c) => c.R < 0.1f && c.G is > 0.3f and < 0.7f && c.B < 0.2f;
        Assert.True(IsTree(seen[270, 225])); // before the soldiers behind it
        Assert.True(seen[70, 285].R > 0.9f && seen[70, 285].B < 0.6f); // one of the last row
        Assert.True(seen[200, 100].R > seen[100, 100].R + 0.2f); // the path
        Assert.True(seen[190, 500].R > 0.9f && seen[190, 500].G > 0.5f && seen[190, 500].B < 0.1f); // the line
    }

    [Fact]
    public void FiguresPageShowsThatACombinedFigureWalksAsItsParts()
    {
        Picture before = SeePage(new FiguresPage()), seen = SeePage(new FiguresPage(), frames: 30);
        int different = 0, moved = 0;
        for (int y = 100; y < 600; y++)
        {
            for (int x = 0; x < 270; x++)
            {
                if (IsOther(seen[x, y], seen[x + 270, y]))
                    different++;
                if (IsOther(seen[x + 270, y], before[x + 270, y]))
                    moved++;
            }
        }
        Assert.InRange(different, 0, 200); // of some 25000: the edges of the parts
        Assert.True(moved > 5000, $"{moved} pixels moved");
        Near(Color.FromBytes(240, 190, 70), seen[420, 148]); // the cap, which stays a part

        static bool IsOther(Color a, Color b) => Math.Abs(a.R - b.R) + Math.Abs(a.G - b.G) + Math.Abs(a.B - b.B) > 0.15f;
    }

    [Fact]
    public void CanvasPageShowsImagesTextAndMasks()
    {
        Picture seen = SeePage(new CanvasPage());
        var back = Color.FromBytes(40, 44, 60);
        Near(Color.Red, seen[145, 25]); // a sliced image's corners keep their size
        Near(Color.White, seen[155, 25]);
        Near(Color.FromBytes(60, 90, 200), seen[240, 50]);
        Near(back, seen[440, 50]); // hollow

        int lit = 0;
        for (int y = 365; y < 405; y++)
        {
            for (int x = 20; x < 150; x++)
            {
                if (seen[x, y] is { R: > 0.9f, G: > 0.9f, B: < 0.3f })
                    lit++;
            }
        }
        Assert.InRange(lit, 500, 2500); // four Chinese characters

        Near(Color.Green, seen[95, 560]);
        Near(back, seen[25, 570]); // beyond the disc that masks it
        Near(Color.Green, seen[345, 570]);
        Near(back, seen[355, 570]); // beyond the rectangle
        Near(Color.Gray, seen[150, 820]); // the canvas in the world covers one sprite
        Near(Color.Red, seen[220, 820]); // and is covered by the other
    }

    [Fact]
    public void ControlsPageShowsStates()
    {
        Picture seen = SeePage(new ControlsPage(), frames: 12);
        var panel = Color.FromBytes(60, 66, 90);
        Near(Color.FromBytes(230, 150, 50), seen[30, 75]);
        Assert.True(seen[200, 75].R < 0.6f); // closed
        Near(panel, seen[40, 155]); // only the second mark shows
        Near(Color.FromBytes(230, 150, 50), seen[140, 155]);
        Near(Color.White, seen[160, 210]); // the slider's handle
        Assert.True(seen[71, 260].B > panel.B + 0.1f); // selected text
    }

    [Fact]
    public void WidgetsPageShowsMenus()
    {
        Picture seen = SeePage(new WidgetsPage(), frames: 60);
        Color back = Color.FromBytes(40, 44, 60), bright = Color.FromBytes(230, 150, 50), cell = Color.FromBytes(90, 100, 140);
        Near(new(seen[180, 95].R, seen[180, 95].R, seen[180, 95].R), seen[180, 95]); // the second button is grey
        Assert.True(seen[135, 140].R > seen[135, 140].B + 0.2f); // the background lies under the second tab
        Near(bright, seen[190, 205]); // the half bar is cut off straight
        Near(back, seen[210, 205]);
        Near(cell, seen[270, 350]); // the fourth page is in the middle, the others are smaller
        Near(cell, seen[40, 500]);
        Near(cell, seen[370, 700]); // the last choice of the open list
    }

    [Fact]
    public void MenusPageIsDarkButForTheGuidesButton()
    {
        Picture seen = SeePage(new MenusPage(), frames: 60);
        Assert.True(seen[200, 800].R > 0.85f); // the lit button
        Assert.True(seen[450, 215].R is > 0.2f and < 0.5f); // another one, and its red dot
        Assert.True(seen[506, 214].R > seen[506, 214].G + 0.15f);
        Assert.True(seen[410, 100].G > seen[410, 100].R + 0.1f); // the chart
    }

    [Fact]
    public void DeveloperPanelsLieOverThePicture()
    {
        void Panel()
        {
            ImGuiNET.ImGui.SetNextWindowPos(new(0, 0));
            ImGuiNET.ImGui.SetNextWindowSize(new(300, 200));
            ImGuiNET.ImGui.Begin("面板");
            ImGuiNET.ImGui.Button("按钮");
            ImGuiNET.ImGui.End();
        }
        DevPanels.Layout += Panel;
        Picture seen = SeePage(new DrawingPage());
        DevPanels.Layout -= Panel;
        Keep("panels", seen);
        Assert.True(seen[150, 10].B > seen[150, 10].R + 0.1f); // the title bar is blue
        Near(Color.FromBytes(230, 120, 40), seen[320, 190]); // beside the panel
    }
}
