namespace Ombrel.Engine;

/// <summary>
/// A field or property that object templates fill. The key in the template is its name; a leading '_' or 'm_' may be left out.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class StoredAttribute : Attribute;
