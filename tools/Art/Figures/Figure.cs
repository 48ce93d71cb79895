using System.Numerics;

namespace Ombrel.Art.Figures;

/// <summary>A figure of the game: given an animation and a moment of it, its shape.</summary>
abstract record Figure(string Folder, string Name)
{
    public bool IsHero { get; init; }

    public abstract Shape At(string animation, float t);
}

/// <summary>A figure on two legs.</summary>
sealed record Walker(string Folder, string Name, Build Build, Arms Arms, Action<Shape, Bones> Draw) : Figure(Folder, Name)
{
    public override Shape At(string animation, float t)
    {
        Pose pose = Moves.Fit(Moves.At(animation, t, Arms), Build);
        var shape = new Shape();
        float fall = pose.Fall, length = Build.Hip + Build.Torso + Build.Neck;
        // Falls on the back; the middle of the body stays near the spot.
        shape.Root = Matrix4x4.CreateRotationY(-fall * 1.45f) * Matrix4x4.CreateTranslation(fall * length * 0.45f, 0, fall * 0.13f + pose.Air);
        Draw(shape, new Bones(pose, Build));
        return shape;
    }
}
