using System.Collections;
using System.Globalization;

namespace ClientOnly.Tools;

/// <summary>Takes a picture of the window, which can be shown, marked and saved.</summary>
public sealed class CaptureImage(float waitSeconds)
{
    private static string Folder => Path.Combine(AppPaths.Persistent, "CaptureImage");

    private Picture? _picture;

    /// <summary>Called before the picture is taken: the time to hide what shouldn't be on it.</summary>
    public Action? startCapture { get; set; }

    /// <summary>Called when the picture is taken and the wait is over.</summary>
    public Action? endCapture { get; set; }

    /// <summary>The last picture.</summary>
    public Texture? captureTexture { get; private set; }

    public void StartCaptureImage()
    {
        startCapture?.Invoke();
        RoutineRunner.Main.Start(Capture());
    }

    public void SetRenderTexture(RawImage image)
    {
        if (captureTexture != null)
            image.Texture = captureTexture;
    }

    /// <summary>As a JPEG file, which is then handed to the system's pictures.</summary>
    public void SaveCaptureImage()
    {
        if (_picture == null)
            return;
        string fileName = GetTimeStamp() + ".jpg";
        if (_picture.Save(Path.Combine(Folder, fileName)))
            CrossPlatformAPI.SaveJpg(fileName, Folder);
    }

    /// <param name="x">From the left.</param>
    /// <param name="y">From below.</param>
    public void CoverWartermarkAndSave(Texture mark, int x, int y)
    {
        if (captureTexture == null)
            return;
        IGraphics graphics = Platform.Graphics;
        using Texture canvas = graphics.CreateTarget("watermark", captureTexture.Width, captureTexture.Height);
        graphics.SetTarget(canvas);
        graphics.DrawRect(captureTexture, new(0, 0, canvas.Width, canvas.Height), Color.White);
        graphics.DrawRect(mark, new(x, y, mark.Width, mark.Height), Color.White);
        Keep(graphics.Capture());
        graphics.SetTarget(null);
        SaveCaptureImage();
    }

    /// <summary>Seconds since 1970.</summary>
    public static string GetTimeStamp() =>
        Math.Round((DateTime.UtcNow - DateTime.UnixEpoch).TotalSeconds).ToString(CultureInfo.InvariantCulture);

    private IEnumerator Capture()
    {
        yield return Wait.EndOfFrame;
        Keep(Platform.Graphics.Capture());
        yield return Wait.Seconds(waitSeconds);
        endCapture?.Invoke();
    }

    private void Keep(Picture picture)
    {
        _picture = picture;
        captureTexture = picture.PutInto(captureTexture, "capture");
    }
}
