using System.Buffers.Binary;

namespace Ombrel.Art.Sounds;

/// <summary>Sound to be mixed together. Times are seconds, pitches hertz.</summary>
sealed class Wave(float seconds)
{
    public const int Rate = 22050;

    public readonly float[] Samples = new float[(int)(seconds * Rate)];

    private uint _random = 12345;

    /// <summary>-1 to 1.</summary>
    public float Random()
    {
        _random = _random * 1664525 + 1013904223;
        return (_random >> 8) / (float)(1 << 23) - 1;
    }

    /// <summary>Adds something of a length; what is given the time since its start and its part of the whole from 0 to 1.</summary>
    public Wave Add(float at, float length, Func<float, float, float> sound)
    {
        int first = (int)(at * Rate), count = (int)(length * Rate);
        for (int i = 0; i < count; i++)
        {
            float value = sound(i / (float)Rate, i / (float)count);
            // What rings on beyond the end is heard at the beginning: music goes round.
            int place = first + i;
            if (place < Samples.Length)
                Samples[place] += value;
            else if (IsRound)
                Samples[place % Samples.Length] += value;
        }
        return this;
    }

    public bool IsRound { get; init; }

    /// <summary>A tone that fades by itself: strength, pitch, how fast it fades.</summary>
    public Wave Bell(float at, float pitch, float volume, float fade = 6, float length = 1)
    {
        ReadOnlySpan<float> parts = [1, 2.01f, 3.02f, 4.24f];
        for (int i = 0; i < parts.Length; i++)
        {
            float p = pitch * parts[i], v = volume / (1 + i * 1.6f), f = fade * (1 + i * 0.7f);
            if (p < Rate * 0.45f)
                Add(at, length, (t, _) => MathF.Sin(t * p * MathF.Tau) * v * MathF.Exp(-t * f) * MathF.Min(1, t * 400));
        }
        return this;
    }

    /// <summary>A tone that slides from one pitch to another.</summary>
    public Wave Slide(float at, float length, float from, float to, float volume, float bend = 1)
    {
        float phase = 0;
        return Add(at, length, (_, part) =>
        {
            phase += float.Lerp(from, to, MathF.Pow(part, bend)) / Rate;
            return MathF.Sin(phase * MathF.Tau) * volume * (1 - part) * MathF.Min(1, part * 60);
        });
    }

    /// <summary>Noise through a filter whose pitch wanders from one value to another.</summary>
    /// <param name="rise">The part of the length after which it is loudest.</param>
    public Wave Hiss(float at, float length, float from, float to, float volume, float rise = 0.02f, float sharp = 1.2f)
    {
        float low = 0, band = 0;
        return Add(at, length, (_, part) =>
        {
            float f = 2 * MathF.Sin(MathF.PI * MathF.Min(float.Lerp(from, to, part), Rate * 0.16f) / Rate);
            low += f * band;
            band += f * (Random() - low - band / sharp);
            return band * volume * (part < rise ? part / rise : MathF.Pow(1 - (part - rise) / (1 - rise), 2));
        });
    }

    /// <summary>A plucked string.</summary>
    public Wave Pluck(float at, float pitch, float volume, float length = 1.6f, float dull = 0.5f)
    {
        // The line holds whole samples; a filter adds the rest of the way, or high strings were out of tune.
        float way = Rate / pitch - 0.5f;
        float[] line = new float[int.Max(2, (int)(way - 0.1f))];
        float rest = way - line.Length, turn = (1 - rest) / (1 + rest), before = 0, into = 0, out_ = 0;
        for (int i = 0; i < line.Length; i++)
            before = line[i] = float.Lerp(Random(), before, dull);
        int place = 0;
        return Add(at, length, (_, part) =>
        {
            float value = line[place];
            int next = (place + 1) % line.Length;
            float soft = (value + line[next]) * 0.4985f;
            out_ = turn * (soft - out_) + into;
            into = soft;
            line[place] = out_;
            place = next;
            return value * volume * MathF.Min(1, (1 - part) * 8);
        });
    }

    /// <summary>Horns and strings: many overtones behind a filter that opens with the breath.</summary>
    public Wave Brass(float at, float length, float pitch, float volume, float bright = 5, float attack = 0.06f, float shake = 0.004f)
    {
        float a = 0, b = 0, low = 0;
        return Add(at, length + 0.15f, (t, _) =>
        {
            float breath = MathF.Min(1, t / attack) * (t > length ? MathF.Max(0, 1 - (t - length) / 0.15f) : 1);
            float p = pitch * (1 + shake * MathF.Sin(t * 32) * MathF.Min(1, t * 2));
            a = (a + p / Rate) % 1;
            b = (b + p * 1.004f / Rate) % 1;
            float open = Math.Clamp(pitch * bright * (0.3f + 0.7f * breath) * MathF.Tau / Rate, 0, 0.9f);
            low += (a + b - 1 - low) * open;
            return low * volume * breath;
        });
    }

    public Wave Drum(float at, float pitch, float volume, float length = 0.35f)
    {
        Slide(at, length, pitch * 1.9f, pitch, volume, 0.35f);
        return Hiss(at, 0.05f, 900, 400, volume * 0.5f);
    }

    /// <summary>A small room.</summary>
    public Wave Room(float share, float size = 1)
    {
        float[] dry = (float[])Samples.Clone();
        foreach (float delay in (ReadOnlySpan<float>)[0.0297f, 0.0371f, 0.0411f, 0.0437f])
        {
            int step = (int)(delay * size * Rate);
            float[] echo = new float[Samples.Length];
            for (int round = 0; round < (IsRound ? 2 : 1); round++)
            {
                for (int i = 0; i < echo.Length; i++)
                {
                    int from = i - step;
                    if (from < 0 && !IsRound)
                        continue;
                    from = (from + echo.Length) % echo.Length;
                    echo[i] = dry[from] + echo[from] * 0.72f;
                }
            }
            for (int i = 0; i < echo.Length; i++)
                Samples[i] += echo[i] * share / 4;
        }
        return this;
    }

    public void Save(string path, float loudness = 0.85f)
    {
        float peak = 1e-6f;
        foreach (float sample in Samples)
            peak = MathF.Max(peak, MathF.Abs(sample));
        byte[] data = new byte[44 + Samples.Length * 2];
        "RIFF"u8.CopyTo(data);
        BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(4), data.Length - 8);
        "WAVEfmt "u8.CopyTo(data.AsSpan(8));
        BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(16), 16);
        BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(20), 1);
        BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(22), 1);
        BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(24), Rate);
        BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(28), Rate * 2);
        BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(32), 2);
        BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(34), 16);
        "data"u8.CopyTo(data.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(data.AsSpan(40), Samples.Length * 2);
        for (int i = 0; i < Samples.Length; i++)
        {
            // The last milliseconds fade, so that nothing clicks.
            float end = IsRound ? 1 : MathF.Min(1, (Samples.Length - i) / 200f);
            BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(44 + i * 2), (short)(MathF.Tanh(Samples[i] / peak * 1.15f) / 0.818f * loudness * end * 32767));
        }
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        File.WriteAllBytes(path, data);
    }
}
