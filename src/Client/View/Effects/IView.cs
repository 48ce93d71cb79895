namespace ClientOnly.Effect.View;

/// <summary>What effects can belong to: a unit, a troop and the like.</summary>
public interface IView
{
    /// <summary>Gives effects their layer and, in the scene, place and size.</summary>
    Transform? Transform { get; }

    /// <summary>Facing in degrees.</summary>
    float Rotation { get; }

    /// <summary>Effects at the feet hang here.</summary>
    Transform? Foot { get; }

    Transform? Foot1 { get; }

    AudioComponent Audio { get; }

    /// <summary>Whether it belongs to the troop that the player watches.</summary>
    bool IsObserved { get; }
}
