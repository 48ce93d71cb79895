namespace Ombrel.Base;

/// <summary>The display layers, 0 to 31, by which cameras choose what they draw.</summary>
public static class Layers
{
    public const int Default = 0;
    public const int UI = 5;
    public const int Scene = 6;
    public const int Terrain = 7;
    public const int UICharacter = 8;
    public const int CharacterShowcase = 9;
    public const int Invisible = 10;
    public const int Effect = 11;
    public const int UIHideLayer = 12;
    /// <summary>Kept free for units that a story shows alone.</summary>
    public const int Story = 31;

    private static readonly (string Name, int Number)[] Names =
    [
        (nameof(Default), Default), (nameof(UI), UI), (nameof(Scene), Scene), (nameof(Terrain), Terrain),
        (nameof(UICharacter), UICharacter), (nameof(CharacterShowcase), CharacterShowcase),
        (nameof(Invisible), Invisible), (nameof(Effect), Effect), (nameof(UIHideLayer), UIHideLayer),
        (nameof(Story), Story),
    ];

    /// <summary>The number of a named layer, or -1.</summary>
    public static int NumberOf(string name)
    {
        foreach (var layer in Names)
            if (layer.Name == name) return layer.Number;
        return -1;
    }

    public static string NameOf(int number)
    {
        foreach (var layer in Names)
            if (layer.Number == number) return layer.Name;
        return "";
    }

    public static int Mask(int layer) => 1 << layer;
}
