namespace ClientOnly.UI;

/// <summary>Named numbers.</summary>
public sealed class FloatDictionary : SerializableDictionary<string, float>;
