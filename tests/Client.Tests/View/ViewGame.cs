using ClientOnly.View;
using MVC.Interface;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.View;

/// <summary>
/// The view modules on a scene without a window. Time stands still but for <see cref="Run"/>, and the given files and table
/// rows lie beside the sample content.
/// </summary>
internal sealed class ViewGame : IDisposable
{
    private readonly string _contentBefore = Ombrel.Engine.Content.Root;
    private readonly string _folder = Directory.CreateTempSubdirectory("ombrel").FullName;
    private readonly Dictionary<string, string> _tables = [];
    private double _now = 1000;

    /// <param name="tables">Each has the rows of one table instead of the sample ones.</param>
    public ViewGame(params (string Table, string Rows)[] tables)
    {
        SceneManager.Reset();
        Platform.UseHeadless();
        HostLuaBridge.Functions = null; // of a program that has ended
        Clock.Reset();
        Clock.Source = () => _now;
        Log.Written += Hear;
        foreach ((string table, string rows) in tables)
            _tables.Add($"Assets/Res/Config/{table}.txt", rows);
        DesignDataLoader.Source = path => _tables.TryGetValue(path, out string? rows) ? rows : Ombrel.Kernal.Content.ReadText(path);
        Ombrel.Engine.Content.Root = _folder;
        BuildScene();
        MiscConfig.Load();
        CSCommon.Role.Data.Properties.ReadDefinitions();
        Facade = new GameFacade(null, MediatorManager.Create);
    }

    public GameFacade Facade { get; }

    public Transform Scene { get; private set; } = null!;

    /// <summary>Warnings and errors.</summary>
    public List<string> Complaints { get; } = [];

    public T Get<T>() where T : class, IMediator => Facade.RetrieveMediator<T>()!;

    /// <summary>A file of the content.</summary>
    public void Add(string path, ReadOnlySpan<byte> file)
    {
        string place = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        File.WriteAllBytes(place, file);
    }

    public void Add(string path, string text) => Add(path, System.Text.Encoding.UTF8.GetBytes(text));

    /// <summary>Silence of so many seconds.</summary>
    public void AddClip(string path, float seconds)
    {
        const int Rate = 1000;
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        int size = (int)(seconds * Rate);
        writer.Write("RIFF"u8);
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate);
        writer.Write((short)1);
        writer.Write((short)8);
        writer.Write("data"u8);
        writer.Write(size);
        writer.Write(new byte[size]);
        Add(path, file.ToArray());
    }

    /// <summary>Drawn frames for so many seconds, while no battle is played.</summary>
    public void Run(float seconds, float frame = 0.05f)
    {
        for (int i = (int)MathF.Round(seconds / frame); i > 0; i--)
        {
            _now += frame;
            EngineLoop.Frame(frame);
            Scheduler.Instance.Update(frame);
            Scheduler.NeverPause.Update(frame);
        }
    }

    public void Dispose()
    {
        Facade.DispatchEvent(MEventType.ExitScene);
        Log.Written -= Hear;
        Facade.Dispose();
        SceneManager.Reset();
        AssetsFactory.Destroy();
        ClientOnly.UI.InputManager.Destroy();
        DesignDataLoader.Destroy();
        Ombrel.Engine.Content.Clear();
        Ombrel.Engine.Content.Root = _contentBefore;
        GameGlobalSetting.MainCamera = null;
        Clock.Reset();
        Directory.Delete(_folder, recursive: true);
    }

    private void BuildScene()
    {
        Scene = new SceneObject("Scene") { Layer = SceneLayers.ByName("Scene") }.Transform;
        SceneObject camera = Chain("MainCamera", "Animator", "Camera");
        camera.Tag = "MainCamera";
        camera.AddComponent<AudioSource>();
        camera.AddComponent<Camera>().OrthographicSize = 5f;
        camera.Transform.Root.EulerAngles = new(90f, 0f, 0f);
        GameGlobalSetting.MainCamera = camera.GetComponent<Camera>();
        new SceneObject("UICamera").AddComponent<AudioSource>();
        Transform root = Chain("UIFramework", "UI", "Root").Transform;
        foreach (string layer in new[] { "ScreenEffect", "HUD", "HUDForRoom", "Bottom", "Middle", "Top" })
            _ = new SceneObject(layer, root, rect: true);
    }

    private static SceneObject Chain(params string[] names)
    {
        SceneObject? last = null;
        foreach (string name in names)
            last = new SceneObject(name, last?.Transform);
        return last!;
    }

    private void Hear(LogLevel level, string text)
    {
        if (level != LogLevel.Info)
            Complaints.Add($"{level} {text}");
    }
}
