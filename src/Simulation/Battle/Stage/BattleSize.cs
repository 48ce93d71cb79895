using Protocol;

namespace CSCommon.Stage;

/// <summary>
/// Every client computes each unit in each frame, so a battle that names too many of them would never go on. Such a message is
/// damaged or was made to do harm, and changes nothing.
/// </summary>
internal static class BattleSize
{
    public const int MostUnits = 20000;

    private const int MostHeroes = 100, MostSoldiers = 1000, MostLoot = 1_000_000;

    public static bool CanBePlayed(CsPworldEnterRes response)
    {
        long units = 0, loot = 0;
        int largest = 0;
        foreach (CsPworldPlayer player in response.Players)
        {
            foreach (CsFormation lineup in player.Info?.Formation ?? [])
            {
                units += lineup.FormationItems.Count;
                largest = int.Max(largest, lineup.FormationItems.Count);
            }
        }
        foreach (CsChallengeRiftsItem item in response.ChallengeRifts?.Items ?? [])
            loot += long.Clamp(item.Num, 0, int.MaxValue);
        return IsSmall(units, MostUnits, "heroes") && IsSmall(largest, MostHeroes, "heroes in one line-up")
            && IsSmall(loot, MostLoot, "pieces of loot") && CanBePlayed(response.PworldRoom?.RoomInfo);
    }

    public static bool CanBePlayed(CsPworldRoomInfo? room)
    {
        long units = 0;
        int largest = 0;
        foreach (CsPworldRoomOne member in room?.Rooms ?? [])
        {
            foreach (CsPworldBuildOne build in member.Builds)
            {
                units += 1L + int.Max(build.SoldierNum, 0);
                largest = int.Max(largest, build.SoldierNum);
            }
        }
        return IsSmall(units, MostUnits, "units in the room") && IsSmall(largest, MostSoldiers, "soldiers in one place");
    }

    private static bool IsSmall(long count, int most, string what)
    {
        if (count <= most)
            return true;
        Log.Error($"A battle with {count} {what} can't be played");
        return false;
    }
}
