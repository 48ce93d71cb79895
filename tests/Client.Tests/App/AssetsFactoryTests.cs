using System.Runtime.CompilerServices;
using Ombrel.Client.Tests.Engine;

namespace Ombrel.Client.Tests.App;

public sealed class AssetsFactoryTests : WindowTest, IDisposable
{
    private const string Sky = "Assets/Res/Sky.png", Day = "Assets/Res/Day.sheet", Night = "Assets/Res/Night.prefab";

    private readonly string _oldRoot = Content.Root;
    private readonly string _root = Directory.CreateTempSubdirectory("assets").FullName;
    private readonly List<object?> _answers = [];
    private readonly AssetsFactory _assets = new(new DirectFiles());

    public AssetsFactoryTests()
    {
        SceneManager.Reset();
        Content.Root = _root;
        Content.Clear();
        new Picture(2, 2, new byte[16]).Save(Path.Combine(_root, "Sky.png"));
        File.WriteAllText(Path.Combine(_root, "Day.sheet"), """{ "texture": "Sky.png", "sprites": { "sun": [0, 0, 1, 1] } }""");
        File.WriteAllText(Path.Combine(_root, "Night.prefab"), """
            { "name": "Night", "components": [ { "type": "SpriteRenderer", "sprite": "Day.sheet#sun" } ] }
            """);
    }

    public void Dispose()
    {
        Content.Root = _oldRoot;
        Content.Clear();
        Directory.Delete(_root, recursive: true);
    }

    [Fact]
    public void SharedDependencyGoesWithItsLastUser()
    {
        _assets.LoadAssetAsync(Day, Answer);
        _assets.LoadAssetAsync(Night, Answer);
        Assert.Empty(_answers);
        Frames(8);
        SpriteSheet sheet = Assert.IsType<SpriteSheet>(_answers[0]);
        Assert.IsType<ObjectTemplate>(_answers[1]);
        Assert.Equal(2, _assets.RefCountOf(Sky));

        _assets.UnloadAsset(Day);
        Assert.True(_assets.isAssetLoaded(Day)); // the template needs it
        Assert.Equal(1, _assets.RefCountOf(Day));
        _assets.UnloadAsset(Day); // nobody holds it any more: that was one too many
        Assert.False(sheet.Texture.Released);
        _assets.UnloadAsset(Night);
        Assert.True(sheet.Texture.Released);
        Assert.False(_assets.isAssetLoaded(Sky) || _assets.isAssetLoaded(Day) || _assets.isAssetLoaded(Night));
    }

    [Fact]
    public void WhatOutlivesItsFileGoesWhenNobodyHasItAnyMore()
    {
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference<Texture> Show(out SceneObject shown)
        {
            _assets.LoadAssetAsync(Night, Answer);
            Frames(8);
            shown = ((ObjectTemplate)_answers[^1]!).Instantiate();
            _answers.Clear();
            _assets.UnloadAsset(Night, unloadAllLoadedObjects: false);
            return new(shown.GetComponent<SpriteRenderer>()!.Sprite!.Texture, trackResurrection: true);
        }

        [MethodImpl(MethodImplOptions.NoInlining)]
        static bool IsReleased(WeakReference<Texture> picture)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Frames(1);
            return !picture.TryGetTarget(out Texture? texture) || texture.Released;
        }

        WeakReference<Texture> picture = Show(out SceneObject? shown);
        Assert.False(IsReleased(picture));
        shown.DestroyNow();
        shown = null;
        Assert.True(IsReleased(picture));
    }

    [Fact]
    public void WhatNeedsAPictureWaitsUntilAnotherThreadHasReadIt() => InWindow(() =>
    {
        new AssetsFactory(new DirectFiles { UsesThreads = true }).LoadAssetAsync(Night, Answer);
        for (int i = 0; i < 10_000 && _answers.Count == 0; i++)
        {
            Frames(1);
            Thread.Sleep(1);
        }
        Sprite shown = ((ObjectTemplate)Assert.Single(_answers)!).Instantiate().GetComponent<SpriteRenderer>()!.Sprite!;
        Assert.Same(Content.Load<Texture>(Sky), shown.Texture);
        Assert.Equal((2, 2), (shown.Texture.Width, shown.Texture.Height));
        SceneManager.Reset();
    });

    [Fact]
    public void RequestsShareOneLoadAndOneAsset()
    {
        _assets.LoadAssetAsync(Sky, Answer);
        _assets.LoadAssetAsync("assets/res/sky.PNG", Answer);
        _assets.LoadAssetAsync(Sky, Cancelled);
        _assets.CancelLoad(Sky, Cancelled);
        Frames(4);
        Assert.Equal(2, _answers.Count);
        Assert.Same(_answers[0], _answers[1]);
        _assets.LoadAssetAsync(Sky, Answer); // it is there: at once
        Assert.Same(_answers[0], _answers[2]);
        Assert.Equal(3, _assets.RefCountOf(Sky));
    }

    [Fact]
    public void CancelledLoadLeavesOthersTheirDependency()
    {
        _assets.LoadAssetAsync(Night, Answer);
        _assets.LoadAssetAsync(Day, Cancelled);
        _assets.LoadAssetAsync(Sky, Cancelled);
        _assets.CancelLoad(Day, Cancelled);
        _assets.CancelLoad(Sky, Cancelled);
        _assets.UnloadAsset(Sky); // belongs to the cancelled request
        Frames(8);
        Assert.Single(_answers);
        Assert.True(_assets.isAssetLoaded(Sky));
        _assets.UnloadAsset(Night);
        Assert.False(_assets.isAssetLoaded(Sky));
    }

    [Fact]
    public void LettingGoBeforeTheAnswerLeavesNothingBehind()
    {
        _assets.LoadAssetAsync(Sky, Answer);
        _assets.LoadAssetAsync(Sky, Cancelled);
        _assets.CancelLoad(Sky, Cancelled);
        _assets.UnloadAsset(Sky);
        Frames(4);
        Assert.Single(_answers);
        Assert.False(_assets.isAssetLoaded(Sky));
    }

    [Fact]
    public void MissingAssetCanBeAskedForAgain()
    {
        string path = Path.Combine(_root, "Late.txt");
        _assets.LoadAssetAsync("Assets/Res/Late.txt", Answer);
        Frames(4);
        File.WriteAllText(path, "here");
        _assets.LoadAssetAsync("Assets/Res/Late.txt", Answer);
        Frames(4);
        Assert.Equal([null, "here"], _answers);
    }

    [Fact]
    public void NamesDontLeadOutOfTheContent()
    {
        string outside = _root + "-other.txt";
        File.WriteAllText(outside, "private");
        _assets.LoadAssetAsync($"Assets/Res/../{Path.GetFileName(outside)}", Answer);
        _assets.LoadAssetAsync(outside, Answer);
        Frames(4);
        File.Delete(outside);
        Assert.Equal([null, null], _answers);
    }

    [Fact]
    public void PlayersLanguageHasItsOwnForms()
    {
        Directory.CreateDirectory(Path.Combine(_root, "Assets/EN/Res"));
        File.WriteAllText(Path.Combine(_root, "Assets/EN/Res/Hello.txt"), "hello");
        File.WriteAllText(Path.Combine(_root, "Hello.txt"), "你好");
        File.WriteAllText(Path.Combine(_root, "Only.txt"), "一");
        Preferences.SetString("LanguageCode", "EN");
        LanguageConfig.LoadStorageLanguageSettings();
        _assets.LoadAssetAsync("Assets/Res/Hello.txt", Answer);
        _assets.LoadAssetAsync("Assets/Res/Hello.txt", Cancelled);
        _assets.CancelLoad("Assets/Res/Hello.txt", Cancelled);
        _assets.LoadAssetAsync("Assets/Res/Only.txt", Answer);
        Frames(4);
        _assets.LoadAssetAsync("Assets/Res/Hello.txt", Answer, isLocalized: true);
        Frames(4);
        Preferences.SetString("LanguageCode", "CHS");
        LanguageConfig.LoadStorageLanguageSettings();

        Assert.Equal(["hello", "一", "你好"], _answers);
        _assets.UnloadAsset("Assets/Res/Hello.txt");
        Assert.True(_assets.isAssetLoaded("Assets/Res/Hello.txt"));
        _assets.UnloadAsset("Assets/Res/Hello.txt");
        Assert.False(_assets.isAssetLoaded("Assets/Res/Hello.txt"));
    }

    [Fact]
    public void TablesOfThePlayersLanguageKeepTheNumbersOfAllClients()
    {
        string folder = Path.Combine(AppPaths.Content, "Assets/EN/Res/Config");
        Directory.CreateDirectory(folder);
        string[] names = File.ReadAllLines(Path.Combine(AppPaths.Content, "Config/RobotName.txt"));
        File.WriteAllLines(Path.Combine(folder, "RobotName.txt"), [.. names.Select(static row => row.Replace("Ansgar|North|1|", "Oscar|Far north|7|")), "one|more|1|"]);
        File.WriteAllText(Path.Combine(folder, "Misc.txt"), "1|5");
        try
        {
            Preferences.SetString("LanguageCode", "EN");
            LanguageConfig.LoadStorageLanguageSettings();
            string[] read = LanguageTables.Read("Assets/Res/Config/RobotName.txt")!.Split('\n', StringSplitOptions.RemoveEmptyEntries);
            Assert.Equal(names.Length, read.Length);
            Assert.Contains("Oscar|Far north|1|", read);
            Assert.Equal(Ombrel.Kernal.Content.ReadText("Assets/Res/Config/Misc.txt"), LanguageTables.Read("Assets/Res/Config/Misc.txt"));
        }
        finally
        {
            File.Delete(Path.Combine(folder, "RobotName.txt"));
            File.Delete(Path.Combine(folder, "Misc.txt"));
            Preferences.SetString("LanguageCode", "CHS");
            LanguageConfig.LoadStorageLanguageSettings();
        }
    }

    private void Cancelled(object? asset) => _answers.Add("answered although cancelled");

    private void Answer(object? asset) => _answers.Add(asset);

    private static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            EngineLoop.Frame(1f / 60f);
    }
}
