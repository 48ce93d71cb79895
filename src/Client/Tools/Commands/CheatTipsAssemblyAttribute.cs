namespace ClientOnly.Tools;

/// <summary>Names the classes that hold an assembly's developer commands.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class CheatTipsAssemblyAttribute(params Type[] containers) : Attribute
{
    public Type[] CheatTipContainerTypes { get; } = containers;
}
