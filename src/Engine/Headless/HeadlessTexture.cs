namespace Ombrel.Engine;

internal sealed class HeadlessTexture : Texture
{
    public HeadlessTexture(string name, int width, int height, bool target = false) : base(name, width, height) => IsTarget = target;

    public override void Update(int x, int y, int width, int height, ReadOnlySpan<byte> rgba) { }

    protected override void Release() { }
}
