/*
 * Plays numbered pictures one after another, each fading in, staying and fading out, and then
 * calls the given action. ShowSplash starts Run on the main runner, because the component itself
 * is only made once a first picture has loaded. Run loads, shows and disposes each picture in
 * turn, and Show does the fading on the one shared image.
 */
using System.Collections;
using System.Numerics;

namespace ClientOnly.App;

/// <summary>Shows the pictures of the folder "Splash", 1.png and so on, before anything else of the program.</summary>
public sealed class SplashScreen : Component
{
    /// <summary>
    /// In seconds; one picture takes 0.5 + 1 + 0.5 = 2.
    /// </summary>
    private const float FadeInDuration = 0.5f, StayDuration = 1f, FadeOutDuration = 0.5f;

    private Image _image = null!;

    /// <summary>Goes on at once when there are no pictures.</summary>
    public static void ShowSplash(Action done) => RoutineRunner.Main.Start(Run(done));

    protected override void OnCreated() => _image = new SceneObject("Picture", Transform, rect: true).AddComponent<Image>();

    /// <summary>The picture fills the window, whatever its shape.</summary>
    protected override void OnFrame()
    {
        // The larger ratio wins, so no edge stays bare: 1.2 across and 1.0 up scale the picture by
        // 1.2, and it juts out above and below.
        Vector2 room = SceneObject.RectTransform!.Rect.Size / Canvas.DesignSize;
        _image.Transform.LocalScale = new(Math.Max(room.X, room.Y));
    }

    private static IEnumerator Run(Action done)
    {
        SplashScreen? screen = null;
        for (int number = 1; ; number++)
        {
            Task<Sprite?> loading = LoosePicture.Load($"Splash/{number}.png");
            // A load that is already done goes on without giving up a frame.
            if (!loading.IsCompleted)
                yield return loading;
            // The first missing number ends the row: with 1.png and 3.png only the first is shown.
            if (loading.Result is not { } picture)
                break;
            if (screen == null)
            {
                Canvas canvas = new SceneObject("Splash", null, rect: true).AddComponent<Canvas>();
                canvas.Mode = CanvasMode.Overlay;
                screen = canvas.SceneObject.AddComponent<SplashScreen>();
            }
            yield return screen.Show(picture);
            // Only now, when Show has taken the sprite off the image, is the texture free to go.
            picture.Texture.Dispose();
        }
        // Removed at once, before the action runs, so that the splash doesn't lie over what it
        // puts up.
        screen?.SceneObject.DestroyNow();
        done();
    }

    private IEnumerator Show(Sprite picture)
    {
        _image.Sprite = picture;
        _image.SetNativeSize();
        _image.Color = Color.White.WithAlpha(0f);
        yield return FadeTo(1f, FadeInDuration);
        // The delay before fading out is the time the picture stands fully visible.
        yield return FadeTo(0f, FadeOutDuration).SetDelay(StayDuration);
        _image.Sprite = null;
    }

    private TweenHandle FadeTo(float alpha, float duration) =>
        Tweens.Value(() => _image.Color, color => _image.Color = color, Color.White.WithAlpha(alpha), duration);
}
