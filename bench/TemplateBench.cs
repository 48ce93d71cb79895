using System.Diagnostics;

namespace Ombrel.Bench;

/// <summary>Making and destroying objects of one template.</summary>
internal static class TemplateBench
{
    private const int Objects = 2000;

    private const string Unit = """
        { "name": "Unit", "layer": "Scene",
          "components": [ { "type": "SortingGroup", "sortingOrder": 1 } ],
          "children": [
            { "name": "Body", "rotation": [90, 0, 0], "components": [ { "type": "SpriteRenderer", "color": "#FFCC00", "sortingOrder": 2 }, { "type": "Animator", "speed": 2 } ] },
            { "name": "Shadow", "rotation": [90, 0, 0], "components": [ { "type": "SpriteRenderer", "color": [0, 0, 0, 0.5] } ] },
            { "name": "Foot" } ] }
        """;

    public static void Run()
    {
        string oldRoot = Content.Root;
        Content.Root = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText(Path.Combine(Content.Root, "Unit.prefab"), Unit);
        ObjectTemplate template = Content.Load<ObjectTemplate>("Assets/Res/Unit.prefab")!;
        var made = new SceneObject[Objects];
        double making = double.MaxValue, destroying = double.MaxValue;
        for (int round = 0; round < 5; round++)
        {
            var watch = Stopwatch.StartNew();
            for (int i = 0; i < Objects; i++)
                made[i] = template.Instantiate();
            making = Math.Min(making, watch.Elapsed.TotalMicroseconds / Objects);
            watch.Restart();
            for (int i = Objects - 1; i >= 0; i--)
                made[i].DestroyNow();
            destroying = Math.Min(destroying, watch.Elapsed.TotalMicroseconds / Objects);
        }
        Log.Info($"templates: a unit of 4 objects and 4 components made in {making:0.0} µs, destroyed in {destroying:0.0} µs");
        Directory.Delete(Content.Root, recursive: true);
        Content.Root = oldRoot;
    }
}
