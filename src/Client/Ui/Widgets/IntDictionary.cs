namespace ClientOnly.UI;

/// <summary>The widgets of a panel by their numbers.</summary>
public sealed class IntDictionary : SerializableDictionary<int, SceneObject?>;
