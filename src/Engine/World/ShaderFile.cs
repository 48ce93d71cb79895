namespace Ombrel.Engine;

/// <summary>A shader as a text file: the lines that begin with "uniform" are its declarations, the others its body.</summary>
internal static class ShaderFile
{
    public static Shader Read(string address, string[] lines)
    {
        IEnumerable<string> declarations = lines.Where(IsDeclaration);
        IEnumerable<string> body = lines.Where(static line => !IsDeclaration(line));
        return new(address, string.Join('\n', declarations), string.Join('\n', body));
    }

    private static bool IsDeclaration(string line) => line.TrimStart().StartsWith("uniform ", StringComparison.Ordinal);
}
