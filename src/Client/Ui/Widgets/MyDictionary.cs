namespace ClientOnly.UI;

/// <summary>The widgets of a panel by their names.</summary>
public sealed class MyDictionary : SerializableDictionary<string, SceneObject?>;
