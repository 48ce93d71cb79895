using System.Reflection;

namespace Ombrel.Engine;

/// <summary>Which callbacks a component class really has, so that the others cost nothing.</summary>
internal sealed class ComponentKind
{
    private static readonly Dictionary<Type, ComponentKind> Kinds = [];

    public readonly bool HasCreated, HasEnabled, HasStarted, HasFrame, HasLateFrame, HasAnimation, HasDisabled, HasDestroyed;

    private ComponentKind(Type type)
    {
        HasCreated = Overrides(type, "OnCreated");
        HasEnabled = Overrides(type, "OnEnabled");
        HasStarted = Overrides(type, "OnStarted");
        HasFrame = Overrides(type, "OnFrame");
        HasLateFrame = Overrides(type, "OnLateFrame");
        HasAnimation = Overrides(type, "OnAnimate");
        HasDisabled = Overrides(type, "OnDisabled");
        HasDestroyed = Overrides(type, "OnDestroyed");
    }

    public static ComponentKind Of(Type type)
    {
        if (!Kinds.TryGetValue(type, out ComponentKind? kind))
            Kinds[type] = kind = new(type);
        return kind;
    }

    private static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!
            .DeclaringType != typeof(Component);
}
