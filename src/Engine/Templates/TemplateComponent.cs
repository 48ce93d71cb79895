namespace Ombrel.Engine;

internal sealed class TemplateComponent(Type type, bool enabled, (StoredMember Member, StoredValue Value)[] values)
{
    public Type Type { get; } = type;

    public void Fill(Component component, SceneObject[] objects)
    {
        foreach ((StoredMember member, StoredValue value) in values)
            member.Set(component, value.Make(objects));
        component.Enabled = enabled;
    }

    public void ReportGaps(string place, Component component)
    {
        foreach (StoredMember member in StoredMember.Of(Type))
        {
            if (member.IsRequired && member.Get(component) == null)
                Log.Error($"{place}: {Type.Name}.{member.Name} is not filled");
        }
    }
}
