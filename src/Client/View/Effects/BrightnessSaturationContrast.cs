/*
 * Draws the camera's picture through a material that is given three factors. AfterEffectBase adds
 * it to the camera when enabled and removes it when disabled.
 */
namespace ClientOnly.Effect;

/// <summary>1 leaves the picture as it is.</summary>
public sealed class BrightnessSaturationContrast : AfterEffectBase
{
    [Stored] public float Brightness { get; set; } = 1f;

    [Stored] public float Saturation { get; set; } = 1f;

    [Stored] public float Contrast { get; set; } = 1f;

    public override bool Draw(IGraphics graphics, Texture source)
    {
        // Without a material nothing is drawn, and the result says so.
        if (Material == null)
            return false;
        Material.SetFloat("_Brightness", Brightness);
        Material.SetFloat("_Saturation", Saturation);
        Material.SetFloat("_Contrast", Contrast);
        graphics.Material = Material;
        graphics.DrawRect(source, new(0f, 0f, source.Width, source.Height), Color.White);
        // Reset so that later drawing doesn't use this material.
        graphics.Material = null;
        return true;
    }
}
