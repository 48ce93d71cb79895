namespace Frame;

/// <summary>
/// Notices that frames have stopped coming while the battle channel still looks connected, and breaks the channel so
/// that it is built anew.
/// </summary>
public sealed class WatchDog
{
    private const float FeedTimeOut = 3f;
    private const float HungryCheckInterval = 1f;
    private const int NoFrames = 1;
    private const int NoMissingFrame = 2;

    /// <summary>Seconds without food, as the checks count them.</summary>
    private float _hungry;

    private int _specificFood = -1;

    public void FeedDog() => _hungry = 0f;

    public void OpenWatchDog()
    {
        FeedDog();
        Scheduler.NeverPause.RepeatCall(HungryCheckInterval, CheckHungry);
    }

    /// <summary>Nobody waits for frames any more.</summary>
    public void CloseWatchDog()
    {
        Scheduler.NeverPause.CancelCallback(CheckHungry);
        Forgive();
    }

    /// <summary>Counts anew: a new connection doesn't answer for the silence of the last one.</summary>
    public void Forgive()
    {
        FeedDog();
        ClearSpecificFood();
    }

    private void CheckHungry(float elapsed)
    {
        if (!MNetwork.Instance.IsConnected(MNetwork.NetChannel.BattleField))
        {
            FeedDog();
            return;
        }
        // While frames are caught up, the checks come faster, but the server's frames don't.
        _hungry += HungryCheckInterval / float.Max(1f, Clock.TimeScale);
        if (_hungry < FeedTimeOut)
            return;
        FeedDog();
        MNetwork.Instance.Timeout(MNetwork.NetChannel.BattleField);
        HostLuaBridge.MissingFrameException(NoFrames);
    }

    /// <summary>Waits for a frame that was asked for; asking for another one starts the time anew.</summary>
    public void WaitSpecificFood(int frame)
    {
        if (frame == _specificFood)
            return;
        _specificFood = frame;
        Scheduler.NeverPause.DelayCall(FeedTimeOut, NoSpecificFood);
    }

    public void FeedSpecificFood(int frame)
    {
        if (frame == _specificFood)
            ClearSpecificFood();
    }

    public void ClearSpecificFood()
    {
        _specificFood = -1;
        Scheduler.NeverPause.CancelCallback(NoSpecificFood);
    }

    private void NoSpecificFood(float elapsed)
    {
        ClearSpecificFood();
        if (!MNetwork.Instance.IsConnected(MNetwork.NetChannel.BattleField))
            return;
        MNetwork.Instance.Timeout(MNetwork.NetChannel.BattleField);
        HostLuaBridge.MissingFrameException(NoMissingFrame);
    }
}
