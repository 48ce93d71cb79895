namespace CSCommon.Stage;

/// <summary>A stage's standard powers, one for each star of the player. Stars beyond the list count as its ends.</summary>
public readonly struct PowerByStar(long[]? powers)
{
    public bool IsEmpty => powers is not { Length: > 0 };

    /// <param name="star">Counts from 1.</param>
    public long this[int star] => IsEmpty ? 0 : powers![int.Clamp(star - 1, 0, powers.Length - 1)];
}
