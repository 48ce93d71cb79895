using System.Numerics;

namespace ClientOnly.GuildLeague;

/// <summary>The badge of a marching player: his guild's colour, and the picture that the scripts name for it.</summary>
public sealed class GuildHead
{
    private const string HeadPrefabAssetPath = "Assets/Res/Guild/head.prefab";

    /// <summary>Every picture has this size in the badge.</summary>
    private const float Size = 0.85f;

    private readonly List<(string Path, Action<object?> Done)> _loading = [];
    private readonly List<string> _loaded = [];
    private readonly TemplateBody _body;
    private readonly Transform _root;
    private readonly int _guildId;

    public GuildHead(Transform root, int guildId, Color? color)
    {
        _root = root;
        _guildId = guildId;
        _body = new TemplateBody(HeadPrefabAssetPath, root, head => Arrived(head, color));
    }

    public void SetColor(Color color) => SetColor(_body.Body, color);

    public void Release()
    {
        foreach ((string path, Action<object?> done) in _loading)
            AssetsFactory.Instance.CancelLoad(path, done);
        _loading.Clear();
        foreach (string path in _loaded)
            AssetsFactory.Instance.UnloadAsset(path);
        _loaded.Clear();
        if (_body.Body is { } head)
            UIFramework.AssetBridge?.CancelDownloadImage(head.InstanceId);
        _body.Release();
    }

    private void Arrived(SceneObject head, Color? color)
    {
        head.Name = "head";
        head.Transform.LocalPosition = Vector3.Zero;
        if (color != null)
            SetColor(head, color.Value);
        // "background,head", an address, or a head.
        string[] names = HostLuaBridge.GetHeadIco(_guildId).Split(',');
        if (names.Length == 2)
        {
            Load(names[0], head, "bg/headbg");
            Load(names[1], head, "bg/head");
        }
        else if (names[0].Contains("http", StringComparison.Ordinal))
        {
            UIFramework.AssetBridge?.DownloadTextureToImageAsync(head.InstanceId, _root.SceneObject, names[0], Vector4.Zero, picture =>
            {
                if (picture.Asset != null)
                    Show(head, "bg/head", picture.Asset);
            }, false);
        }
        else
        {
            Load(names[0], head, "bg/head");
        }
    }

    private static void SetColor(SceneObject? head, Color color)
    {
        if (head?.Transform.Find("bg")?.SceneObject.GetComponent<SpriteRenderer>() is { } ground)
            ground.Color = color;
    }

    private void Load(string path, SceneObject head, string place)
    {
        if (path.Length == 0)
            return;
        (string, Action<object?>) entry = default;
        entry = (path, loaded =>
        {
            _loading.Remove(entry);
            if (loaded == null)
                return;
            _loaded.Add(path);
            if (loaded is Texture texture)
                Show(head, place, new Sprite(path, texture, new(0, 0, texture.Width, texture.Height), new(0.5f)));
        });
        _loading.Add(entry);
        AssetsFactory.Instance.LoadAssetAsync(path, entry.Item2);
    }

    private static void Show(SceneObject head, string place, Sprite sprite)
    {
        if (!head.Alive() || head.Transform.Find(place)?.SceneObject.GetComponent<SpriteRenderer>() is not { } picture)
            return;
        picture.Sprite = sprite;
        picture.Transform.LocalScale = new(Size / sprite.Area.Width, Size / sprite.Area.Height, 1f);
    }
}
