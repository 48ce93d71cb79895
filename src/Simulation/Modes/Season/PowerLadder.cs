namespace CSCommon.SeasonStage.Data;

/// <summary>The stages that ask for more power than every earlier one of their table.</summary>
public sealed class PowerLadder
{
    private readonly List<(int Id, long Power)> _steps = [];

    public PowerLadder(IEnumerable<int> stages, Func<int, long> powerOf)
    {
        long highest = 0;
        foreach (int id in stages)
        {
            long power = powerOf(id);
            if (power <= highest)
                continue;
            highest = power;
            _steps.Add((id, power));
        }
    }

    /// <summary>How many of the stages that follow ask for less than a player has.</summary>
    public int OverGradePowerCount(long playerPower, int stageId)
    {
        int place = PlaceOf(stageId);
        if (place < 0)
            return 0;
        int count = 0;
        while (place + count + 1 < _steps.Count && _steps[place + count + 1].Power < playerPower)
            count++;
        return count;
    }

    /// <summary>The power of the stage so many steps up.</summary>
    public long GetPower(int stageId, int overCount)
    {
        int place = PlaceOf(stageId);
        return place < 0 || place == _steps.Count - 1 ? 0 : _steps[int.Min(place + int.Max(overCount, 1), _steps.Count - 1)].Power;
    }

    private int PlaceOf(int stageId) => _steps.FindIndex(step => step.Id == stageId);
}
