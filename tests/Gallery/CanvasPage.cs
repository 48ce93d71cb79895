/*
 * Builds a screen canvas in design units and, beside it, a small world scene with a canvas between
 * two sprites. Open makes the root first, because Add hangs new elements below it unless it gets
 * another parent, and then runs one method for each group of elements. Painted textures are
 * collected in a list while the scene uses them. Close destroys both scenes and then disposes the
 * textures.
 */
using System.Numerics;

namespace Ombrel.Gallery;

/// <summary>What a canvas shows: images in all their forms, text, masks, groups and effects, on the design of 1080 x 1920.</summary>
public sealed class CanvasPage : GalleryPage
{
    /// <summary>
    /// Owns what Paint returns. The methods read their own texture back as the last item, so they
    /// must do so before another one is added.
    /// </summary>
    private readonly List<Texture> _textures = [];
    private SceneObject? _root, _world;

    public override string Name => "Canvas";

    public override void Open()
    {
        _root = new SceneObject("CanvasPage");
        _root.AddComponent<Canvas>();
        Add<Image>("Back", new(0, 0, 1080, 1200)).Color = Color.FromBytes(40, 44, 60);
        ShowImages();
        ShowTexts();
        ShowMasks();
        ShowCanvasInWorld();
    }

    public override void Close()
    {
        // The objects go before the textures, so that no sprite in the scene still refers to a
        // disposed one. The null checks let Close run on a page that was never opened.
        _root?.DestroyNow();
        _world?.DestroyNow();
        foreach (Texture texture in _textures)
            texture.Dispose();
        _textures.Clear();
    }

    /// <param name="at">In design units from the canvas's upper left, y downwards.</param>
    private T Add<T>(string name, Rect at, Transform? parent = null) where T : Component, new()
    {
        var made = new SceneObject(name, parent ?? _root!.Transform, rect: true);
        RectTransform rect = made.RectTransform!;
        // With anchors and pivot in the parent's upper left corner, the position counts upwards,
        // hence the negated y below: a top of 400 becomes -400.
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0, 1);
        rect.AnchoredPosition = new(at.X, -at.Y);
        rect.SizeDelta = at.Size;
        return made.AddComponent<T>();
    }

    private void ShowImages()
    {
        _textures.Add(Paint("frame", 60, 60, PaintFrame));
        // A border of 20 on each side leaves 20 of the 60 pixels as the middle, which matches the
        // thirds that PaintFrame colours.
        var frame = new Sprite("frame", _textures[^1], new(0, 0, 60, 60), border: new(20));
        Image Show(string name, Rect at, ImageMode mode)
        {
            Image image = Add<Image>(name, at);
            (image.Sprite, image.Mode) = (frame, mode);
            return image;
        }
        Show("Simple", new(40, 40, 200, 120), ImageMode.Simple);
        Show("Sliced", new(280, 40, 400, 120), ImageMode.Sliced);
        Show("Hollow", new(720, 40, 320, 120), ImageMode.Sliced).FillCenter = false;
        Show("Tiled", new(40, 200, 400, 160), ImageMode.Tiled);
        for (int i = 0; i < 5; i++)
        {
            // The loop index is cast to FillMethod, so the five shown are the values 0 to 4. The
            // last picture starts at 480 + 4 * 115 = 940 and ends at 1040.
            Image part = Show($"Filled {(FillMethod)i}", new(480 + i * 115, 200, 100, 100), ImageMode.Filled);
            (part.FillMethod, part.FillAmount) = ((FillMethod)i, 0.35f);
        }
        RawImage raw = Add<RawImage>("Raw", new(480, 320, 560, 40));
        // UvRect runs to 14, beyond the texture's edge, so the texture must repeat. 560 / 40 = 14
        // keeps the copies square. The setting is on the texture, which the sprites above share.
        _textures[^1].Repeat = true;
        (raw.Texture, raw.UvRect) = (_textures[^1], new(0, 0, 14, 1));
    }

    /// <summary>Red corners, a white edge and a blue middle.</summary>
    private static Color PaintFrame(int x, int y)
    {
        // The middle third is 20 to 39. Pixel (10, 30) is in an edge column but not in an edge
        // row, so it turns white; (10, 10) is in both and turns red.
        bool edgeX = x is < 20 or >= 40, edgeY = y is < 20 or >= 40;
        return edgeX && edgeY ? Color.Red : edgeX || edgeY ? Color.White : Color.FromBytes(60, 90, 200);
    }

    private void ShowTexts()
    {
        // The order must follow the numeric values of Alignment, because the index is cast to it.
        // Each word names the place where it should appear, so a mismatch can be seen.
        string[] places = ["左上", "中上", "右上", "左中", "正中", "右中", "左下", "中下", "右下"];
        Add<Image>("Table", new(40, 400, 480, 300)).Color = Color.FromBytes(60, 66, 90);
        for (int i = 0; i < places.Length; i++)
        {
            Label word = Add<Label>(places[i], new(40, 400, 480, 300));
            (word.Text, word.Alignment, word.FontSize) = (places[i], (Alignment)i, 40);
        }
        Label text = Add<Label>("Text", new(560, 400, 480, 300));
        (text.Text, text.FontSize) = ("战斗开始！<color=#FFD040>英雄</color>率领<size=48>三百</size>名士兵出征，longer English words wrap at blanks.", 32);
        Label outlined = Add<Label>("Outlined", new(40, 730, 480, 80));
        (outlined.Text, outlined.FontSize, outlined.Color) = ("描边的字", 64, Color.Yellow);
        Outline outline = outlined.SceneObject.AddComponent<Outline>();
        (outline.EffectColor, outline.EffectDistance) = (Color.Red, new(3, 3));
        Label shaded = Add<Label>("Shaded", new(560, 730, 480, 80));
        (shaded.Text, shaded.FontSize) = ("影子", 64);
        shaded.SceneObject.AddComponent<Shadow>().EffectDistance = new(5, -5);
    }

    private void ShowMasks()
    {
        // Pixel indices run from 0 to 199, so 99.5 is their middle. A radius of 99 leaves the
        // corners clear, which gives the mask its round shape.
        _textures.Add(Paint("disc", 200, 200, static (x, y) => Vector2.Distance(new(x, y), new(99.5f)) < 99 ? Color.White : Color.Clear));
        Image disc = Add<Image>("Disc", new(40, 850, 300, 300));
        disc.Sprite = new(_textures[^1]);
        disc.Color = Color.FromBytes(90, 90, 90);
        // The child below is a plain rectangle over the lower half, so its round outline comes
        // from this mask.
        disc.SceneObject.AddComponent<Mask>();
        Add<Image>("Inside", new(0, 150, 300, 150), disc.Transform).Color = Color.Green;

        RectMask window = Add<RectMask>("Window", new(400, 850, 300, 300));
        // Placed from the window's corner, it covers 150 to 450 in a window of 300, so just the
        // window's lower right quarter turns green.
        Add<Image>("Half outside", new(150, 150, 300, 300), window.Transform).Color = Color.Green;

        CanvasGroup group = Add<CanvasGroup>("Group", new(760, 850, 280, 300));
        // Set on the group while the child stays opaque white, so any fading seen comes from the
        // group.
        group.Alpha = 0.5f;
        Add<Image>("Faded", new(0, 0, 280, 300), group.Transform).Color = Color.White;
    }

    /// <summary>Stands before one sprite and behind another, as one item.</summary>
    private void ShowCanvasInWorld()
    {
        // A root of its own, since these objects must not hang below the screen canvas. Close has
        // to destroy it separately.
        _world = new SceneObject("CanvasPageWorld");
        Camera camera = new SceneObject("Camera", _world.Transform).AddComponent<Camera>();
        // The camera looks from z -10, so the blue square at 5 is farther away than the board at
        // 0, and the red one at -5 is nearer.
        camera.Transform.Position = new(0, 0, -10);
        camera.OrthographicSize = 9.6f;
        AddSquare("Behind", Color.Blue, new(-3, -6, 5));
        AddSquare("Before", Color.Red, new(-0.4f, -7, -5));

        var board = new SceneObject("Board", _world.Transform, rect: true);
        board.Transform.Position = new(-1.5f, -6.5f, 0);
        // Turns the board's 300 x 200 design units into 3 x 2 world units.
        board.Transform.LocalScale = new(0.01f);
        board.RectTransform!.SizeDelta = new(300, 200);
        board.AddComponent<Canvas>().Mode = CanvasMode.World;
        board.AddComponent<Image>().Color = Color.Gray;
        Label sign = new SceneObject("Sign", board.Transform).AddComponent<Label>();
        sign.RectTransform.Stretch();
        (sign.Text, sign.FontSize, sign.Alignment) = ("营地", 80, Alignment.UpperLeft);
    }

    private void AddSquare(string name, Color color, Vector3 place)
    {
        SpriteRenderer square = new SceneObject(name, _world!.Transform).AddComponent<SpriteRenderer>();
        // One pixel at half a pixel per unit makes a square of 2 units.
        square.Sprite = new("white", Platform.Graphics.White, new(0, 0, 1, 1), pixelsPerUnit: 0.5f);
        square.Color = color;
        square.Transform.Position = place;
    }
}
