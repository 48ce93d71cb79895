using System.Numerics;

namespace Ombrel.Client.Tests.Engine;

/// <summary>Canvases as the player sees them.</summary>
public class CanvasViewTests : WindowTest
{
    private static Image AddPanel(Transform parent, int order, Vector2 place, Color color)
    {
        Canvas canvas = new SceneObject($"Panel {order}", parent, rect: true).AddComponent<Canvas>();
        (canvas.OverrideSorting, canvas.SortingOrder) = (true, order);
        (canvas.RectTransform.SizeDelta, canvas.RectTransform.AnchoredPosition) = (new(400, 400), place);
        Image image = canvas.SceneObject.AddComponent<Image>();
        image.Color = color;
        return image;
    }

    [Fact]
    public void AnEffectStandsBetweenTwoPanelsOfOneCamera()
    {
        Picture? seen = null;
        InWindow(() =>
        {
            Clock.Reset();
            SceneManager.Reset();
            Camera camera = new SceneObject("UICamera").AddComponent<Camera>();
            camera.Transform.Position = new(0, 0, -5000);
            (camera.OrthographicSize, camera.Background) = (9.6f, Color.Black);
            Canvas root = new SceneObject("UI").AddComponent<Canvas>();
            (root.Mode, root.Camera) = (CanvasMode.Camera, camera);
            AddPanel(root.Transform, 10, new(100, 100), Color.Green).SceneObject.AddComponent<Mask>();
            Image lower = AddPanel(root.Transform, 0, new(-100, -100), Color.Blue);
            Image inside = new SceneObject("Inside", SceneObject.Find("/UI/Panel 10")!.Transform).AddComponent<Image>();
            (inside.Color, inside.RectTransform.AnchoredPosition) = (Color.Yellow, new(200, 0)); // half cut away by the mask

            SpriteRenderer effect = new SceneObject("Effect", lower.Transform).AddComponent<SpriteRenderer>();
            effect.Sprite = new("white", Platform.Graphics.White, new(0, 0, 1, 1));
            (effect.Color, effect.SortingOrder) = (Color.Red, 5);
            effect.Transform.LocalScale = new(60000, 10000, 1); // a hundredth of a unit by nature

            SpriteRenderer clipped = new SceneObject("Clipped", inside.Transform.Parent).AddComponent<SpriteRenderer>();
            (clipped.Sprite, clipped.Color, clipped.SortingOrder) = (effect.Sprite, Color.White, 15);
            clipped.Transform.LocalPosition = new(200, 150, 0);
            clipped.Transform.LocalScale = new(20000, 5000, 1);
            clipped.SceneObject.AddComponent<ParticleClip>().SetRenderType((int)ParticleClip.RenderType.SpriteRenderer);

            void Look() => seen = Platform.Graphics.Capture();
            EngineLoop.Drawn += Look;
            for (int i = 0; i < 2; i++)
                EngineLoop.Frame(1f / 60);
            EngineLoop.Drawn -= Look;
            SceneManager.Reset();
        });
        Keep("panels and effect", seen!);
        Near(Color.Blue, seen![150, 600]);
        Near(Color.Red, seen[150, 530]); // over the lower panel
        Near(Color.Green, seen[300, 510]); // under the upper one
        Near(Color.Yellow, seen[415, 430]);
        Near(Color.Black, seen[425, 430]);
        Near(Color.White, seen[415, 355]); // the effect in the mask ends with it too
        Near(Color.Black, seen[425, 355]);
    }
}
