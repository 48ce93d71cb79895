using System.Collections;
using System.Diagnostics;

namespace Ombrel.Engine;

/// <summary>A scene on its way in. Its objects live all at once when everything is there.</summary>
public sealed class SceneLoading : IPending
{
    private static readonly TimeSpan WorkPerFrame = TimeSpan.FromMilliseconds(8);

    private bool _isCancelled;

    internal SceneLoading(string name) => Name = name;

    public string Name { get; }

    /// <summary>0 to 1.</summary>
    public float Progress { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>null until it is done, and after a failure.</summary>
    public Scene? Scene { get; private set; }

    /// <summary>Nobody waits for it any more. A scene that is there stays.</summary>
    public void Cancel() => _isCancelled = true;

    internal IEnumerator Run(bool beside)
    {
        yield return null;
        if (Content.Load<SceneFile>(SceneFile.AddressOf(Name)) is not { } file)
        {
            IsDone = true;
            yield break;
        }
        // Nobody finds its objects before all of them are there.
        var scene = new Scene(Name[(Name.LastIndexOf('/') + 1)..]);
        var roots = new List<SceneObject>();
        var watch = Stopwatch.StartNew();
        foreach (ObjectTemplate template in file.Objects)
        {
            roots.Add(template.MakeAsleep(null, scene));
            Progress = (float)roots.Count / (file.Objects.Length + 1);
            if (watch.Elapsed < WorkPerFrame)
                continue;
            yield return null;
            watch.Restart();
        }
        if (_isCancelled)
        {
            scene.Unload();
            IsDone = true;
            yield break;
        }
        SceneManager.Add(scene);
        if (!beside)
            SceneManager.LeaveOnly(scene);
        foreach (SceneObject root in roots)
        {
            if (root.Alive())
                root.WakeUp();
        }
        (Scene, Progress, IsDone) = (scene, 1f, true);
    }
}
