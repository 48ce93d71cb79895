namespace CSCommon.Building.Category;

/// <summary>Slows who stands in it, the more the longer they stay; outside it wears off again.</summary>
public class BuildingSwamp : BuildingBase
{
    private readonly ObjectPool<SwampInfo> _groups = new();

    /// <summary>A group that is inside or still feels it.</summary>
    public class SwampInfo
    {
        public GroupData Group = null!;
        public bool IsExited;
        public fix Elapse;
        public int Layer;
    }

    public override int ParamCount => 5;

    /// <summary>Added to the speed scale inside.</summary>
    private fix SpeedChange => Data.Params[0];

    private fix TimePerLayer => Data.Params[1];

    /// <summary>Added for each layer.</summary>
    private fix ExtraSpeed => Data.Params[2];

    private int MaxLayer => fix.FloorToInt(Data.Params[3]);

    private fix TimeForDecLayer => Data.Params[4];

    /// <summary>Nobody keeps what a swamp did that is gone.</summary>
    public override void Clear()
    {
        base.Clear();
        for (int i = _groups.Count - 1; i >= 0; i--)
        {
            SwampInfo info = _groups[i];
            if (!info.IsExited)
                info.Group.ChangeSpeed(-SpeedChange);
            if (info.Layer > 0)
                info.Group.ChangeSpeed(-(info.Layer * ExtraSpeed));
        }
        _groups.Clear();
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        for (int i = _groups.Count - 1; i >= 0; i--)
        {
            SwampInfo info = _groups[i];
            info.Elapse += deltaTime;
            if (info.IsExited)
                LoseLayer(info);
            else
                GainLayer(info);
        }
        return false;
    }

    private void GainLayer(SwampInfo info)
    {
        if (info.Layer >= MaxLayer || info.Elapse < TimePerLayer)
            return;
        info.Elapse -= TimePerLayer;
        info.Layer++;
        info.Group.ChangeSpeed(ExtraSpeed);
    }

    private void LoseLayer(SwampInfo info)
    {
        if (info.Elapse < TimeForDecLayer)
            return;
        info.Elapse -= TimeForDecLayer;
        info.Layer--;
        info.Group.ChangeSpeed(-ExtraSpeed);
        if (info.Layer < 1)
            _groups.Remove(info);
    }

    /// <summary>Who comes back has the layers that are left.</summary>
    protected override void GroupEnter(GroupData group)
    {
        base.GroupEnter(group);
        SwampInfo? info = Find(group);
        if (info == null)
        {
            info = _groups.Add();
            info.Group = group;
            info.Layer = 0;
        }
        info.Elapse = fix.Zero;
        info.IsExited = false;
        group.ChangeSpeed(SpeedChange);
    }

    protected override void GroupExit(GroupData group)
    {
        base.GroupExit(group);
        if (Find(group) is not { } info)
            return;
        group.ChangeSpeed(-SpeedChange);
        info.Elapse = fix.Zero;
        info.IsExited = true;
        if (info.Layer < 1)
            _groups.Remove(info);
    }

    private SwampInfo? Find(GroupData group) => _groups.Content.Find(info => info.Group == group);
}
