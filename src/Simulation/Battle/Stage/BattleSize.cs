using Protocol;

namespace CSCommon.Stage;

/// <summary>
/// Every client computes each unit in each frame, so a battle that names too many of them would never go on. Such a message is
/// damaged or was made to do harm, and changes nothing.
/// </summary>
internal static class BattleSize
{
    private const int MostHeroes = 100, MostUnits = 20000;

    public static bool CanBePlayed(CsPworldEnterRes response)
    {
        long units = CountBuilt(response.PworldRoom?.RoomInfo);
        int largest = 0;
        foreach (CsPworldPlayer player in response.Players)
        {
            foreach (CsFormation lineup in player.Info?.Formation ?? [])
            {
                units += lineup.FormationItems.Count;
                largest = int.Max(largest, lineup.FormationItems.Count);
            }
        }
        return IsSmall(units, largest);
    }

    public static bool CanBePlayed(CsPworldRoomInfo room) => IsSmall(CountBuilt(room), 0);

    private static long CountBuilt(CsPworldRoomInfo? room)
    {
        long units = 0;
        foreach (CsPworldRoomOne member in room?.Rooms ?? [])
        {
            foreach (CsPworldBuildOne build in member.Builds)
                units += 1 + int.Max(build.SoldierNum, 0);
        }
        return units;
    }

    private static bool IsSmall(long units, int heroesOfOne)
    {
        if (units <= MostUnits && heroesOfOne <= MostHeroes)
            return true;
        Log.Error($"A battle of {units} units, {heroesOfOne} heroes in one line-up, can't be played");
        return false;
    }
}
