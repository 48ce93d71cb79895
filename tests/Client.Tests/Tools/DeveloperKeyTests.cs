using ClientOnly.Tools;
using Ombrel.Client.Tests.View;

namespace Ombrel.Client.Tests.Tools;

public class DeveloperKeyTests
{
    [Fact]
    public void F9HidesTheInterfaceAndBringsItBack()
    {
        using var game = new ViewGame();
        Camera camera = SceneObject.Find("/UICamera")!.AddComponent<Camera>();
        foreach (bool isSeen in new[] { false, true })
        {
            Platform.Input.FeedKey(Key.F9, true);
            game.Run(0.1f);
            Assert.Equal(!isSeen, camera.Enabled);
            Platform.Input.FeedKey(Key.F9, false);
            game.Run(0.1f);
            Assert.Equal(isSeen, camera.Enabled);
        }
    }

    [Fact]
    public void OnlyChangedTablesAreHeardOf()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("ombrel");
        string PathOf(string name) => Path.Combine(folder.FullName, name);
        var heard = new HashSet<string>();
        bool Heard(string name)
        {
            lock (heard)
                return heard.Contains(PathOf(name));
        }

        using var watcher = new DirectoryWatcher(folder.FullName, path =>
        {
            lock (heard)
                heard.Add(path);
        });
        for (int i = 0; i < 500 && !(Heard("Buff.txt") && Heard("Skill.txt")); i++) // it begins when it is ready
        {
            File.AppendAllText(PathOf("notes"), "1");
            File.AppendAllText(PathOf("Buff.txt"), "1");
            File.WriteAllText(PathOf("new"), "1");
            File.Move(PathOf("new"), PathOf("Skill.txt"), overwrite: true);
            Thread.Sleep(10);
        }
        Assert.Equal([PathOf("Buff.txt"), PathOf("Skill.txt")], heard.Order());
        folder.Delete(recursive: true);
    }
}
