namespace CSCommon.PassiveSkill;

internal static class PassiveTimer
{
    /// <summary>True when the interval is over. At most once a step; what is over carries on.</summary>
    public static bool Step(ref fix elapse, fix deltaTime, fix interval)
    {
        elapse += deltaTime;
        if (elapse < interval)
            return false;
        elapse -= interval;
        return true;
    }
}
