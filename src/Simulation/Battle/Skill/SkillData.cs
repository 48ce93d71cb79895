using CSCommon.Buff.Data;

namespace CSCommon.Skill.Data;

public class SkillData
{
    public int CostAnger { get; set; }
    public bool IsNormalAttack { get; set; }

    public class BuffInfo
    {
        public BuffData.TargetEnum Target;
        public int BuffId;
        public int Level;

        /// <summary>The unit meant; 0 for any.</summary>
        public int RoleSerialNumber;
    }
}
