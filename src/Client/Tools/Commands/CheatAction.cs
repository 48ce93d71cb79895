using System.Globalization;
using System.Reflection;

namespace ClientOnly.Tools;

/// <summary>A command for developers, which takes its arguments as texts.</summary>
public sealed class CheatAction
{
    public CheatAction(MethodInfo command, string? name)
    {
        ParameterInfo[] parameters = command.GetParameters();
        Name = name ?? command.Name;
        ArgTypes = Array.ConvertAll(parameters, static parameter => parameter.ParameterType);
        ArgsNames = Array.ConvertAll(parameters, static parameter => parameter.Name ?? "");
        DefaultArgs = Array.ConvertAll(parameters, static parameter => parameter.HasDefaultValue ? parameter.DefaultValue : null);
        SelectItemAttributes = Array.ConvertAll(parameters, static parameter => parameter.GetCustomAttribute<SelectItemAttribute>());
        Action = values => command.Invoke(null, BindingFlags.DoNotWrapExceptions, null, values, CultureInfo.InvariantCulture);
    }

    public string Name { get; }

    public Type[] ArgTypes { get; }

    public string[] ArgsNames { get; }

    /// <summary>None where the command declares none.</summary>
    public object?[] DefaultArgs { get; }

    public SelectItemAttribute?[] SelectItemAttributes { get; }

    public Action<object?[]> Action { get; }

    /// <summary>A text that doesn't fit gives way to the declared default; where there is none, the command isn't run.</summary>
    public void Perform(params string[] texts)
    {
        object?[] values = new object?[texts.Length];
        for (int i = 0; i < texts.Length; i++)
        {
            values[i] = Read(texts[i], ArgTypes[i]) ?? DefaultArgs[i]
                ?? throw new FormatException($"{Name}: {ArgsNames[i]} can't be \"{texts[i]}\"");
        }
        Action(values);
    }

    private static object? Read(string text, Type type)
    {
        if (type.IsEnum)
            return Array.IndexOf(Enum.GetNames(type), text) < 0 ? null : Enum.Parse(type, text);
        try
        {
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is FormatException or OverflowException or InvalidCastException)
        {
            return null;
        }
    }
}
