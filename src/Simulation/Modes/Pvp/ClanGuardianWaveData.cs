namespace CSCommon.ClanGuardian.Data;

/// <summary>What comes at one moment of a wave in a clan's defence.</summary>
public class ClanGuardianWaveData
{
    /// <summary>What a group does to the main city when it gets there.</summary>
    public class DamageInfo
    {
        /// <summary>The value is a share of the hit points.</summary>
        public bool IsPercentage;

        public fix Value;
    }
}
