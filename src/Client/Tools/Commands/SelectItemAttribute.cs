namespace ClientOnly.Tools;

/// <summary>Offers the members of enumerations for a parameter of a command.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class SelectItemAttribute(params Type[] enumTypes) : Attribute
{
    public Type[] EnumTypes { get; } = enumTypes;
}
