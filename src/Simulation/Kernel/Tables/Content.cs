namespace Ombrel.Kernal;

/// <summary>The files that lie beside the program: the address "Assets/Res/X" is the file "content/X".</summary>
public static class Content
{
    public const string AddressRoot = "Assets/Res/";

    public static string Folder { get; set; } = AppPaths.Content;

    public static string FilePath(string address) =>
        Path.Combine(Folder, address.StartsWith(AddressRoot, StringComparison.Ordinal) ? address[AddressRoot.Length..] : address);

    public static string? ReadText(string address)
    {
        if (ReadBytes(address) is not { } file)
            return null;
        using var reader = new StreamReader(new MemoryStream(file));
        return reader.ReadToEnd();
    }

    public static byte[]? ReadBytes(string address)
    {
        if (ContentOverlay.Current is { } overlay && overlay.Has(address))
            return overlay.Read(address);
        string path = FilePath(address);
        return File.Exists(path) ? File.ReadAllBytes(path) : null;
    }
}
