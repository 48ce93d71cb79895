using System.Reflection;
using System.Text.RegularExpressions;

namespace Ombrel.Client.Tests.View;

/// <summary>What the sample tables name can be seen and heard.</summary>
public sealed class SampleArtTests : IDisposable
{
    /// <summary>What is less is no effect's and no sound's id.</summary>
    private const int FirstId = 1000;

    private readonly List<string> _complaints = [];

    public SampleArtTests()
    {
        SceneManager.Reset();
        Platform.UseHeadless();
        Content.Clear();
        Log.Written += Hear;
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        SceneManager.Reset();
        Content.Clear();
    }

    [Fact]
    public void EveryTemplateOfTheTablesIsWhole()
    {
        IEnumerable<string> paths = Cells("Effect", "asset").Select(name => $"Effect/{name}")
            .Concat(Cells("Bullet", "model").Select(name => $"Effect/Bullet/{name}"))
            .Concat(Units().Select(unit => $"Character/{unit}"));
        foreach (string path in paths.Distinct())
        {
            ObjectTemplate? template = Content.Load<ObjectTemplate>($"Assets/Res/{path}.prefab");
            Assert.True(template != null, path);
            template.Instantiate().DestroyNow();
        }
        Assert.Empty(_complaints);
    }

    [Fact]
    public void EveryUnitCanMoveFightAndFall()
    {
        foreach (string unit in Units())
        {
            IReadOnlyDictionary<string, Sprite> sprites = Content.Load<SpriteSheet>($"Assets/Res/Character/{unit}.sheet")!.Sprites;
            foreach (string animation in (string[])["idle", "run", "attack", "skill", "hit", "die", "10100"])
                foreach (string direction in (string[])["forward", "forwardRight", "right", "rightBack", "back"])
                    Assert.True(sprites.ContainsKey($"{animation}.{direction}.0"), $"{unit}: {animation}.{direction}");
        }
    }

    [Fact]
    public void EffectsAndSoundsOfOtherTablesExist()
    {
        string[] effects = [.. Cells("Effect", "#id")], sounds = [.. Cells("Sound", "#id")];
        (string Table, string Column, string[] Known)[] references =
        [
            ("Skill", "groupEffects", effects), ("Skill", "effects", effects), ("Skill", "hurtEffects", effects), ("Skill", "otherEffects", effects), ("Skill", "sound", sounds),
            ("Buff", "effectsOnUnit", effects), ("Bullet", "hitEffect", effects), ("Bullet", "endEffect", effects), ("Bullet", "sound", sounds), ("Effect", "sound", sounds),
        ];
        foreach ((string table, string column, string[] known) in references)
            Assert.Empty(Cells(table, column).SelectMany(cell => cell.Split(',')).Where(id => id != "0").Except(known).Select(id => $"{table}, {column}: {id}"));
        foreach (string clip in Cells("Sound", "clips").SelectMany(cell => cell.Split(',')))
            Assert.True(Content.Load<AudioClip>(clip) is { Length: > 0.05f }, clip);
        Assert.Empty(_complaints);
    }

    [Fact]
    public void EffectsAndSoundsThatTheProgramNamesExist()
    {
        string[] known = [.. Cells("Effect", "#id"), .. Cells("Sound", "#id")];
        (string Name, int Id)[] named = new[] { typeof(RoleData), typeof(ClientOnly.View.MediatorManager) }
            .SelectMany(type => type.Assembly.GetTypes()).Where(type => type != typeof(MEventType))
            .SelectMany(type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            .Where(field => field is { IsLiteral: true, FieldType.Name: "Int32" } && Regex.IsMatch(field.Name, "^Effect|(Effect|Sound)$"))
            .Select(field => (field.Name, Id: (int)field.GetRawConstantValue()!)).Where(each => each.Id >= FirstId).ToArray();
        Assert.Contains(("SwitchTroopEffect", 1615), named);
        Assert.DoesNotContain(named, each => !known.Contains($"{each.Id}"));
    }

    private static IEnumerable<string> Units() => Cells("HeroItemDef", "model").Select(name => $"Hero/{name}")
        .Concat(Cells("HeroSkinDef", "skin").Select(name => $"Hero/{name}"))
        .Concat(Cells("SoliderItemDef", "model").Select(name => $"Soldier/{name}"))
        .Concat(Cells("Monster", "model"))
        .Concat(Cells("Pet", "model").Concat(Cells("MagicPetDef", "model")).Select(name => $"Monster/{name}"))
        .Distinct();

    /// <summary>What stands in a column, without the empty cells.</summary>
    private static IEnumerable<string> Cells(string table, string column)
    {
        string[] rows = Content.Load<string>($"Assets/Res/Config/{table}.txt")!.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        int place = Array.FindIndex(rows[0].Split('|'), name => name.Split('(', ':')[0] == column);
        Assert.True(place >= 0, $"{table} has no column {column}");
        return rows.Skip(1).Select(row => row.Split('|')[place]).Where(cell => cell.Length > 0);
    }

    private void Hear(LogLevel level, string text)
    {
        if (level != LogLevel.Info)
            _complaints.Add($"{level} {text}");
    }
}
