namespace CSCommon.Reward.Data;

/// <summary>A row of the bounty dungeons.</summary>
public class RewardData
{
    /// <summary>Seconds until the robots begin to act.</summary>
    public fix RobotAwake { get; set; }
}
