namespace ClientOnly.App;

/// <summary>Pictures that are shown before any assets are there.</summary>
internal static class LoosePicture
{
    /// <summary>The whole picture; none when it is missing.</summary>
    public static async Task<Sprite?> Load(string relativePath)
    {
        using Stream? file = await StreamingAssetsReader.ReadRawAsync(relativePath);
        if (file == null)
            return null;
        var content = new MemoryStream();
        file.CopyTo(content);
        return Platform.Graphics.LoadTexture(relativePath, content.ToArray()) is { } texture ? new(texture) : null;
    }
}
