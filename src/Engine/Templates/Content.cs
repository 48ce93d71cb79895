using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>
/// Reads assets from plain files: the address "Assets/Res/Units/Bow.png" is Units/Bow.png below <see cref="Root"/>. What was
/// read stays until <see cref="Unload"/>; a missing or broken file is logged once and then counts as absent.
/// </summary>
public static class Content
{
    public const string AddressPrefix = "Assets/Res/";

    private static readonly JsonDocumentOptions JsonOptions = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    private static readonly Dictionary<(string Address, Type Type), object?> Loaded = [];

    private static readonly Dictionary<Type, Func<string, object?>> Readers = new()
    {
        [typeof(Texture)] = address => Platform.Graphics.LoadTexture(address, ReadFile(address)),
        [typeof(AudioClip)] = address => Platform.Audio.Load(address, ReadFile(address)),
        [typeof(Sprite)] = SpriteSheet.ReadSprite,
        [typeof(SpriteSheet)] = address => SpriteSheet.Read(address, ReadJson(address)),
        [typeof(Shader)] = address => ShaderFile.Read(address, ReadText(address).ReplaceLineEndings("\n").Split('\n')),
        [typeof(Material)] = address => MaterialFile.Read(address, ReadJson(address)),
        [typeof(AnimationClip)] = address => AnimationClip.Read(address, ReadJson(address)),
        [typeof(ObjectTemplate)] = address => ObjectTemplate.Read(address, ReadJson(address)),
        [typeof(SceneFile)] = address => SceneFile.Read(address, ReadJson(address)),
        [typeof(TextRasterizer)] = address => TextRasterizer.Read(address, ReadFile(address)),
        [typeof(string)] = ReadText,
        [typeof(byte[])] = ReadFile,
    };

    private static readonly Dictionary<string, Type> Kinds = new(StringComparer.OrdinalIgnoreCase)
    {
        [".png"] = typeof(Texture),
        [".jpg"] = typeof(Texture),
        [".wav"] = typeof(AudioClip),
        [".sheet"] = typeof(SpriteSheet),
        [".spriteatlas"] = typeof(SpriteSheet),
        [".shader"] = typeof(Shader),
        [".mat"] = typeof(Material),
        [".anim"] = typeof(AnimationClip),
        [".prefab"] = typeof(ObjectTemplate),
        [".scene"] = typeof(SceneFile),
        [".ttf"] = typeof(TextRasterizer),
        [".otf"] = typeof(TextRasterizer),
        [".txt"] = typeof(string),
        [".json"] = typeof(string),
        [".lua"] = typeof(string),
    };

    private static IGraphics? _graphics;

    public static string Root { get; set; } = Path.Combine(AppContext.BaseDirectory, "content");

    public static bool CanRead(Type type) => Readers.ContainsKey(type);

    /// <summary>Teaches how to make another kind of asset from its address.</summary>
    /// <param name="endings">Files whose names end so are of this kind when nobody says otherwise.</param>

    /// <summary>What a file is by its name: a texture, a template and so on; bytes when nothing more is known.</summary>
    public static Type TypeOf(string address) =>
        address.Contains('#') ? typeof(Sprite) : Kinds.GetValueOrDefault(Path.GetExtension(address), typeof(byte[]));

    public static bool IsAddress(string text) => text.StartsWith(AddressPrefix, StringComparison.Ordinal);

    public static bool Exists(string address) => ContentOverlay.Current?.Has(address) == true || File.Exists(PathOf(address));

    public static string PathOf(string address) =>
        Path.Combine(Root, IsAddress(address) ? address[AddressPrefix.Length..] : address);

    /// <summary>The address as the file is really written; letter case doesn't count in the one that is asked for.</summary>
    public static string? FindAddress(string address)
    {
        int mark = address.LastIndexOf('#');
        if (mark >= 0)
            return FindAddress(address[..mark]) is { } sheet ? sheet + address[mark..] : null;
        if (Exists(address))
            return address;
        string inside = address.StartsWith(AddressPrefix, StringComparison.OrdinalIgnoreCase) ? address[AddressPrefix.Length..] : address;
        string path = Root;
        foreach (string part in inside.Split('/'))
        {
            if (!Directory.Exists(path))
                return null;
            string? next = Array.Find(Directory.GetFileSystemEntries(path),
                entry => Path.GetFileName(entry.AsSpan()).Equals(part, StringComparison.OrdinalIgnoreCase));
            if (next == null)
                return null;
            path = next;
        }
        return AddressPrefix + Path.GetRelativePath(Root, path).Replace(Path.DirectorySeparatorChar, '/');
    }

    public static T? Load<T>(string address) where T : class => (T?)Load(address, typeof(T));

    public static object? Load(string address, Type type)
    {
        object? asset = Load(address, type, out string? problem);
        if (problem != null)
            Log.Error($"{address}: {problem}");
        return asset;
    }

    /// <summary>The problem is told at the first try only, and not when the asset's reader has logged it.</summary>
    internal static object? Load(string address, Type type, out string? problem)
    {
        problem = null;
        // Textures belong to the window that made them.
        if (_graphics != Platform.Graphics)
            Clear();
        if (Loaded.TryGetValue((address, type), out object? asset))
            return asset;
        if (!IsInside(address))
        {
            problem = "lies outside of the content";
            return null;
        }
        if (!Readers.TryGetValue(type, out Func<string, object?>? reader))
        {
            problem = $"nothing reads a {type.Name}";
            return null;
        }
        // An asset that needs itself finds nothing instead of reading forever.
        Loaded[(address, type)] = null;
        try
        {
            asset = reader(address);
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException)
        {
            problem = $"there is no file {PathOf(address)}";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            problem = $"not readable: {error.Message}";
        }
        Loaded[(address, type)] = asset;
        return asset;
    }

    /// <summary>Forgets one asset in all its forms; the sprites of a sheet go with it.</summary>
    /// <param name="release">Also what it holds. Otherwise that goes when nobody shows it any more.</param>
    public static void Unload(string address, bool release = true)
    {
        string sprites = address + "#";
        foreach (((string Address, Type Type) key, object? asset) in Loaded.ToArray())
        {
            if (key.Address != address && !key.Address.StartsWith(sprites, StringComparison.Ordinal))
                continue;
            Loaded.Remove(key);
            if (release)
                (asset as IDisposable)?.Dispose();
        }
    }

    public static void Clear()
    {
        SetAside()();
        _graphics = Platform.Graphics;
    }

    /// <summary>Forgets everything like <see cref="Clear"/>, but what is still shown stays until the answer is called.</summary>
    public static Action SetAside()
    {
        (object?[] assets, IGraphics? window) = (Loaded.Values.ToArray(), _graphics);
        Loaded.Clear();
        return () =>
        {
            if (window != Platform.Graphics)
                return;
            foreach (object? asset in assets)
                (asset as IDisposable)?.Dispose();
        };
    }

    internal static JsonElement ParseJson(string text)
    {
        using var document = JsonDocument.Parse(text, JsonOptions);
        return document.RootElement.Clone();
    }

    /// <summary>Addresses are made with names that servers send: none may lead to other files.</summary>
    private static bool IsInside(string address) => SafeFile.PathInside(Root, PathOf(address)) != null;

    internal static string ReadText(string address)
    {
        using var reader = new StreamReader(new MemoryStream(ReadFile(address)));
        return reader.ReadToEnd();
    }

    private static JsonElement ReadJson(string address) => ParseJson(ReadText(address));

    /// <summary>Any thread may read.</summary>
    public static byte[] ReadFile(string address) => ContentOverlay.Current is { } overlay && overlay.Has(address)
        ? overlay.Read(address) ?? throw new FileNotFoundException(address)
        : File.ReadAllBytes(PathOf(address));
}
