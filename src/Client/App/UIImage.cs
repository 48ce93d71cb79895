using System.Collections;

namespace ClientOnly.App;

/// <summary>Fills the image beside it with a picture of the folder "Loading", which needs no assets.</summary>
public sealed class UIImage : Component
{
    /// <summary>Players who log in this way see none.</summary>
    private const int LoginTypeWithout = 6;

    private Image? _image;
    private Texture? _texture;
    private string _imageName = "";

    /// <summary>Without folder and ending.</summary>
    [Stored] public string fileName { get; set; } = "";

    /// <summary>Nothing is seen until the picture is there.</summary>
    public void SetSprite(string name)
    {
        if (name.Length == 0 || BuildConfig.LoginType == LoginTypeWithout)
            return;
        _imageName = name;
        _image = GetComponent<Image>()!;
        _image.Color = Color.Clear;
        StartRoutine(Load(name));
    }

    protected override void OnStarted() => SetSprite(fileName);

    protected override void OnDestroyed() => _texture?.Dispose();

    private IEnumerator Load(string name)
    {
        Task<Sprite?> loading = LoosePicture.Load($"Loading/{name}.png");
        yield return loading;
        if (name != _imageName)
        {
            loading.Result?.Texture.Dispose();
            yield break;
        }
        if (loading.Result is { } sprite)
        {
            _image!.Sprite = sprite;
            _image.SetNativeSize();
            _texture?.Dispose();
            _texture = sprite.Texture;
        }
        _image!.Color = Color.White;
    }
}
