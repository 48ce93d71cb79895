/// <summary>Names of the values that battle views set on their materials.</summary>
public static class ShaderProperty
{
    /// <summary>
    /// A shader's values are found by text, so each name here must match the shader's own letter
    /// for letter, underscore and capitals included. As constants they are copied into the code
    /// that uses them when it is built, so assemblies that read a changed name must be built again.
    /// </summary>
    public const string BaseMap = "_BaseMap";
    public const string Alpha = "_Alpha";
    public const string AdditiveRimColor = "_AdditiveRimColor";
    public const string EnableAdditiveTexture = "_EnableAdditiveTexture";
    public const string AdditiveTexture = "_AdditiveTexture";
    public const string SampleDistance = "_SampleDistance";
    public const string SampleStrength = "_SampleStrength";
    public const string RimColor = "_RimColor";
    public const string RimPower = "_RimPower";
    public const string RimWidth = "_RimWidth";
    public const string Flash = "_Flash";
    public const string BlurTex = "_BlurTex";
    public const string SpriteSheetParams = "_SpriteSheetParams";
    public const string UVInAtlas = "_UVInAtlas";
    public const string UVInSprite = "_UVInSprite";
    public const string SafeArea = "_SafeArea";
    public const string Center = "_Center";
}
