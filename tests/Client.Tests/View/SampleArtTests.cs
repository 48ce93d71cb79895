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

    /// <summary>A sheet may show its unit from one side, from three or from five, but all of its animations from the same.</summary>
    [Fact]
    public void EveryUnitCanMoveFightAndFall()
    {
        string[] sides = ["right", "back forward right", "back forward forwardRight right rightBack"];
        ILookup<string, string> attacks = Attacks().ToLookup(static attack => attack.Unit, static attack => attack.Animation);
        foreach (string unit in Units())
        {
            IReadOnlyDictionary<string, Sprite> sprites = Content.Load<SpriteSheet>($"Assets/Res/Character/{unit}.sheet")!.Sprites;
            string[] directions = [.. sprites.Keys.Select(static name => name.Split('.')[1]).Distinct().Order(StringComparer.Ordinal)];
            Assert.True(sides.Contains(string.Join(' ', directions)), unit);
            foreach (string animation in (string[])["idle", "run", "hit", "die", "10100", .. attacks[unit]])
            {
                foreach (string direction in directions)
                    Assert.True(sprites.ContainsKey($"{animation}.{direction}.0"), $"{unit}: {animation}.{direction}");
            }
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

    /// <summary>Who has a normal attack, and how it looks.</summary>
    private static IEnumerable<(string Unit, string Animation)> Attacks()
    {
        Dictionary<string, string> animations = Rows("Skill", "#id", "animation").ToDictionary(static skill => skill[0], static skill => skill[1].Split(',')[0]);
        Dictionary<string, string> soldiers = Rows("SoliderLevelDef", "#soldier*1000+level", "attackSkill").ToDictionary(static level => level[0], static level => level[1]);
        IEnumerable<(string Unit, string Skill)> fighters =
        [
            .. Rows("HeroItemDef", "model", "attackSkill").Select(static hero => ("Hero/" + hero[0], hero[1])),
            .. Rows("SoliderItemDef", "model", "#id").Select(soldier => ("Soldier/" + soldier[0], soldiers.GetValueOrDefault(soldier[1] + "001", ""))),
            .. Rows("Monster", "model", "attackSkill").Select(static monster => (monster[0], monster[1])),
        ];
        return fighters.Where(fighter => animations.ContainsKey(fighter.Skill)).Select(fighter => (fighter.Unit, animations[fighter.Skill]));
    }

    /// <summary>What stands in a column, without the empty cells.</summary>
    private static IEnumerable<string> Cells(string table, string column) =>
        Rows(table, column).Select(static row => row[0]).Where(static cell => cell.Length > 0);

    private static IEnumerable<string[]> Rows(string table, params string[] columns)
    {
        string[] rows = Content.Load<string>($"Assets/Res/Config/{table}.txt")!.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        int[] places = Array.ConvertAll(columns, column => Array.FindIndex(rows[0].Split('|'), name => name.Split('(', ':')[0] == column));
        Assert.True(!places.Contains(-1), $"{table} lacks one of {string.Join(", ", columns)}");
        return rows.Skip(1).Select(row => row.Split('|')).Select(cells => Array.ConvertAll(places, place => cells[place]));
    }

    private void Hear(LogLevel level, string text)
    {
        if (level != LogLevel.Info)
            _complaints.Add($"{level} {text}");
    }
}
