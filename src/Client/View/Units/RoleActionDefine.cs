using System.Globalization;

namespace ClientOnly.RoleModule;

/// <summary>The names of units' animations. Numbered ones have two digits for the pose, one for the type, two for the action.</summary>
public static class RoleActionDefine
{
    public enum Pose { None = 10, Fight = 30 }

    public enum SubPose { Default, Fight, Weakness, Swim }

    public enum MountPose { Normal = 10, Pose1 = 11 }

    public enum NormalAction
    {
        Stand = 0, Idle = 3, StandWeakness = 7, StandFight = 8, StandSwim = 19, Run = 20, Walk = 21, RunFight = 22,
        RunWeakness = 23, RunSwim = 24, Hurt = 40, Dead = 60, DeadPose = 62, MountSpecial = 100,
    }

    public enum ActionType { Birth, Normal, Live, Gather, SkillOnce, SkillLoop, SkillSpecial, Social }

    public static string CombineAction(Pose pose, ActionType actionType, int action) => Combine((int)pose, actionType, action);

    public static string CombineAction(MountPose pose, ActionType actionType, int action) => Combine((int)pose, actionType, action);

    private static string Combine(int pose, ActionType actionType, int action) =>
        (pose * 1000 + (int)actionType * 100 + action).ToString(CultureInfo.InvariantCulture);

    public static ActionType GetActionType(string name) => (ActionType)(name[2] - '0');

    public static NormalAction GetNormalAction(string name) =>
        (NormalAction)int.Parse(name.AsSpan(3, 2), NumberStyles.None, CultureInfo.InvariantCulture);

    public static NormalAction TransformSubPose(SubPose subPose, NormalAction action) => (action, subPose) switch
    {
        (NormalAction.Run or NormalAction.Walk, SubPose.Fight) => NormalAction.RunFight,
        (NormalAction.Run or NormalAction.Walk, SubPose.Weakness) => NormalAction.RunWeakness,
        (NormalAction.Run or NormalAction.Walk, SubPose.Swim) => NormalAction.RunSwim,
        (NormalAction.Stand, SubPose.Fight) => NormalAction.StandFight,
        (NormalAction.Stand, SubPose.Weakness) => NormalAction.StandWeakness,
        (NormalAction.Stand, SubPose.Swim) => NormalAction.StandSwim,
        _ => action,
    };

    public static bool IsLoop(string? name) => name is "idle" or "walk" or "run" || name?.EndsWith("loop", StringComparison.Ordinal) == true;
}
