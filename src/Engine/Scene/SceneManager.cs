using System.Collections;

namespace Ombrel.Engine;

/// <summary>The scenes of the program. New objects belong to the active one.</summary>
public static class SceneManager
{
    private static readonly List<Scene> Scenes = [new("Main")];
    private static readonly List<(EngineObject Thing, float Due)> Doomed = [];

    public static Scene ActiveScene { get; private set; } = Scenes[0];

    /// <summary>Holds the objects that outlive every scene change.</summary>
    public static Scene Lasting { get; private set; } = new("Lasting");

    internal static IEnumerable<Scene> AllScenes => Scenes.Append(Lasting);

    /// <summary>Where a new object below this parent belongs.</summary>
    internal static Scene SceneOf(Transform? parent) => parent.Alive() ? parent.SceneObject.Scene : ActiveScene;

    /// <summary>The object and everything below it survives scene changes.</summary>
    public static void KeepAcrossScenes(SceneObject root)
    {
        root.Transform.SetParent(null);
        if (root.Scene == Lasting)
            return;
        root.Scene.RootTransforms.Remove(root.Transform);
        Lasting.AddRoot(root.Transform);
    }

    public static Scene? Find(string name) => Scenes.Find(scene => scene.Name == name);

    public static void SetActive(Scene scene) => ActiveScene = scene;

    /// <summary>
    /// Reads Assets/Res/Scene/NAME.scene over the next frames, beside the others or in their place. A routine can wait
    /// for it.
    /// </summary>
    public static SceneLoading Load(string name, bool beside = false)
    {
        var loading = new SceneLoading(name);
        RoutineRunner.Main.Start(loading.Run(beside));
        return loading;
    }

    /// <summary>At the end of the frame; false when there is no such scene.</summary>
    public static bool Unload(string name, Action? done = null)
    {
        if (Find(name) is not { } scene)
            return false;
        RoutineRunner.Main.Start(UnloadLater(scene, done));
        return true;
    }

    /// <summary>An empty scene beside the others.</summary>
    public static Scene Create(string name)
    {
        var scene = new Scene(name);
        Add(scene);
        return scene;
    }

    /// <summary>Destroys all scenes at once and leaves an empty one in their place; what lasts stays.</summary>
    public static void LeaveForEmpty(string name) => LeaveOnly(Create(name));

    /// <summary>Destroys everything and starts with one empty scene, as a fresh process does.</summary>
    public static void Reset()
    {
        RoutineRunner.Main.StopAll();
        Tweens.KillAll();
        PointerEvents.Reset();
        foreach (Scene scene in Scenes.ToArray())
            scene.Unload();
        Lasting.Unload();
        Lasting = new("Lasting");
        Scenes.Clear();
        Doomed.Clear();
        ActiveScene = Create("Main");
    }

    internal static void Add(Scene scene) => Scenes.Add(scene);

    internal static void LeaveOnly(Scene scene)
    {
        ActiveScene = scene;
        foreach (Scene other in Scenes.ToArray())
        {
            if (other != scene)
                Remove(other);
        }
    }

    private static IEnumerator UnloadLater(Scene scene, Action? done)
    {
        yield return Wait.EndOfFrame;
        if (scene.IsLoaded)
            Remove(scene);
        done?.Invoke();
    }

    private static void Remove(Scene scene)
    {
        scene.Unload();
        Scenes.Remove(scene);
        if (ActiveScene == scene)
            ActiveScene = Scenes.Count > 0 ? Scenes[0] : Create("Main");
    }

    internal static void DestroyLater(EngineObject thing, float seconds)
    {
        if (thing.Alive())
            Doomed.Add((thing, Clock.Time + seconds));
    }

    internal static void DestroyDoomed()
    {
        for (int i = 0; i < Doomed.Count; i++)
        {
            (EngineObject thing, float due) = Doomed[i];
            if (due > Clock.Time)
                continue;
            Doomed[i] = (thing, float.NegativeInfinity);
            if (thing is SceneObject sceneObject)
                sceneObject.DestroyNow();
            else if (thing is Component component && component.Alive())
                component.SceneObject.Remove(component);
        }
        Doomed.RemoveAll(static entry => float.IsNegativeInfinity(entry.Due));
    }
}
