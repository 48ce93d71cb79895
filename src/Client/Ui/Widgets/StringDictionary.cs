namespace ClientOnly.UI;

/// <summary>Named texts.</summary>
public sealed class StringDictionary : SerializableDictionary<string, string>;
