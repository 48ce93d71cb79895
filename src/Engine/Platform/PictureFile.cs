namespace Ombrel.Engine;

internal static class PictureFile
{
    public static bool Write(Picture picture, string path) => false; // TODO backend
}
