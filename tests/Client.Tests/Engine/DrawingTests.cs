using System.Numerics;
using System.Text;

namespace Ombrel.Client.Tests.Engine;

public class DrawingTests : WindowTest
{
    private static IGraphics G => Platform.Graphics;

    [Fact]
    public void PicturesStandUprightAndTargetsToo()
    {
        byte[] rows = [255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255]; // red green / blue white
        Picture seen = See("upright", () =>
        {
            using Texture texture = G.CreateTexture("four", 2, 2, rows);
            texture.Filter = TextureFilter.Point;
            using Texture target = G.CreateTarget("target", 100, 100);
            G.SetTarget(target);
            G.Clear(Color.Clear);
            G.DrawRect(texture, new(0, 0, 100, 100), new(1, 1, 1, 0.5f));
            G.SetTarget(null);
            G.DrawRect(texture, new(0, 0, 100, 100), Color.White);
            G.DrawRect(target, new(100, 0, 100, 100), Color.White);
        }, 200, 100);
        Color[] corners = [Color.Red, Color.Green, Color.Blue, Color.White];
        for (int i = 0; i < 4; i++)
        {
            int x = i % 2 * 50 + 25, y = i / 2 * 50 + 25;
            Near(corners[i], seen[x, y]);
            Near(corners[i] * 0.5f, seen[x + 100, y]); // half transparent once, not twice
        }
    }

    /// <summary>The card keeps released pictures for the next time, but only as long as they are what their file says.</summary>
    [Fact]
    public void ReleasedPicturesComeBackAsTheirFilesAre()
    {
        byte[] red = File(Color.Red), blue = File(Color.Blue), green = [0, 255, 0, 255];
        var shown = new List<Texture>();
        Picture seen = See("again", () =>
        {
            Show(red);
            Show(red);
            shown[^1].Update(0, 0, 1, 1, green);
            Show(red);
            Show(blue);
            Show(red);

            void Show(byte[] file)
            {
                if (shown.Count > 0)
                    shown[^1].Dispose();
                shown.Add(G.LoadTexture("flag", file)!);
                G.DrawRect(shown[^1], new(shown.Count * 10, 0, 10, 10), Color.White);
            }
        }, 100, 10);
        Assert.Equal(5, shown.Distinct().Count());
        Color[] expected = [Color.Red, Color.Red, Color.Red, Color.Blue, Color.Red];
        for (int i = 0; i < expected.Length; i++)
            Near(expected[i], seen[i * 10 + 15, 5]);

        static byte[] File(Color color)
        {
            string path = Path.GetTempFileName() + ".png";
            new Picture(1, 1, [(byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255), 255]).Save(path);
            byte[] file = System.IO.File.ReadAllBytes(path);
            System.IO.File.Delete(path);
            return file;
        }
    }

    [Fact]
    public void ClipsAndMasksIntersectAndEnd()
    {
        Picture seen = See("masks", () =>
        {
            G.PushClip(new(0, 0, 60, 100));
            G.PushClip(new(40, 0, 60, 100));
            G.DrawRect(G.White, new(0, 0, 100, 100), Color.Red);
            G.PopClip();
            G.PopClip();

            G.PushMask();
            G.DrawRect(G.White, new(100, 0, 60, 100), Color.White);
            G.DrawRect(G.White, new(120, 0, 10, 100), Color.White);
            G.UseMask();
            G.PushMask();
            G.DrawRect(G.White, new(140, 0, 60, 100), Color.White);
            G.UseMask();
            G.DrawRect(G.White, new(100, 0, 100, 50), Color.Green);
            G.PopMask();
            G.DrawRect(G.White, new(100, 50, 100, 50), Color.Blue);
            G.PopMask();
            G.DrawRect(G.White, new(190, 0, 10, 10), Color.White);
        }, 200, 100);
        Near(Color.Black, seen[20, 50]);
        Near(Color.Red, seen[50, 50]);
        Near(Color.Black, seen[80, 50]);
        Near(Color.Black, seen[125, 75]);
        Near(Color.Green, seen[150, 75]);
        Near(Color.Black, seen[180, 75]);
        Near(Color.Blue, seen[125, 25]);
        Near(Color.Blue, seen[150, 25]);
        Near(Color.Black, seen[180, 25]);
        Near(Color.White, seen[195, 95]);
    }

    [Fact]
    public void EachSpriteHasItsOwnEffectAndMaterialsTheirValues()
    {
        var shader = new Shader("swap", "uniform vec2 _Amount; uniform sampler2D _Other; uniform float _All;",
            "return vec4(_Amount, texture(_Other, uv).b * _All, 1.0) * tint;");
        Shader.SetGlobalFloat("_All", 0.5f);
        var broken = new Shader("broken", "", "return nonsense;");
        var errors = new List<string>();
        void Listen(LogLevel level, string text) => errors.Add(text);
        Log.Written += Listen;
        Picture seen = See("effects", () =>
        {
            uint red = Color.Red.Packed;
            var all = new Rect(0, 0, 1, 1);
            G.DrawRect(G.White, new(0, 0, 50, 50), all, red);
            G.DrawRect(G.White, new(50, 0, 50, 50), all, red, new(1, 0, 0));
            G.DrawRect(G.White, new(100, 0, 50, 50), all, red, new(0, 1, 0));
            G.DrawRect(G.White, new(150, 0, 50, 50), Color.Blue);
            G.DrawRect(G.White, new(150, 0, 50, 50), all, red, new(0, 0, 1));
            var material = new Material(shader);
            material.SetTexture("_Other", G.White);
            material.SetVector("_Amount", new(0.5f, 0, 0, 0));
            G.Material = material;
            G.DrawRect(G.White, new(0, 50, 50, 50), Color.White);
            material.SetVector("_Amount", new(0, 0.5f, 0, 0));
            G.DrawRect(G.White, new(50, 50, 50, 50), Color.White);
            G.Material = new(broken);
            G.DrawRect(G.White, new(100, 50, 50, 50), Color.Green);
            G.Material = new(shader); // has nothing of the other one's
            G.Material.SetTexture("_Other", G.White);
            G.DrawRect(G.White, new(150, 50, 50, 50), Color.White);
            G.Material = new() { Color = Color.Red.WithAlpha(0.5f) };
            G.DrawRect(G.White, new(200, 50, 50, 50), Color.White);
        }, 250, 100);
        Log.Written -= Listen;
        Near(Color.Red, seen[25, 75]);
        Near(new(0.299f, 0.299f, 0.299f), seen[75, 75]);
        Near(Color.White, seen[125, 75]);
        Near(new(1, 0, 1), seen[175, 75]);
        Near(new(0.5f, 0, 0.5f), seen[25, 25]);
        Near(new(0, 0.5f, 0.5f), seen[75, 25]);
        Near(Color.Green, seen[125, 25]);
        Near(new(0, 0, 0.5f), seen[175, 25]);
        Near(new(0.5f, 0, 0), seen[225, 25]);
        Assert.Single(errors, e => e.Contains("broken"));
    }

    [Fact]
    public void TextIsDrawnOnItsBaseLine()
    {
        const string text = "战斗 Ag，你好";
        Picture seen = See("text", () =>
        {
            float pen = 10;
            foreach (Rune rune in text.EnumerateRunes())
            {
                Glyph glyph = Platform.Text.Get(rune.Value, 40);
                if (glyph.Texture != null)
                {
                    Rect b = glyph.Bounds;
                    G.DrawRect(glyph.Texture, new(MathF.Round(pen) + b.X, 30 + b.Y, b.Width, b.Height), glyph.Uv, Color.White.Packed);
                }
                pen += Platform.Text.Advance(rune.Value) * 40;
            }
        }, 400, 100);
        Assert.Equal(1f, Platform.Text.Advance('战'), 2);
        int Lit(int left, int right, int top, int bottom)
        {
            int count = 0;
            for (int y = top; y < bottom; y++)
            {
                for (int x = left; x < right; x++)
                {
                    if (seen[x, y].R > 0.5f)
                        count++;
                }
            }
            return count;
        }
        Assert.InRange(Lit(10, 50, 30, 80), 250, 1000); // the first character fills its square
        Assert.InRange(Lit(10, 350, 0, 30), 0, 5);
        Assert.Equal(0, Lit(10, 350, 85, 100));
    }

    [Fact]
    public void LettersShowWithoutAnyFont()
    {
        Picture seen = See("no font", () =>
        {
            var text = new TextRasterizer(G, []);
            Glyph glyph = text.Get('H', 40);
            G.DrawRect(glyph.Texture!, glyph.Bounds with { X = 10, Y = 10 }, glyph.Uv, Color.White.Packed);
        }, 100, 60);
        int lit = Enumerable.Range(0, 100 * 60).Count(i => seen[i % 100, i / 100].R > 0.5f);
        Assert.InRange(lit, 100, 1000);
    }
}
