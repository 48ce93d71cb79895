namespace ClientOnly.UI;

/// <summary>
/// Where the items of a list lie along it. All count as large as the template until they have been seen; item 0 begins at 0,
/// and lists without an end go on in both directions.
/// </summary>
internal sealed class ListPlaces
{
    private readonly Dictionary<int, float> _deviations = [];

    /// <summary>With the room to the next item.</summary>
    public float DefaultSize { get; private set; } = 1f;

    public void Reset(float defaultSize)
    {
        DefaultSize = Math.Max(1f, defaultSize);
        _deviations.Clear();
    }

    public float SizeOf(int index) => DefaultSize + _deviations.GetValueOrDefault(index);

    /// <summary>The answer is how much larger the item has become.</summary>
    public float SetSize(int index, float size)
    {
        float change = size - SizeOf(index);
        if (MathF.Abs(change) < 0.01f)
            return 0f;
        _deviations[index] = size - DefaultSize;
        return change;
    }

    public float StartOf(int index)
    {
        float start = index * DefaultSize;
        foreach ((int other, float deviation) in _deviations)
        {
            if (other >= 0 && other < index)
                start += deviation;
            else if (other < 0 && other >= index)
                start -= deviation;
        }
        return start;
    }

    public int IndexAt(float place)
    {
        int index = (int)MathF.Floor(place / DefaultSize);
        while (StartOf(index) > place)
            index--;
        while (StartOf(index + 1) <= place)
            index++;
        return index;
    }
}
