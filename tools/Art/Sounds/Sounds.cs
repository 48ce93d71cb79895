namespace Ombrel.Art.Sounds;

/// <summary>All that is heard in battles and menus.</summary>
static class Sounds
{
    private static readonly (string Name, Func<Wave> Make, float Loudness)[] All =
    [
        ("Sword1", () => Sword(1), 0.7f), ("Sword2", () => Sword(1.13f), 0.7f), ("Sword3", () => Sword(0.9f), 0.7f),
        ("Spear1", () => Spear(1), 0.55f), ("Spear2", () => Spear(1.2f), 0.55f),
        ("Hit1", () => Hit(1), 0.7f), ("Hit2", () => Hit(1.18f), 0.7f), ("Hit3", () => Hit(0.86f), 0.7f),
        ("Bow1", () => Bow(1), 0.6f), ("Bow2", () => Bow(1.12f), 0.6f),
        ("Cast", Cast, 0.6f), ("MagicHit", MagicHit, 0.6f), ("Explosion", Explosion, 0.9f), ("Heal", Heal, 0.6f), ("Horn", Horn, 0.8f), ("LevelUp", LevelUp, 0.75f),
        ("Boost", Boost, 0.5f), ("Smash", Smash, 0.85f), ("Thunder", Thunder, 0.85f), ("Ice", Ice, 0.6f), ("Fall", Fall, 0.6f), ("HeroFall", HeroFall, 0.85f),
        ("Kill", () => new Wave(0.3f).Bell(0, 1568, 0.5f, 18, 0.3f).Bell(0.05f, 2093, 0.5f, 16, 0.25f), 0.45f),
        ("Pickup", () => new Wave(0.3f).Slide(0, 0.1f, 500, 900, 0.6f).Slide(0.08f, 0.16f, 800, 1300, 0.6f), 0.5f),
        ("March", March, 0.5f),
        ("Click", () => new Wave(0.09f).Slide(0, 0.05f, 1100, 700, 0.6f).Hiss(0, 0.03f, 3000, 2000, 0.5f), 0.55f),
        ("Open", () => new Wave(0.35f).Hiss(0, 0.25f, 500, 2600, 0.4f, 0.5f).Bell(0.1f, 784, 0.3f, 12, 0.25f), 0.5f),
        ("Tick", () => new Wave(0.12f).Bell(0, 1200, 0.6f, 40, 0.12f).Drum(0, 300, 0.3f, 0.08f), 0.55f),
        ("Victory", Victory, 0.85f), ("Defeat", Defeat, 0.8f),
        ("Menu", Music.Menu, 0.6f), ("Battle", Music.Battle, 0.65f),
    ];

    public static void Write(string content) =>
        Parallel.ForEach(All, sound => sound.Make().Save(Path.Combine(content, "Sound", sound.Name + ".wav"), sound.Loudness));

    private static Wave Sword(float k) => new Wave(0.45f)
        .Hiss(0, 0.16f, 700 * k, 2900 * k, 0.9f, 0.6f)
        .Bell(0.1f, 1830 * k, 0.25f, 16, 0.35f).Bell(0.1f, 2710 * k, 0.2f, 20, 0.3f).Hiss(0.1f, 0.07f, 3200, 2400, 0.8f).Drum(0.1f, 160 * k, 0.4f, 0.12f);

    private static Wave Spear(float k) => new Wave(0.28f).Hiss(0, 0.14f, 500 * k, 2200 * k, 0.8f, 0.7f).Drum(0.1f, 190 * k, 0.6f, 0.13f).Hiss(0.1f,
        0.05f, 1500, 800, 0.6f);

    private static Wave Hit(float k) => new Wave(0.3f).Drum(0, 115 * k, 1, 0.18f).Hiss(0, 0.09f, 1400 * k, 500, 1).Bell(0.005f, 940 * k, 0.14f, 28, 0.2f);

    private static Wave Bow(float k) => new Wave(0.4f).Pluck(0, 150 * k, 0.9f, 0.18f, 0.3f).Hiss(0.02f, 0.3f, 2600 * k, 1100, 0.35f, 0.12f,
        2.4f).Drum(0, 240 * k, 0.25f, 0.06f);

    private static Wave Cast()
    {
        Wave wave = new Wave(0.9f).Hiss(0, 0.7f, 500, 3000, 0.25f, 0.6f, 3);
        for (int i = 0; i < 7; i++)
            wave.Bell(i * 0.055f, 523.25f * MathF.Pow(2, new[] { 0, 4, 7, 11, 12, 16, 19 }[i] / 12f), 0.22f, 9, 0.5f);
        return wave.Room(0.5f);
    }

    private static Wave MagicHit() => new Wave(0.5f).Slide(0, 0.22f, 1700, 320, 0.6f, 0.5f).Bell(0, 1175, 0.35f, 11, 0.45f).Bell(0.03f, 1760, 0.25f,
        13, 0.4f).Hiss(0, 0.12f, 3200, 900, 0.4f).Room(0.3f);

    private static Wave Explosion() => new Wave(1.2f).Drum(0, 46, 1.6f, 0.7f).Hiss(0, 1.1f, 900, 90, 2.4f, 0.01f, 0.9f).Hiss(0, 0.12f, 2600, 900, 1).Room(0.4f);

    private static Wave Heal()
    {
        var wave = new Wave(1.1f);
        for (int i = 0; i < 5; i++)
            wave.Bell(i * 0.085f, 659.25f * MathF.Pow(2, new[] { 0, 3, 7, 10, 15 }[i] / 12f), 0.35f, 5, 0.7f);
        return wave.Room(0.6f);
    }

    private static Wave Horn() => new Wave(1.7f).Brass(0, 0.32f, 220, 0.5f).Brass(0.36f, 0.95f, 329.6f, 0.6f, 6).Brass(0.36f, 0.95f, 164.8f, 0.35f).Room(0.7f, 1.6f);

    private static Wave LevelUp()
    {
        var wave = new Wave(1.3f);
        for (int i = 0; i < 4; i++)
        {
            float pitch = 523.25f * MathF.Pow(2, new[] { 0, 4, 7, 12 }[i] / 12f);
            wave.Bell(i * 0.09f, pitch, 0.35f, 5, 0.8f).Brass(i * 0.09f, i == 3 ? 0.45f : 0.07f, pitch / 2, 0.22f, 7, 0.02f);
        }
        return wave.Room(0.5f);
    }

    private static Wave Boost() => new Wave(0.6f).Slide(0, 0.3f, 330, 880, 0.35f).Bell(0.1f, 988, 0.3f, 8, 0.45f).Bell(0.18f, 1318, 0.3f, 8, 0.4f).Room(0.4f);

    private static Wave Smash()
    {
        Wave wave = new Wave(0.8f).Drum(0, 62, 1.5f, 0.35f).Hiss(0, 0.25f, 1000, 200, 1.4f);
        for (int i = 0; i < 6; i++)
            wave.Hiss(0.08f + i * 0.07f, 0.06f, 700 + 260 * (i * 5 % 4), 400, 0.5f / (1 + i * 0.3f));
        return wave;
    }

    private static Wave Thunder()
    {
        Wave wave = new Wave(1.2f).Hiss(0, 0.09f, 3400, 3000, 1.6f).Hiss(0.05f, 1.0f, 600, 70, 2.2f, 0.06f, 0.9f);
        for (int i = 0; i < 7; i++)
            wave.Hiss(i * i * 0.008f + 0.02f, 0.03f, 3400, 1800, 1.1f / (1 + i * 0.3f));
        return wave.Room(0.5f, 1.4f);
    }

    private static Wave Ice()
    {
        var wave = new Wave(0.7f);
        for (int i = 0; i < 8; i++)
            wave.Bell(i * 0.028f, 1900 + 420 * (i * 5 % 7), 0.22f, 16, 0.4f);
        return wave.Hiss(0, 0.15f, 3300, 2500, 0.4f).Room(0.5f);
    }

    private static Wave Fall() => new Wave(0.5f).Slide(0, 0.22f, 420, 170, 0.4f).Drum(0.2f, 85, 0.9f, 0.2f).Hiss(0.2f, 0.14f, 900, 300, 0.7f);

    private static Wave HeroFall() => new Wave(1.9f).Drum(0, 58, 1.3f, 0.6f).Drum(0.28f, 52, 1.1f, 0.6f).Brass(0.05f, 1.0f, 146.8f, 0.4f, 4,
        0.1f).Brass(0.05f, 1.0f, 174.6f, 0.3f, 4, 0.1f).Bell(0, 98, 0.7f, 1.6f, 1.8f).Room(0.7f, 1.6f);

    /// <summary>Many feet and some harness, in step.</summary>
    private static Wave March()
    {
        var wave = new Wave(1.6f) { IsRound = true };
        for (int step = 0; step < 4; step++)
        {
            for (int foot = 0; foot < 7; foot++)
            {
                float at = step * 0.4f + foot * 0.013f + 0.01f * (wave.Random() + 1);
                wave.Drum(at, 78 + 9 * foot % 31, 0.35f, 0.09f).Hiss(at, 0.07f, 900 + 90 * foot, 350, 0.34f);
                if (foot % 3 == 0)
                    wave.Hiss(at + 0.05f, 0.04f, 3100, 2600, 0.16f, 0.3f, 4);
            }
        }
        return wave;
    }

    private static Wave Victory()
    {
        var wave = new Wave(3.4f);
        (float At, float Length, int Note)[] tune = [(0, 0.16f, 0), (0.2f, 0.16f, 0), (0.4f, 0.16f, 0), (0.6f, 0.4f, 5), (1.05f, 0.16f, 4),
            (1.25f, 0.16f, 5), (1.45f, 1.3f, 9)];
        foreach ((float at, float length, int note) in tune)
        {
            foreach (int voice in (int[])[0, -5, -12])
                wave.Brass(at, length, Music.Pitch(67 + note + voice), voice == 0 ? 0.45f : 0.24f, 7, 0.03f);
        }
        for (int i = 0; i < 9; i++)
            wave.Drum(i < 3 ? i * 0.2f : 0.6f + (i - 3) * 0.14f, 82, 0.6f, 0.2f);
        for (int i = 0; i < 6; i++)
            wave.Bell(1.5f + i * 0.1f, Music.Pitch(72 + new[] { 4, 9, 12, 16, 21, 24 }[i]), 0.25f, 4, 1.2f);
        return wave.Room(0.7f, 1.5f);
    }

    private static Wave Defeat()
    {
        var wave = new Wave(3.2f);
        (float At, int Note)[] tune = [(0, 65), (0.5f, 63), (1.0f, 60), (1.55f, 56)];
        foreach ((float at, int note) in tune)
        {
            float length = note == 56 ? 1.2f : 0.45f;
            wave.Brass(at, length, Music.Pitch(note), 0.4f, 4, 0.08f).Brass(at, length, Music.Pitch(note - 12), 0.3f, 4, 0.08f).Drum(at, 62, 0.8f, 0.4f);
        }
        return wave.Room(0.8f, 1.7f);
    }
}
