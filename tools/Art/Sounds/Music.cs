namespace Ombrel.Art.Sounds;

/// <summary>Two pieces that go round without end.</summary>
static class Music
{
    /// <summary>60 is the middle C.</summary>
    public static float Pitch(int note) => 440 * MathF.Pow(2, (note - 69) / 12f);

    /// <summary>Lute and flute by the camp fire.</summary>
    public static Wave Menu()
    {
        const float beat = 60f / 88;
        int[][] chords = [[55, 62, 67, 71], [52, 59, 64, 67], [48, 55, 60, 64], [50, 57, 62, 66], [55, 62, 67, 71], [47, 54, 62, 66],
            [48, 55, 60, 64], [50, 57, 62, 66],
            [52, 59, 64, 67], [48, 55, 60, 64], [55, 62, 67, 71], [50, 57, 62, 66]];
        var wave = new Wave(chords.Length * 4 * beat) { IsRound = true };
        for (int bar = 0; bar < chords.Length; bar++)
        {
            int[] chord = chords[bar];
            float at = bar * 4 * beat;
            ReadOnlySpan<int> order = [0, 2, 1, 3, 2, 1, 3, 2];
            for (int i = 0; i < 8; i++)
            {
                wave.Pluck(at + i * beat / 2 + (i % 2) * 0.012f, Pitch(chord[order[i]] + (i == 4 ? 12 : 0)),
                i == 0 ? 0.42f : 0.27f, 2.2f, 0.45f);
            }
            foreach (int note in chord.AsSpan(1))
                wave.Brass(at, 4 * beat - 0.1f, Pitch(note), 0.028f, 2.5f, 0.7f);
        }
        // Note and beats: the melody.
        (int Note, float Beats)[] tune =
        [
            (74, 1.5f), (71, 0.5f), (74, 1), (79, 1), (76, 3), (0, 1), (72, 1.5f), (71, 0.5f), (72, 1), (76, 1), (74, 3), (0, 1),
            (74, 1.5f), (71, 0.5f), (74, 1), (79, 1), (78, 2), (74, 2), (76, 1), (74, 1), (72, 1), (67, 1), (69, 3), (0, 1),
            (71, 1.5f), (72, 0.5f), (71, 1), (67, 1), (64, 2), (67, 2), (71, 1.5f), (69, 0.5f), (67, 2), (66, 1), (67, 1), (69, 2),
        ];
        float time = 0;
        foreach ((int note, float beats) in tune)
        {
            if (note > 0)
                Flute(wave, time, beats * beat * 0.94f, Pitch(note), 0.15f);
            time += beats * beat;
        }
        return wave.Room(0.55f, 1.5f);
    }

    private static void Flute(Wave wave, float at, float length, float pitch, float volume) => wave.Add(at, length + 0.12f, (t, _) =>
    {
        float breath = MathF.Min(1, t / 0.07f) * (t > length ? MathF.Max(0, 1 - (t - length) / 0.12f) : 1);
        float phase = (t * pitch + 0.0035f * pitch / 33 * MathF.Sin(t * 33) * MathF.Min(1, t * 1.5f)) * MathF.Tau;
        return (MathF.Sin(phase) + 0.28f * MathF.Sin(phase * 2) + 0.09f * MathF.Sin(phase * 3) + 0.025f * wave.Random()) * volume * breath;
    });

    /// <summary>Drums, low strings and horns.</summary>
    public static Wave Battle()
    {
        const float beat = 60f / 116;
        // D minor.
        int[][] chords = [[38, 57, 62, 65], [38, 57, 62, 65], [34, 58, 62, 65], [36, 55, 60, 64], [38, 57, 62, 65], [43, 58, 62, 67],
            [45, 57, 61, 64], [38, 57, 62, 65],
            [41, 57, 60, 65], [36, 55, 60, 64], [43, 58, 62, 67], [38, 57, 62, 65], [34, 58, 62, 65], [43, 55, 58, 62], [45, 57, 61, 64], [45, 57, 61, 64]];
        var wave = new Wave(chords.Length * 4 * beat) { IsRound = true };
        for (int bar = 0; bar < chords.Length; bar++)
        {
            int[] chord = chords[bar];
            float at = bar * 4 * beat;
            ReadOnlySpan<float> low = [0, 0.75f, 1.5f, 2, 3, 3.5f], high = [1, 2.5f, 3.25f, 3.75f];
            foreach (float hit in low)
                wave.Drum(at + hit * beat, 58, hit == 0 ? 0.85f : 0.5f, 0.3f);
            foreach (float hit in high)
                wave.Drum(at + hit * beat, 118, 0.28f, 0.16f);
            if (bar % 4 == 3)
            {
                for (int i = 0; i < 4; i++)
                    wave.Drum(at + (3 + i * 0.25f) * beat, 96 - i * 8, 0.4f, 0.18f);
            }
            for (int i = 0; i < 8; i++)
            {
                wave.Hiss(at + i * beat / 2, 0.04f, 3300, 3000, i % 2 == 1 ? 0.1f : 0.05f, 0.05f, 3);
                // Strings that hurry.
                wave.Brass(at + i * beat / 2, beat * 0.32f, Pitch(chord[0] + (i % 4 == 3 ? 12 : 0)), 0.2f, 6, 0.015f);
                wave.Brass(at + i * beat / 2, beat * 0.2f, Pitch(chord[1 + i % 3]), 0.055f, 5, 0.015f);
            }
            foreach (int note in chord.AsSpan(1))
                wave.Brass(at, 4 * beat - 0.12f, Pitch(note), 0.035f, 3, 0.25f);
        }
        (int Note, float Beats)[] tune =
        [
            (62, 1.5f), (65, 0.5f), (69, 2), (67, 1), (65, 1), (64, 1), (62, 1), (65, 1.5f), (67, 0.5f), (70, 2), (67, 3), (0, 1),
            (69, 1.5f), (70, 0.5f), (72, 1), (74, 1), (70, 2), (67, 2), (69, 1), (67, 1), (64, 1), (61, 1), (62, 3), (0, 1),
            (72, 1.5f), (69, 0.5f), (65, 2), (67, 1.5f), (64, 0.5f), (60, 2), (62, 1), (67, 1), (70, 1), (74, 1), (69, 3), (0, 1),
            (70, 1.5f), (69, 0.5f), (67, 1), (65, 1), (67, 1.5f), (65, 0.5f), (62, 2), (64, 1), (65, 1), (67, 1), (64, 1), (69, 3.5f), (0, 0.5f),
        ];
        float time = 0;
        foreach ((int note, float beats) in tune)
        {
            if (note > 0)
                wave.Brass(time, beats * beat * 0.9f, Pitch(note), 0.17f, 5, 0.04f).Brass(time, beats * beat * 0.9f, Pitch(note - 12), 0.09f, 4, 0.05f);
            time += beats * beat;
        }
        return wave.Room(0.4f, 1.3f);
    }
}
