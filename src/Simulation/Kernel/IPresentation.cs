namespace Ombrel.Kernal;

/// <summary>
/// The few things that a battle asks of the presentation by a call instead of an event. The answers must never decide
/// anything in the battle.
/// </summary>
public interface IPresentation
{
    /// <summary>The drawn units stand still with the battle.</summary>
    bool Pause { set; }

    /// <summary>What is seen of each group, by the group, for the scripts; none without a window.</summary>
    object? GroupViews { get; }

    /// <summary>Draws what moves between logic frames; called once a drawn frame.</summary>
    void Render(float deltaTime);

    /// <summary>The text of a key in the player's language.</summary>
    string GetText(string key);

    /// <summary>Darkens the map but for a light around the own troop.</summary>
    void ShowNightMask(bool visible);

    /// <summary>Marks units that the player's choice would reach, or takes their marks away.</summary>
    void ShowTargetMarks(List<RoleData> targets, bool visible);

    /// <summary>Whether the own troop's picture may start to move before the frame that moves it.</summary>
    void EnablePreMove(bool enable);

    /// <summary>Lets go of what the last battle loaded.</summary>
    void CleanUpAssets();

    /// <param name="amplitude">From 0 to 1.</param>
    void Vibrate(long milliseconds, float amplitude);
}
