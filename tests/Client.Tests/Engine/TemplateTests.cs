using System.Numerics;

namespace Ombrel.Client.Tests.Engine;

public sealed class TemplateTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName, _oldRoot = Content.Root;
    private readonly List<string> _errors = [];

    public TemplateTests()
    {
        Clock.Reset();
        SceneManager.Reset();
        Platform.UseHeadless();
        Content.Root = _folder;
        Log.Written += Hear;
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        Content.Clear();
        Content.Root = _oldRoot;
        SceneManager.Reset();
        Directory.Delete(_folder, recursive: true);
    }

    private void Hear(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            _errors.Add(text);
    }

    private void Write(string name, string text) => File.WriteAllText(Path.Combine(_folder, name), text);

    private void WritePicture(string name, int width, int height) =>
        Assert.True(new Picture(width, height, new byte[width * height * 4]).Save(Path.Combine(_folder, name)));

    private sealed class Body : Component
    {
        [Stored] private readonly Transform _foot = null!;
        [Stored] private SpriteRenderer? _picture;
        [Stored] private Pose[] _poses = [];
        [Stored] private Color _tint;

        public string FootWhenCreated = "";

        public Transform Foot => _foot;
        public SpriteRenderer? Picture => _picture;
        public Pose[] Poses => _poses;
        public Color Tint => _tint;

        protected override void OnCreated() => FootWhenCreated = _foot.Alive() ? _foot.SceneObject.Name : "";
    }

    private sealed class Pose
    {
        public string Name = "";
        public bool Loop;
        public Vector4[] Frames = [];
    }

    private const string Archer = """
        { "name": "Archer", "layer": "Scene", "position": [1, 2, 3],
          "components": [ { "type": "Body", "foot": "Parts/Foot", "picture": "Parts/Picture", "tint": "#FF0000",
                            "poses": [ { "name": "idle", "loop": true, "frames": [[1, 2, 3, 4]] } ] } ],
          "children": [ { "name": "Parts", "children": [
              { "name": "Picture", "rotation": [90, 0, 0], "components": [ { "type": "SpriteRenderer", "sprite": "Archer.png", "sortingOrder": 3 } ] },
              { "name": "Foot", "active": false, "layer": 31 } ] } ] }
        """;

    [Fact]
    public void ATemplateFillsPrivateFieldsAndReferencesBeforeAnythingWakes()
    {
        Write("Archer.prefab", Archer);
        WritePicture("Archer.png", 20, 20);
        ObjectTemplate template = Content.Load<ObjectTemplate>("Assets/Res/Archer.prefab")!;
        Transform parent = new SceneObject("parent").Transform;
        parent.Position = new(10, 0, 0);
        Body first = template.Instantiate(parent).GetComponent<Body>()!;
        Body second = template.Instantiate().GetComponent<Body>()!;

        Assert.Empty(_errors);
        Assert.Equal("Foot", first.FootWhenCreated);
        Assert.Equal(new(11, 2, 3), first.Transform.Position);
        Assert.Same(first.Transform, first.Foot.Parent!.Parent);
        Assert.Equal((Layers.Scene, Layers.Story), (first.Picture!.SceneObject.Layer, first.Foot.SceneObject.Layer));
        Assert.Equal(3, first.Picture.SortingOrder);
        Assert.NotNull(first.Picture.Sprite);
        Assert.Equal(Color.Red, first.Tint);
        Assert.True(first.Poses[0].Loop);
        Assert.Equal(new Vector4(1, 2, 3, 4), first.Poses[0].Frames[0]);
        Assert.NotSame(first.Poses[0], second.Poses[0]);

        first.Poses[0].Name = "changed";
        Body clone = first.SceneObject.Clone().GetComponent<Body>()!;
        Assert.Same(clone.Transform, clone.Foot.Parent!.Parent);
        Assert.Equal("changed", clone.Poses[0].Name);
        Assert.NotSame(first.Poses[0], clone.Poses[0]);
        Assert.Same(first.Picture.Sprite, clone.Picture!.Sprite);
    }

    [Fact]
    public void WhatIsWrongInATemplateIsNamedOnceAndTheRestWorks()
    {
        Write("Bad.prefab", """
            { "name": "Bad", "colour": 1,
              "components": [ { "type": "SpriteRendrer" }, { "type": "SpriteRenderer", "sprite": "Gone.png", "sortingOrdr": 1, "color": "reddish", "flipX": true } ],
              "children": [ { "name": "Inner", "components": [ { "type": "Body", "foot": "Nowhere" } ] } ] }
            """);
        ObjectTemplate bad = Content.Load<ObjectTemplate>("Assets/Res/Bad.prefab")!;
        SceneObject made = bad.Instantiate();
        bad.Instantiate();
        Assert.True(made.GetComponent<SpriteRenderer>()!.FlipX);
        Assert.Null(Content.Load<ObjectTemplate>("Assets/Res/Missing.prefab"));
        Assert.Null(Content.Load<ObjectTemplate>("Assets/Res/Missing.prefab"));

        string[] expected =
        [
            "Bad: colour", "\"SpriteRendrer\"", "Bad: SpriteRenderer.sprite: Assets/Res/Gone.png: there is no file", "SpriteRenderer.sortingOrdr",
            "SpriteRenderer.color", "Inner: Body.foot", "Inner: Body._foot is not filled", "Missing.prefab: there is no file",
        ];
        foreach (string problem in expected)
            Assert.Single(_errors, error => error.Contains(problem));
        Assert.All(_errors, error => Assert.Contains(".prefab", error));
    }

    [Fact]
    public void SheetsAreCutFromTheUpperLeft()
    {
        WritePicture("Sheet.png", 100, 50);
        Write("Bow.sheet", """
            { "texture": "Sheet.png", "pivot": [0.5, 0], "grid": { "size": [20, 25], "names": ["a", "b", "c", "d", "e", "f"] },
              "sprites": { "wide": [0, 10, 100, 20], "own": { "rect": [0, 0, 10, 10], "pivot": [1, 1] } } }
            """);
        SpriteSheet sheet = Content.Load<SpriteSheet>("Assets/Res/Bow.sheet")!;
        Assert.Equal(new Rect(0, 0, 20, 25), sheet.Find("f")!.Pixels);
        Assert.Equal(new Rect(0, 20, 100, 20), sheet.Find("wide")!.Pixels);
        Assert.Equal(new Rect(-0.5f, 0, 1f, 0.2f), sheet.Find("wide")!.Area);
        Assert.Equal(Vector2.One, Content.Load<Sprite>("Assets/Res/Bow.sheet#own")!.Pivot);
        Assert.Empty(_errors);
    }

    [Fact]
    public void ScenesComeInPlaceOfOthersOrBesideThem()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "Scene"));
        Write("Scene/Game.scene", """{ "objects": [ { "name": "MainCamera" }, { "name": "Scene", "children": [ { "name": "Units" } ] } ] }""");
        Write("Scene/8103.scene", """{ "objects": [ { "name": "8103Camera" } ] }""");
        new SceneObject("old");
        var lasting = new SceneObject("lasting");
        SceneManager.KeepAcrossScenes(lasting);
        SceneLoading first = SceneManager.Load("Res/Scene/Game");
        Assert.False(first.IsDone);
        Assert.NotNull(SceneObject.Find("/old"));
        EngineLoop.Frame(0.02f);
        Assert.True(first is { IsDone: true, Progress: 1f });
        Assert.Null(SceneObject.Find("/old"));
        Assert.True(lasting.Alive());

        SceneLoading second = SceneManager.Load("8103", beside: true);
        EngineLoop.Frame(0.02f);
        Assert.Same(first.Scene, SceneManager.ActiveScene);
        Assert.Same(second.Scene, SceneObject.Find("8103Camera")!.Scene);
        Assert.NotNull(SceneObject.Find("/Scene/Units"));
        SceneManager.SetActive(second.Scene!);
        new SceneObject("made here");
        Assert.True(SceneManager.Unload("8103"));
        EngineLoop.Frame(0.02f);
        Assert.Null(SceneObject.Find("made here"));
        Assert.Same(first.Scene, SceneManager.ActiveScene);

        SceneLoading missing = SceneManager.Load("Nowhere");
        EngineLoop.Frame(0.02f);
        Assert.True(missing is { IsDone: true, Scene: null });
        Assert.Single(_errors);
        Assert.NotNull(SceneObject.Find("/Scene/Units"));
    }

    [Fact]
    public void ControlsComeFromTemplatesAndCanBeCloned()
    {
        Write("Volume.prefab", """
            { "name": "Volume", "rect": { "sizeDelta": [200, 20] },
              "components": [ { "type": "Slider", "value": 5, "maxValue": 10, "fillRect": "Fill" } ],
              "children": [ { "name": "Fill", "components": [ { "type": "Image", "mode": "Sliced" } ] } ] }
            """);
        SceneObject made = Content.Load<ObjectTemplate>("Volume.prefab")!.Instantiate();
        Slider copy = made.Clone().GetComponent<Slider>()!;
        copy.Value = 20;
        Assert.Empty(_errors);
        Assert.Equal((5f, 10f), (made.GetComponent<Slider>()!.Value, copy.Value));
        Assert.Equal((0.5f, 1f), (made.GetComponent<Slider>()!.FillRect!.AnchorMax.X, copy.FillRect!.AnchorMax.X));
    }

    [Theory]
    [InlineData("Ann", false)]
    [InlineData("", true)]
    public void AFieldBeginsWithTheTextOfItsTemplate(string text, bool hasHint)
    {
        Write("Name.prefab", $$"""
            { "name": "Name", "rect": {}, "components": [ { "type": "InputField", "text": "{{text}}", "textLabel": "Text", "placeholderGraphic": "Hint" } ],
              "children": [ { "name": "Text", "rect": {}, "components": [ { "type": "Label", "text": "sample" } ] }, { "name": "Hint", "rect": {}, "components": [ { "type": "Image" } ] } ] }
            """);
        InputField made = Content.Load<ObjectTemplate>("Name.prefab")!.Instantiate().GetComponent<InputField>()!;
        Assert.Equal((text, hasHint), (made.TextLabel!.Text, made.PlaceholderGraphic!.Enabled));
    }

    [Fact]
    public void OneStateReachesAllPictures()
    {
        WritePicture("Star.png", 4, 4);
        Write("Stars.prefab", """
            { "name": "Stars", "rect": {}, "components": [ { "type": "StateSelect", "selects": ["First", "Second"] } ], "children": [
                { "name": "First", "rect": {}, "components": [ { "type": "Image" }, { "type": "SpriteSelect", "image": "First", "sprites": ["Star.png"] } ] },
                { "name": "Second", "rect": {}, "components": [ { "type": "Image" }, { "type": "SpriteSelect", "image": "Second", "sprites": ["Star.png", "Star.png"] } ] } ] }
            """);
        SceneObject made = Content.Load<ObjectTemplate>("Stars.prefab")!.Instantiate();
        made.GetComponent<UI.StateSelect>()!.Set(1);
        Assert.Equal((false, true), (made.Transform.Find("First")!.SceneObject.ActiveSelf, made.Transform.Find("Second")!.SceneObject.ActiveSelf));
    }
}
