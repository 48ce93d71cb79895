using System.Collections;
using System.Globalization;
using Ombrel.Kernal;

namespace ClientOnly.ShortcutKey;

/// <summary>F9 hides the interface and shows it again; the print key saves pictures beside the program.</summary>
public sealed class ShortcutKeyMediator(GameFacade facade) : Mediator(facade, [])
{
    private static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Screenshots");

    private string _lastPicture = "";

    public override void Start() => Scheduler.NeverPause.RepeatCallForever(0f, OnTick);

    private void OnTick(float elapsed)
    {
        InputState input = Platform.Input;
        if (input.WasKeyReleased(Key.F9))
        {
            Camera camera = SceneObject.Find("/UICamera")!.GetComponent<Camera>()!;
            camera.Enabled = !camera.Enabled;
        }
        else if (input.IsKeyDown(Key.PrintScreen))
        {
            CaptureScreen();
        }
    }

    /// <summary>One a second, as long as the key is held.</summary>
    private void CaptureScreen()
    {
        string picture = Path.Combine(Folder, DateTime.Now.ToString("yyyy-MM-dd-HH-mm-ss", CultureInfo.InvariantCulture) + ".png");
        if (picture == _lastPicture)
            return;
        _lastPicture = picture;
        RoutineRunner.Main.Start(Save(picture));
    }

    private static IEnumerator Save(string path)
    {
        yield return Wait.EndOfFrame;
        if (Platform.Graphics.Capture().Save(path))
            Log.Info("Screenshot: " + path);
    }
}
