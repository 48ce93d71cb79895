using System.Numerics;

namespace Ombrel.Engine;

/// <summary>One object of a template, with the number of its parent.</summary>
internal sealed class TemplateNode
{
    public string Name = "", Path = "", Tag = "";
    public int Parent = -1, Layer;
    public bool Active = true, IsRect;
    public Vector3 Position, Rotation, Scale = Vector3.One;
    public (StoredMember Member, StoredValue Value)[] Rect = [];
    public TemplateComponent[] Components = [];

    public SceneObject MakeObject(Transform? parent, Scene scene, bool asleep)
    {
        var made = new SceneObject(Name, parent, scene, IsRect, asleep) { Tag = Tag, Layer = Layer };
        Transform transform = made.Transform;
        if (Position != Vector3.Zero)
            transform.LocalPosition = Position;
        if (Rotation != Vector3.Zero)
            transform.LocalEulerAngles = Rotation;
        if (Scale != Vector3.One)
            transform.LocalScale = Scale;
        foreach ((StoredMember member, StoredValue value) in Rect)
            member.Set(transform, value.Make(null));
        if (!Active)
            made.SetActive(false);
        return made;
    }

    public void MakeComponents(SceneObject made)
    {
        foreach (TemplateComponent component in Components)
            made.AddComponent(component.Type);
    }

    /// <summary>References need all components of the tree to exist.</summary>
    public void Fill(SceneObject made, SceneObject[] objects)
    {
        for (int i = 0; i < Components.Length; i++)
            Components[i].Fill(ComponentOf(made, i), objects);
    }

    public void ReportGaps(string file, SceneObject made)
    {
        for (int i = 0; i < Components.Length; i++)
            Components[i].ReportGaps($"{file}: {Path}", ComponentOf(made, i));
    }

    /// <summary>The first one is the transform.</summary>
    private static Component ComponentOf(SceneObject made, int index) => made.Components[index + 1];
}
