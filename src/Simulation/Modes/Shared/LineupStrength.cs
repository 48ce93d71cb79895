using Protocol;

namespace CSCommon.Stage;

/// <summary>
/// The full and the present power of a side's line-ups over a series of fights. The server sends the record, and gets it
/// back as the fight left it.
/// </summary>
public static class LineupStrength
{
    /// <summary>Stands for a line-up that hasn't fought yet.</summary>
    private const long Unknown = 1;

    /// <summary>Makes room for so many line-ups.</summary>
    public static void Reserve(CsPworldClanSmashPworldState state, int lineups)
    {
        while (state.TotalFightings.Count < int.Max(lineups, state.CurrentFightings.Count))
            state.TotalFightings.Add(Unknown);
        while (state.CurrentFightings.Count < state.TotalFightings.Count)
            state.CurrentFightings.Add(Unknown);
    }

    /// <summary>The first measurement is a line-up's full power; later ones never show more than that.</summary>
    public static void Record(CsPworldClanSmashPworldState state, int lineup, long power)
    {
        Reserve(state, lineup + 1);
        if (state.TotalFightings[lineup] == Unknown)
            state.TotalFightings[lineup] = power;
        state.CurrentFightings[lineup] = long.Min(power, state.TotalFightings[lineup]);
    }
}
