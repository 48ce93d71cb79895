using System.Reflection;

namespace ClientOnly.Tools;

/// <summary>Finds the developers' commands in the program.</summary>
public sealed class CheatActionLoader
{
    private static readonly Dictionary<string, List<CheatAction>> _actions = [];

    public List<CheatAction> LoadActions(string category)
    {
        if (GetActions(category).Count == 0)
            LoadAllActions();
        return GetActions(category);
    }

    public static List<CheatAction> GetActions(string category) => _actions.GetValueOrDefault(category) ?? [];

    public static void LoadAllActions()
    {
        _actions.Clear();
        foreach (Assembly assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            foreach (Type container in assembly.GetCustomAttribute<CheatTipsAssemblyAttribute>()?.CheatTipContainerTypes ?? [])
                Load(container);
        }
    }

    private static void Load(Type container)
    {
        foreach (MethodInfo command in container.GetMethods(BindingFlags.Public | BindingFlags.Static))
        {
            if (command.GetCustomAttribute<CheatTipAttribute>() is not { } mark)
                continue;
            if (!_actions.TryGetValue(mark.Category, out List<CheatAction>? actions))
                _actions.Add(mark.Category, actions = []);
            actions.Add(new(command, mark.Name));
        }
    }
}
