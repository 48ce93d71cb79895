using System.Buffers.Binary;
using System.IO.Compression;
using System.Numerics;

namespace Ombrel.Art;

/// <summary>Writes a picture with 256 colours of its own, a third of the size of one with all of them.</summary>
static class IndexedPicture
{
    private const int Colors = 256;

    /// <param name="pixels">Red in the lowest byte, alpha in the highest; not premultiplied.</param>
    public static void Save(string path, int width, int height, ReadOnlySpan<uint> pixels)
    {
        var counts = new Dictionary<uint, int>();
        foreach (uint pixel in pixels)
            counts[Clean(pixel)] = counts.GetValueOrDefault(Clean(pixel)) + 1;
        uint[] colors = [.. counts.Keys.Order()];
        Vector4[] points = Array.ConvertAll(colors, Point);
        // A colour on half the picture must not crowd out the rare ones.
        float[] weights = Array.ConvertAll(colors, color => MathF.Sqrt(counts[color]));
        Vector4[] palette = Choose(points, weights);
        var index = new Dictionary<uint, byte>();
        for (int i = 0; i < colors.Length; i++)
            index[colors[i]] = (byte)Nearest(palette, points[i]);

        byte[] rows = new byte[(width + 1) * height];
        for (int y = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
                rows[y * (width + 1) + 1 + x] = index[Clean(pixels[y * width + x])];
        }
        Write(path, width, height, Array.ConvertAll(palette, Color), rows);
    }

    private static uint Clean(uint pixel) => pixel >> 24 < 3 ? 0 : pixel;

    /// <summary>Colours lie near each other when they look alike over any ground.</summary>
    private static Vector4 Point(uint pixel)
    {
        float alpha = (pixel >> 24) / 255f;
        return new((pixel & 255) * alpha, (pixel >> 8 & 255) * alpha, (pixel >> 16 & 255) * alpha, alpha * 255);
    }

    private static uint Color(Vector4 point)
    {
        float alpha = point.W / 255f;
        if (alpha < 0.004f)
            return 0;
        uint Channel(float value) => (uint)Math.Clamp(value / alpha + 0.5f, 0, 255);
        return Channel(point.X) | Channel(point.Y) << 8 | Channel(point.Z) << 16 | (uint)(point.W + 0.5f) << 24;
    }

    private static Vector4[] Choose(Vector4[] points, float[] weights)
    {
        var boxes = new List<int[]> { Enumerable.Range(0, points.Length).ToArray() };
        var errors = new List<(float Error, int Axis)> { Spread(boxes[0], points, weights) };
        while (boxes.Count < Colors)
        {
            int worst = 0;
            for (int i = 1; i < boxes.Count; i++)
            {
                if (errors[i].Error > errors[worst].Error)
                    worst = i;
            }
            if (errors[worst].Error <= 0)
                break;
            int axis = errors[worst].Axis;
            int[] box = boxes[worst];
            float middle = Mean(box, points, weights)[axis];
            int[] low = [.. box.Where(i => points[i][axis] <= middle)], high = [.. box.Where(i => points[i][axis] > middle)];
            if (low.Length == 0 || high.Length == 0)
            {
                errors[worst] = (0, 0);
                continue;
            }
            (boxes[worst], errors[worst]) = (low, Spread(low, points, weights));
            boxes.Add(high);
            errors.Add(Spread(high, points, weights));
        }
        Vector4[] palette = boxes.Select(box => Mean(box, points, weights)).ToArray();
        for (int round = 0; round < 3; round++)
        {
            var sums = new Vector4[palette.Length];
            float[] totals = new float[palette.Length];
            for (int i = 0; i < points.Length; i++)
            {
                int at = Nearest(palette, points[i]);
                sums[at] += points[i] * weights[i];
                totals[at] += weights[i];
            }
            for (int i = 0; i < palette.Length; i++)
            {
                if (totals[i] > 0)
                    palette[i] = sums[i] / totals[i];
            }
        }
        return palette;
    }

    private static Vector4 Mean(int[] box, Vector4[] points, float[] weights)
    {
        Vector4 sum = default;
        float total = 0;
        foreach (int i in box)
            (sum, total) = (sum + points[i] * weights[i], total + weights[i]);
        return sum / total;
    }

    private static (float Error, int Axis) Spread(int[] box, Vector4[] points, float[] weights)
    {
        Vector4 mean = Mean(box, points, weights);
        Vector4 sum = default;
        foreach (int i in box)
            sum += (points[i] - mean) * (points[i] - mean) * weights[i];
        int axis = 0;
        for (int i = 1; i < 4; i++)
        {
            if (sum[i] > sum[axis])
                axis = i;
        }
        return (sum[axis], axis);
    }

    private static int Nearest(Vector4[] palette, Vector4 point)
    {
        int nearest = 0;
        float shortest = float.MaxValue;
        for (int i = 0; i < palette.Length; i++)
        {
            float distance = Vector4.DistanceSquared(palette[i], point);
            if (distance < shortest)
                (nearest, shortest) = (i, distance);
        }
        return nearest;
    }

    private static void Write(string path, int width, int height, uint[] palette, byte[] rows)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using FileStream file = File.Create(path);
        file.Write([137, 80, 78, 71, 13, 10, 26, 10]);
        byte[] head = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(head, width);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), height);
        (head[8], head[9]) = (8, 3);
        Chunk(file, "IHDR"u8, head);
        Chunk(file, "PLTE"u8, [.. palette.SelectMany(color => new[] { (byte)color, (byte)(color >> 8), (byte)(color >> 16) })]);
        Chunk(file, "tRNS"u8, [.. palette.Select(color => (byte)(color >> 24))]);
        using var packed = new MemoryStream();
        using (var zip = new ZLibStream(packed, CompressionLevel.SmallestSize, leaveOpen: true))
            zip.Write(rows);
        Chunk(file, "IDAT"u8, packed.ToArray());
        Chunk(file, "IEND"u8, []);
    }

    private static void Chunk(Stream file, ReadOnlySpan<byte> kind, byte[] data)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        file.Write(number);
        file.Write(kind);
        file.Write(data);
        BinaryPrimitives.WriteUInt32BigEndian(number, Checksum([.. kind, .. data]));
        file.Write(number);
    }

    private static uint Checksum(byte[] data)
    {
        uint sum = uint.MaxValue;
        foreach (byte value in data)
        {
            sum ^= value;
            for (int i = 0; i < 8; i++)
                sum = (sum & 1) != 0 ? 0xEDB88320 ^ sum >> 1 : sum >> 1;
        }
        return ~sum;
    }
}
