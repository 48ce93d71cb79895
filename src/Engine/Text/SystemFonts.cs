using System.Diagnostics;

namespace Ombrel.Engine;

/// <summary>The system's fonts that can write Chinese, read once.</summary>
internal static class SystemFonts
{
    private const int Probe = '战';

    private static readonly Lazy<FontFile[]> Found = new(() => Find().ToArray());

    /// <summary>The first that has a character draws it; empty when the system has no font.</summary>
    public static IReadOnlyList<FontFile> All => Found.Value;

    private static List<FontFile> Find()
    {
        var fonts = new List<FontFile>();
        foreach ((string path, int face) in Candidates())
        {
            if (!File.Exists(path) || FontFile.Open(path, face) is not { } font)
                continue;
            fonts.Add(font);
            if (font.Has(Probe) && fonts.Exists(f => f.Has('A')))
                break;
        }
        // Letters of the Chinese font fit its characters best.
        fonts.Sort((a, b) => b.Has(Probe).CompareTo(a.Has(Probe)));
        if (fonts.Count == 0)
            Log.Warning("no font found on this system: only plain letters will show (Debian, Ubuntu: apt-get install fonts-noto-cjk)");
        else if (!fonts[0].Has(Probe))
            Log.Warning("no Chinese font found on this system (Debian, Ubuntu: apt-get install fonts-noto-cjk)");
        return fonts;
    }

    private static IEnumerable<(string Path, int Face)> Candidates()
    {
        if (OperatingSystem.IsWindows())
        {
            string folder = Environment.GetFolderPath(Environment.SpecialFolder.Fonts);
            foreach (string name in (string[])["msyh.ttc", "msyh.ttf", "Deng.ttf", "simhei.ttf", "simsun.ttc", "segoeui.ttf", "arial.ttf"])
                yield return (Path.Combine(folder, name), 0);
            yield break;
        }
        if (OperatingSystem.IsMacOS())
        {
            foreach (string name in (string[])["PingFang.ttc", "Hiragino Sans GB.ttc", "STHeiti Medium.ttc", "Supplemental/Songti.ttc", "Supplemental/Arial Unicode.ttf", "Helvetica.ttc"])
                yield return ("/System/Library/Fonts/" + name, 0);
            yield return ("/Library/Fonts/Arial Unicode.ttf", 0);
            yield break;
        }
        yield return ("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 2);
        yield return ("/usr/share/fonts/noto-cjk/NotoSansCJK-Regular.ttc", 2);
        if (Ask("Noto Sans CJK SC:lang=zh-cn") is { } chinese)
            yield return chinese;
        yield return ("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", 0);
        yield return ("/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf", 0);
        if (Ask("sans-serif") is { } letters)
            yield return letters;
        yield return ("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf", 0);
    }

    /// <summary>What fontconfig takes for a name.</summary>
    private static (string Path, int Face)? Ask(string pattern)
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo("fc-match", ["-f", "%{index} %{file}", pattern])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            });
            string answer = process?.StandardOutput.ReadToEnd() ?? "";
            int gap = answer.IndexOf(' ');
            // The upper half of the index names a variation of the face.
            return gap > 0 && int.TryParse(answer.AsSpan(0, gap), out int index) ? (answer[(gap + 1)..], index & 0xFFFF) : null;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or IOException)
        {
            return null; // fontconfig isn't installed
        }
    }
}
