namespace Ombrel.Engine;

/// <summary>A number, a switch or one part of a vector or colour over time.</summary>
public sealed class CurveTrack(string path, string property, Curve curve) : AnimationTrack(path, property)
{
    public override float Length => curve.Length;

    /// <summary>"Active" switches the whole object.</summary>
    internal override TrackPlayer? Bind(Transform root)
    {
        if (Property == "Active" && root.Find(Path) is { } node)
            return new Player(curve, value => node.SceneObject.SetActive(value >= 0.5f));
        return FindTarget(root, out string member) is { } target && PropertyAccess.NumberSetter(target, member) is { } set
            ? new Player(curve, set)
            : null;
    }

    private sealed class Player(Curve curve, Action<float> set) : TrackPlayer
    {
        public override void Apply(float time) => set(curve.Evaluate(time));
    }
}
